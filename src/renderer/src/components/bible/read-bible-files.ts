import type { BibleData, BibleFile } from '#core/bible/bible.ts'

/**
 * The Bible that the files hold, ready for `saveBible`, or null. Reading takes seconds, in which the operator's
 * Next key must still answer, so it runs in a worker; ending that gives its memory back at once.
 */
export function readBibleFiles(files: readonly BibleFile[]): Promise<BibleData | null> {
  const worker = new Worker(new URL('./import-worker.ts', import.meta.url), { type: 'module' })
  return new Promise<BibleData | null>((resolve, reject) => {
    worker.addEventListener('message', ({ data }: MessageEvent<BibleData | null>) => resolve(data))
    worker.addEventListener('error', (event) => {
      event.preventDefault()
      reject(new Error(event.message || 'The Bible reader did not start'))
    })
    worker.postMessage(files, [])
  }).finally(() => worker.terminate())
}

/** In a worker: on the page's thread `toBlob` waits for idle time, which a running show may not leave for seconds. */
export function createPngEncoder() {
  const worker = new Worker(new URL('./png-worker.ts', import.meta.url), { type: 'module' })
  const broken = new Promise<null>((resolve) => worker.addEventListener('error', () => resolve(null)))

  /** One canvas at a time. */
  async function encode(canvas: HTMLCanvasElement): Promise<Uint8Array> {
    const picture = await createImageBitmap(canvas)
    const answer = new Promise<Blob | null>((resolve) =>
      worker.addEventListener('message', ({ data }: MessageEvent<Blob | null>) => resolve(data), {
        once: true,
      }),
    )
    worker.postMessage(picture, [picture])
    const png = await Promise.race([answer, broken])
    if (!png) throw new Error('Page could not be encoded')
    return new Uint8Array(await png.arrayBuffer())
  }

  return { encode, close: () => worker.terminate() }
}

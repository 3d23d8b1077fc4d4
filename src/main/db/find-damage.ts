import { Worker } from 'node:worker_threads'

/** As text, because the library's code also runs straight from its sources, where no built worker lies beside it. */
const CHECK = `
  const { parentPort, workerData } = process.getBuiltinModule('node:worker_threads')
  const { DatabaseSync } = process.getBuiltinModule('node:sqlite')
  const db = new DatabaseSync(workerData, { readOnly: true })
  let finding
  try {
    finding = db.prepare('PRAGMA quick_check(1)').get().quick_check
  } catch (error) {
    finding = error.message
  }
  db.close()
  parentPort.postMessage(finding)`

/** SQLite's first complaint about a database file, or null. It reads every page, so it has a thread of its own. */
export function findDamage(file: string): Promise<string | null> {
  return new Promise((resolve, reject) => {
    new Worker(CHECK, { eval: true, workerData: file })
      .once('message', (finding: string) => resolve(finding === 'ok' ? null : finding))
      .once('error', reject)
      .once('exit', (code) => reject(new Error(`The check of the copy ended early (${code})`)))
  })
}

import { existsSync } from 'node:fs'
import { setTimeout as sleep } from 'node:timers/promises'
import { Worker } from 'node:worker_threads'
import { workerFile } from '../../shell/bundle.ts'
import { messageOf } from '../../support/message-of.ts'
import { loadNdi, type NdiModule } from './module.ts'
import { runtimeFiles } from './runtime-files.ts'
import { type NdiRuntime, openRuntime } from './runtime.ts'
import type { SenderSetup } from './sender-worker.ts'
import { threadedSender } from './threaded-sender.ts'

/** The runtime refuses a name that is in use, and an output that is rebuilt asks before its old source has left. */
const NAME_WAIT_MS = 2000

function moduleOn(runtimeFile: string, runtime: NdiRuntime): NdiModule {
  const leavingByName = new Map<string, Promise<unknown>>()
  return {
    async send(settings) {
      await Promise.race([leavingByName.get(settings.name), sleep(NAME_WAIT_MS)])
      const workerData: SenderSetup = { runtimeFile, settings }
      const worker = new Worker(workerFile('sender-worker'), { workerData })
      leavingByName.set(settings.name, new Promise((resolve) => worker.once('exit', resolve)))
      return threadedSender(worker, runtime.addressOf)
    },
  }
}

function findRuntime(): NdiModule {
  let complaint: string | undefined
  for (const file of runtimeFiles(process.platform, process.env)) {
    try {
      return moduleOn(file, openRuntime(file))
    } catch (error) {
      if (existsSync(file)) complaint ??= `${file}: ${messageOf(error)}`
    }
  }
  throw new Error(complaint ?? 'no NDI runtime is installed')
}

/** The send module over the runtime on this computer, or null. The first call loads it. */
export const installedNdi = (): NdiModule | null => loadNdi(findRuntime)

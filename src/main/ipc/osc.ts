/*
 * Runs the OSC listener and keeps it in step with the stored settings. `syncOsc` alone starts and
 * stops it, at launch, after `osc-configure` and whenever the caller asks. It shares one queue key
 * with the status request, so that the two take turns. A failed start does not reject but appears
 * as the error in the status.
 */
import { asRecord, compact, optionalBoolean } from '#core/parse.ts'
import { isListenPort, type OscStatus } from '#core/remote/server.ts'
import type { MainContext } from '../context.ts'
import type { RemoteDeps } from '../remote/deps.ts'
import { OscServer } from '../remote/osc/server.ts'
import { KeyedQueue } from '../support/keyed-queue.ts'
import { messageOf } from '../support/message-of.ts'

/** The listener follows its settings from the opening of the library on. */
export function registerOscIpc(
  ctx: Pick<MainContext, 'repo' | 'storageReady' | 'handle' | 'quitting'>,
  { now, onCommand }: Pick<RemoteDeps, 'now' | 'onCommand'>,
): { osc: OscServer; syncOsc: () => Promise<OscStatus> } {
  const queue = new KeyedQueue()
  /** Kept, because nobody is asking when the start at launch fails. */
  let error: string | undefined

  const osc = new OscServer({
    now,
    async onCommand(command) {
      const result = await onCommand(command)
      if (!result.ok) console.warn(`[osc] ${command.cmd} refused: ${result.error}`)
    },
  })

  function status(): OscStatus {
    if (osc.running) return osc.status()
    // A listener that is not running has no port of its own, so the stored settings are shown with
    // the last error.
    const { oscPort, remoteLan } = ctx.repo.getAppSettings()
    return compact({ enabled: false, port: oscPort, lan: remoteLan, error })
  }

  const syncOsc = () =>
    queue.run('listener', async () => {
      await ctx.storageReady
      const { oscEnabled, oscPort, remoteLan } = ctx.repo.getAppSettings()
      try {
        // While the app is quitting the listener is stopped even if the settings enable it, so a
        // late sync does not open the port again.
        await (oscEnabled && !ctx.quitting() ? osc.start(oscPort, remoteLan) : osc.stop())
        error = undefined
      } catch (failure) {
        error = messageOf(failure)
      }
      return status()
    })

  ctx.handle('osc-status', () => queue.run('listener', () => ctx.storageReady.then(status)))
  ctx.handle('osc-configure', async (changes) => {
    await ctx.storageReady
    const { enabled, port } = asRecord(changes)
    // A bad port saves nothing, not even an `enabled` sent along with it.
    if (port !== undefined && !isListenPort(port)) return { ...status(), error: 'invalid port (1024–65535)' }
    ctx.repo.saveAppSettings(compact({ oscEnabled: optionalBoolean(enabled), oscPort: port }))
    return syncOsc()
  })

  // Failures to start are caught inside, so only others end up here, such as a storage that never
  // became ready.
  syncOsc().catch((failure: unknown) => console.error('[osc] start failed', failure))
  return { osc, syncOsc }
}

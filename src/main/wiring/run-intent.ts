import type { Intent } from '#core/show/intent.ts'
import type { PresentResult } from '#core/show/result.ts'
import type { PresentationSnapshot } from '#core/show/snapshot.ts'
import type { MainContext } from '../context.ts'

/** From idle, showing a timer or the standby screen goes on air just as Go live does. */
function goesOnAir(intent: Intent, { isLive }: PresentationSnapshot): boolean {
  return intent.type === 'goLive' || (!isLive && (intent.type === 'timerShow' || intent.type === 'standby'))
}

function blacksOutFromIdle(intent: Intent, { isLive, isBlack }: PresentationSnapshot): boolean {
  return !isLive && intent.type === 'black' && (intent.on ?? !isBlack)
}

/** The one way of an intent from the operator, a phone or a macro to the controller. */
export function runIntent(
  { controller, outputs }: Pick<MainContext, 'controller' | 'outputs'>,
  intent: Intent,
): PresentResult {
  const snapshot = controller.snapshotState
  const toAir = goesOnAir(intent, snapshot)
  if ((toAir || blacksOutFromIdle(intent, snapshot)) && !outputs.canGoLive()) {
    return { ok: false, error: 'no-second-display' }
  }
  // The operator has decided about the air state: a display that comes back must not overrule that.
  if (toAir || intent.type === 'clearAll' || intent.type === 'offAir') outputs.clearSuspended()

  const { changed, error } = controller.dispatch(intent)
  // No listener ran, but windows may still have to be shown or hidden.
  if (!changed) outputs.update()
  return error ? { ok: false, error } : { ok: true }
}

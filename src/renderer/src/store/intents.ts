import type { PlaylistItem, SlideRef } from '#core/running-order/playlist.ts'
import { sameValue } from '#core/same-value.ts'
import { followPage } from '#core/show/follow-pages.ts'
import type { Intent } from '#core/show/intent.ts'
import { findItem } from '#core/show/refs.ts'
import type { PresentError, PresentResult } from '#core/show/result.ts'
import { serialQueue } from '../utils/data/serial-queue.ts'
import { warnResult } from './no-display.ts'
import { acceptedPlaylist } from './publish.ts'
import { getState, storeT } from './state.ts'
import { notify, reportFailure } from './toasts.ts'

export const refusal = (error: PresentError) => ({ ok: false, error }) as const

/**
 * Every command to the show goes through here, so that the steps of one never mix with those of the next: a take
 * that overtook its cue would air the wrong slide. A task uses the `send…` steps below; if it awaited another
 * queued action it would wait for itself.
 */
export const inShowOrder = serialQueue()

/** The state that an intent makes is mirrored before its answer arrives. */
export async function sendIntent(command: Intent): Promise<PresentResult> {
  try {
    return await window.api.presentationIntent(command)
  } catch (error) {
    reportFailure('Presentation intent failed:', error, 'errors.actionFailed')
    return refusal('invalid-intent')
  }
}

export const intent = (command: Intent): Promise<PresentResult> => inShowOrder(() => sendIntent(command))

/** `seen` is the list in which the operator aimed at `ref`: it may have been renumbered while the command waited. */
export async function sendCue(ref: SlideRef, seen: readonly PlaylistItem[]): Promise<PresentResult> {
  const playlist = await acceptedPlaylist()
  const shown = findItem(getState(), ref)
  if (shown && !sameValue(shown.slides, findItem({ playlist }, ref)?.slides)) {
    notify(storeT()('errors.playlistFailed'), 'error')
    return refusal('unknown-slide')
  }
  const page = followPage(ref, { playlist: seen }, { playlist })
  return page ? sendIntent({ type: 'selectPreview', ...page }) : refusal('unknown-slide')
}

/** Off air it also goes live. */
export async function sendTake(): Promise<PresentResult> {
  const taken = await sendIntent({ type: 'take' })
  if (!taken.ok || getState().presentation.isLive) return taken
  return warnResult(await sendIntent({ type: 'goLive' }))
}

export async function sendCueAndTake(ref: SlideRef, seen: readonly PlaylistItem[]): Promise<PresentResult> {
  const cued = await sendCue(ref, seen)
  return cued.ok ? sendTake() : cued
}

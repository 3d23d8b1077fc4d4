/*
 * Turns the operator's actions into commands for the show and answers with their results. Nothing
 * here writes to the store; the code reads it to decide what to send. A command that depends on
 * the current state reads it inside `inShowOrder`, when its turn comes, whereas a click on a slide
 * fixes its playlist at the moment of the click.
 */
import type { Direction } from '#core/show/refs.ts'
import type { PresentResult } from '#core/show/result.ts'
import type { LayerName } from '#core/show/snapshot.ts'
import { findGroupStart, type GroupJump } from '#core/songs/groups.ts'
import { inShowOrder, intent, sendCue, sendCueAndTake, sendIntent, sendTake } from './intents.ts'
import { warnResult } from './no-display.ts'
import { shownPlaylist } from './publish.ts'
import { getState } from './state.ts'

export const take = (): Promise<PresentResult> => inShowOrder(sendTake)
export const goLive = (): Promise<PresentResult> => intent({ type: 'goLive' }).then(warnResult)
export const goStandby = (): Promise<PresentResult> => intent({ type: 'standby' }).then(warnResult)
export const setBlack = (on: boolean): Promise<PresentResult> =>
  intent({ type: 'black', on }).then(warnResult)

/** Decides when its turn comes, so that two quick presses undo each other. */
export const toggleBlack = (): Promise<PresentResult> =>
  inShowOrder(() => sendIntent({ type: 'black', on: !getState().isBlack })).then(warnResult)

export const navigateSlide = (direction: Direction): void => void intent({ type: direction })
export const clearLayer = (layer: LayerName): Promise<PresentResult> => intent({ type: 'clearLayer', layer })

export async function clearPresentation(): Promise<void> {
  await intent({ type: 'clearAll' })
}

/** Only cues, whatever `clickToLive` says. */
export function cueSlide(itemId: string, slideIndex: number): Promise<PresentResult> {
  // Read before queuing, because `slideIndex` counts the pages as they were shown at the click. An
  // edit made while the command waits could put another page at that index.
  const playlist = shownPlaylist()
  return inShowOrder(() => sendCue({ itemId, slideIndex }, playlist))
}

export function activateSlide(itemId: string, slideIndex: number): Promise<PresentResult> {
  const playlist = shownPlaylist()
  return inShowOrder(() => sendCueAndTake({ itemId, slideIndex }, playlist))
}

/** To the next such section of the item on air, or else of the item in the grid. False when it has none. */
export const jumpToGroup = (jump: GroupJump): Promise<boolean> =>
  inShowOrder(async () => {
    const { presentation, selectedItemId, clickToLive } = getState()
    const playlist = shownPlaylist()
    const onAir = presentation.isLive ? presentation.program : null
    // When live the search starts at the program, otherwise at the preview. The item is the one on
    // air, else the selected row, else the previewed item.
    const cue = onAir ?? presentation.preview
    const itemId = onAir?.itemId ?? selectedItemId ?? cue?.itemId
    const item = playlist.find(({ id }) => id === itemId)
    if (!item) return false
    // A cue in another item says nothing about the position in this one, so -1 stands for no
    // current slide. With Verse, Chorus and Bridge and a cue at 0, a jump to the chorus gives 1.
    const slideIndex = findGroupStart(item.slides, jump, cue?.itemId === item.id ? cue.slideIndex : -1)
    if (slideIndex < 0) return false
    await (presentation.isLive || clickToLive ? sendCueAndTake : sendCue)(
      { itemId: item.id, slideIndex },
      playlist,
    )
    return true
  })

export const videoPlay = (): Promise<PresentResult> => intent({ type: 'videoPlay' })
export const videoPause = (): Promise<PresentResult> => intent({ type: 'videoPause' })
/**
 * Whole milliseconds from zero up: 1200.6 is sent as 1201 and -50 as 0.
 */
export const videoSeek = (ms: number): Promise<PresentResult> =>
  intent({ type: 'videoSeek', ms: Math.max(0, Math.round(ms)) })

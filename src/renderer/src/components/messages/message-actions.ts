/*
 * Holds the actions behind the message controls: bringing typed text into one form, sending it to
 * a target, remembering what was sent and keeping the saved messages. Sending from the panel and
 * saving both go through `normalize`, so the lists compare like with like. Failed sends and the
 * outcome of a save are told to the operator here.
 */
import { create } from 'zustand'
import { MESSAGE_MAX_CHARS, PRESET_LIMITS } from '#core/limits.ts'
import { trimmedText } from '#core/parse.ts'
import {
  CURRENT_TIMER_TOKEN,
  hasSessionTimerTokens,
  toPortableTimerTokens,
} from '#core/timers/message-tokens.ts'
import type { MessagePresetKind } from '#core/timers/presets.ts'
import { createListEditor } from '../../store/list-editor.ts'
import { saveMessagePresets } from '../../store/presets.ts'
import { getState, storeT } from '../../store/state.ts'
import { notify } from '../../store/toasts.ts'
import { newId } from '../../utils/ids.ts'
import { TARGETS } from './targets.ts'

const RECENT_MAX = 8

/** What was sent from the panel since the window opened, newest first. Never stored. */
export const useRecentMessages = create<readonly string[]>(() => [])

/**
 * Leaving out the same text first means that a message sent again moves to the front instead of
 * appearing twice.
 */
const withoutRecent = (text: string) => useRecentMessages.getState().filter((other) => other !== text)

/**
 * The `true` replaces the state. Without it zustand would merge the array into a plain object.
 */
export const forgetMessage = (text: string): void => useRecentMessages.setState(withoutRecent(text), true)

export const messagePresets = createListEditor(() => getState().messagePresets, saveMessagePresets)

/**
 * Line breaks and runs of spaces become one space before the limit is applied: a double space in
 * "Doors  open" does not count twice.
 */
export const normalize = (typed: string): string => trimmedText(typed.replace(/\s+/g, ' '), MESSAGE_MAX_CHARS)

/** A saved message outlives the timers, so it cannot name one. */
export const asSaved = (typed: string): string => toPortableTimerTokens(normalize(typed))

/** Null takes the message down. */
export async function sendTo(target: MessagePresetKind, text: string | null): Promise<boolean> {
  const { ok } = await TARGETS[target].send(text)
  if (!ok) notify(storeT()('message.failed'), 'error')
  return ok
}

/** True when it went out. */
export async function showMessage(typed: string, target: MessagePresetKind): Promise<boolean> {
  const text = normalize(typed)
  // Blank text ends here without a notice, and a failed send does not enter the recent list.
  if (!text || !(await sendTo(target, text))) return false
  useRecentMessages.setState([text, ...withoutRecent(text)].slice(0, RECENT_MAX), true)
  return true
}

export const takeDownMessage = (target: MessagePresetKind): void => void sendTo(target, null)

export async function saveMessage(typed: string, kind: MessagePresetKind): Promise<void> {
  const t = storeT()
  const text = asSaved(typed)
  const max = PRESET_LIMITS.messagePresets
  if (!text) return
  // Returning null leaves the list as it is. The same text may be saved once per kind, and the
  // duplicate check comes first, so a full list still reports a duplicate as such.
  const saved = await messagePresets.change((list) => {
    if (list.some((preset) => preset.text === text && preset.kind === kind)) {
      notify(t('libraryDrawer.messages.presetExists'))
    } else if (list.length >= max) notify(t('libraryDrawer.messages.presetLimit', { max }), 'error')
    else return [...list, { id: newId('mp'), text, kind }]
    return null
  })
  if (!saved) return
  // This looks at what was typed, because in `text` the tokens have already been made portable.
  const notice = hasSessionTimerTokens(typed)
    ? t('libraryDrawer.messages.presetSavedPortable', { token: CURRENT_TIMER_TOKEN })
    : t('libraryDrawer.messages.presetSaved')
  notify(notice, 'success')
}

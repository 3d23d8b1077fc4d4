/*
 * Loads and saves the timer and message presets. One call reads both lists, so they share the
 * 'presets' key, while each save sends its own list whole and puts the main process's answer in
 * the store.
 */
import type { MessagePreset, TimerPreset } from '#core/timers/presets.ts'
import { loadList, saveList } from './stored-lists.ts'

export const loadPresets = (): Promise<void> =>
  loadList('presets', async () => {
    const { timers, messages } = await window.api.presetsGet()
    return { timerPresets: timers, messagePresets: messages }
  })

export const saveTimerPresets = (presets: TimerPreset[]): Promise<boolean> =>
  saveList('presets', 'Failed to save timer presets:', 'presets.saveFailed', async () => ({
    timerPresets: await window.api.timerPresetsSave(presets),
  }))

export const saveMessagePresets = (presets: MessagePreset[]): Promise<boolean> =>
  saveList('presets', 'Failed to save message presets:', 'presets.saveFailed', async () => ({
    messagePresets: await window.api.messagePresetsSave(presets),
  }))

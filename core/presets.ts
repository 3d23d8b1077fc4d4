/*
 * Describes timer and message presets; the type of a message's kind is derived from the constant
 * list, so the two cannot drift apart.
 */
import type { TimerSpec } from './timer.ts'

export interface TimerPreset extends TimerSpec {
  id: string
}

export const MESSAGE_PRESET_KINDS = ['audience', 'stage'] as const
export type MessagePresetKind = (typeof MESSAGE_PRESET_KINDS)[number]

export interface MessagePreset {
  id: string
  text: string
  kind: MessagePresetKind
}

export interface PresetsSnapshot {
  timers: TimerPreset[]
  messages: MessagePreset[]
}

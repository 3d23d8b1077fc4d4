/*
 * Registers the timers panel as a library section.
 */
import type { Slots } from '../shell/slots.ts'
import { TimersPanel } from './timers-panel.tsx'

export const slots: Slots = { librarySections: { timers: TimersPanel } }

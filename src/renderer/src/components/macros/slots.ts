/*
 * Registers the macros panel as the library's section for macros.
 */
import type { Slots } from '../shell/slots.ts'
import { MacrosPanel } from './macros-panel.tsx'

export const slots: Slots = { librarySections: { macros: MacrosPanel } }

/*
 * Plugs a rail tool, a settings section and an overlay into the shell's slots, and on connect
 * hands its confirm function to the deep-link receiver.
 */
import type { Slots } from '../shell/slots.ts'
import { CalvestaButton } from './calvesta-button.tsx'
import { CalvestaOverlay } from './calvesta-panel.tsx'
import { CalvestaSection } from './calvesta-section.tsx'
import { receiveDeepLinks } from './open-plan.ts'

export const slots: Slots = {
  railTools: { calvesta: CalvestaButton },
  settingsSections: { calvesta: CalvestaSection },
  overlays: { calvestaPanel: CalvestaOverlay },
  connect: ({ confirm }) => receiveDeepLinks(confirm),
}

/*
 * Registers the update notice and news dialog as overlays, and the updates section in settings.
 */
import type { Slots } from '../shell/slots.ts'
import { UpdateNotice } from './update-notice.tsx'
import { UpdatesSection } from './updates-section.tsx'
import { WhatsNewModal } from './whats-new-modal.tsx'

export const slots: Slots = {
  overlays: { updateNotice: UpdateNotice, whatsNew: WhatsNewModal },
  settingsSections: { updates: UpdatesSection },
}

/*
 * Registers the migration offer as an overlay and the migration section in the settings.
 */
import type { Slots } from '../shell/slots.ts'
import { MigrationOffer } from './migration-offer.tsx'
import { MigrationSettingsSection } from './migration-settings-section.tsx'

export const slots: Slots = {
  overlays: { migrationOffer: MigrationOffer },
  settingsSections: { migration: MigrationSettingsSection },
}

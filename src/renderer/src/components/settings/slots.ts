/*
 * Maps five settings sections to the components that draw them, for the settings dialog to look up
 * by section id.
 */
import type { Slots } from '../shell/slots.ts'
import { BibleSection } from './bible-section.tsx'
import { CcliSection } from './ccli-section.tsx'
import { AppearanceSection, LanguageSection } from './general-sections.tsx'
import { ProjectionSection } from './projection-section.tsx'

export const slots: Slots = {
  settingsSections: {
    language: LanguageSection,
    appearance: AppearanceSection,
    projection: ProjectionSection,
    bible: BibleSection,
    ccli: CcliSection,
  },
}

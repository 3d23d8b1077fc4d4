/*
 * Puts BibleLibrary among the shell's library sections, under the key bible.
 */
import type { Slots } from '../shell/slots.ts'
import { BibleLibrary } from './bible-library.tsx'

export const slots: Slots = { librarySections: { bible: BibleLibrary } }

/*
 * Hands the media library, the font settings and the PDF import overlay to the shell as slots.
 */
import type { Slots } from '../shell/slots.ts'
import { FontLibrarySection } from './fonts/font-library-section.tsx'
import { MediaLibrary } from './media-library.tsx'
import { PdfImportOverlay } from './pdf-import-overlay.tsx'

export const slots: Slots = {
  librarySections: { media: MediaLibrary },
  settingsSections: { fonts: FontLibrarySection },
  overlays: { pdfImport: PdfImportOverlay },
}

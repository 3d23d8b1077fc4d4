import type { Slots } from '../shell/slots.ts'
import { PdfImportOverlay } from './pdf-import-overlay.tsx'

export const slots: Slots = { overlays: { pdfImport: PdfImportOverlay } }

/*
 * Mounts the PDF import dialog while the store has it open, and fetches the dialog's code when it
 * is first rendered.
 */
import { lazy } from 'react'
import { closePdfImport } from '../../store/panels.ts'
import { useStore } from '../../store/state.ts'

const PdfImportDialog = lazy(async () => ({
  default: (await import('./pdf-import-dialog.tsx')).PdfImportDialog,
}))

export function PdfImportOverlay() {
  const open = useStore((state) => state.pdfImportOpen)
  const append = useStore((state) => state.pdfImportAppend)
  return open && <PdfImportDialog append={append} onClose={closePdfImport} />
}

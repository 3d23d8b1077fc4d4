/*
 * Runs one PDF import per mount: it asks for a file, has the pages drawn and registered as media,
 * and ends in `done` or `failed`. The phase drives the dialog, while the abort controller and the
 * set of page hashes stay the same across renders, so work still in flight shares them with
 * `cancel`.
 */
import { useEffect, useRef, useState } from 'react'
import type { SlideDeck } from '#core/decks/deck.ts'
import { deleteMedia } from '../../store/media.ts'
import { storeT } from '../../store/state.ts'
import { notify, reportFailure } from '../../store/toasts.ts'
import { useLatest } from '../../utils/hooks/use-latest.ts'
import { newId } from '../../utils/ids.ts'
import { importPdf, PdfImportAborted, type PdfImportProgress } from '../../utils/pdf-import/import-pdf.ts'

export type Phase =
  | { type: 'picking' }
  | { type: 'rendering'; progress?: PdfImportProgress }
  | { type: 'done'; deck: SlideDeck; skipped: number }
  | { type: 'failed' }

const REFUSALS = { 'too-large': 'pdfImport.tooLarge', 'not-pdf': 'pdfImport.notPdf' } as const

/** Null when there is nothing to import; the operator has then been told why. */
async function pickPdf() {
  try {
    const picked = await window.api.pickPdf()
    // A picked file and an empty result both go back as they are; an object with `error` is
    // reported and becomes null.
    if (!picked || !('error' in picked)) return picked
    notify(storeT()(REFUSALS[picked.error]), 'error')
  } catch (error) {
    reportFailure('PDF pick failed:', error, 'pdfImport.failed')
  }
  return null
}

/** Asks for a file and draws its pages into the media library. `cancel` takes them out again. */
export function usePdfImport({
  onPicked,
  onClose,
}: {
  onPicked: (name: string) => void
  onClose: () => void
}) {
  const [phase, setPhase] = useState<Phase>({ type: 'picking' })
  const [stop] = useState(() => new AbortController())
  const pages = useRef(new Set<string>())
  const started = useRef(false)

  /** The library keeps those that something else uses, such as the same pages of an earlier import. */
  function discardPages() {
    for (const hash of pages.current) void deleteMedia(hash)
    pages.current.clear()
  }

  async function register(name: string, png: Uint8Array) {
    const record = await window.api.mediaRegisterImage(name, png)
    pages.current.add(record.hash)
    // A page whose registration was under way during `cancel` arrives after that clean-up, so it
    // has to be taken out here or it would stay in the library.
    if (stop.signal.aborted) discardPages()
    return record
  }

  const start = useLatest(async () => {
    const picked = await pickPdf()
    if (!picked) return onClose()
    const { name, data } = picked
    onPicked(name)
    setPhase({ type: 'rendering' })
    try {
      const { slides, skipped } = await importPdf(data, {
        name,
        label: (n) => storeT()('pdfImport.pageLabel', { n }),
        register,
        onProgress: (progress) => setPhase({ type: 'rendering', progress }),
        signal: stop.signal,
      })
      const deck: SlideDeck = { id: newId('deck'), name, source: 'pdf', slides, updatedAt: '' }
      // A document that yields no slides counts as failed, so `done` always carries at least one.
      setPhase(slides.length > 0 ? { type: 'done', deck, skipped } : { type: 'failed' })
    } catch (error) {
      // An aborted import has no phase left to show, since `cancel` closes the dialog itself.
      if (error instanceof PdfImportAborted) return
      console.error('PDF import failed:', error)
      setPhase({ type: 'failed' })
    }
  })

  useEffect(() => {
    // React's strict mode runs effects twice in development; the ref keeps the second run from
    // opening another file picker.
    if (!started.current) void start()
    started.current = true
  }, [start])

  function cancel() {
    // The abort comes before the clean-up, so that a registration finishing later sees the signal
    // and removes its own page.
    stop.abort()
    discardPages()
    onClose()
  }

  return { phase, cancel }
}

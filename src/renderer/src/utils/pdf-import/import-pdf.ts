import type { PDFPageProxy } from 'pdfjs-dist'
import type { DeckSlide } from '#core/decks/deck.ts'
import type { MediaRecord } from '#core/library/media.ts'
import { DECK_LIMITS } from '#core/limits.ts'
import { newId } from '../ids.ts'
import { createPngEncoder } from './png-encoder.ts'

/** One and a half times the canvas: sharp on a 4K output at a moderate file size. */
export const PDF_RENDER_BOX = { width: 2880, height: 1620 }
export const PDF_MAX_PAGES = DECK_LIMITS.slides

export interface PdfImportProgress {
  /** The page about to be drawn, from 1. */
  page: number
  pages: number
}

export interface PdfImportResult {
  slides: DeckSlide[]
  /** Pages beyond the limit. */
  skipped: number
}

interface PdfImportOptions {
  name: string
  label: (page: number) => string
  /** What it has stored stays stored when the import fails or is cancelled. */
  register: (name: string, png: Uint8Array) => Promise<Pick<MediaRecord, 'hash'>>
  onProgress?: (progress: PdfImportProgress) => void
  signal?: AbortSignal
}

export class PdfImportAborted extends Error {
  constructor() {
    super('aborted')
  }
}

export function pdfRenderScale(w: number, h: number, box = PDF_RENDER_BOX): number {
  return w > 0 && h > 0 ? Math.min(box.width / w, box.height / h) : 1
}

/** A side that fills the box must not lose a pixel to the rounding of its scale. */
const wholePixels = (length: number) => Math.max(1, Math.floor(length + 1e-6))

async function drawPage(page: PDFPageProxy, canvas: HTMLCanvasElement): Promise<void> {
  const points = page.getViewport({ scale: 1 })
  const viewport = page.getViewport({ scale: pdfRenderScale(points.width, points.height) })
  canvas.width = wholePixels(viewport.width)
  canvas.height = wholePixels(viewport.height)
  await page.render({ canvas, viewport, background: '#ffffff' }).promise
  page.cleanup()
}

const pageSlide = (label: string, hash: string): DeckSlide => ({
  id: newId('slide'),
  label,
  design: { background: { color: '#000000', hash, fit: 'contain' }, elements: [] },
})

/** Turns the pages into images of the media library, one at a time, and answers a slide for each. */
export async function importPdf(data: Uint8Array, options: PdfImportOptions): Promise<PdfImportResult> {
  const { name, label, register, onProgress, signal } = options
  const task = (await import('./open-pdf.ts')).openPdf(data)
  const destroy = () => void task.destroy().catch(() => {})
  const canvas = document.createElement('canvas')
  const encoder = createPngEncoder()
  signal?.addEventListener('abort', destroy)
  try {
    const pdf = await task.promise
    const pages = Math.min(pdf.numPages, PDF_MAX_PAGES)
    const slides: DeckSlide[] = []
    for (let page = 1; page <= pages; page++) {
      signal?.throwIfAborted()
      onProgress?.({ page, pages })
      await drawPage(await pdf.getPage(page), canvas)
      const png = await encoder.encode(canvas)
      signal?.throwIfAborted()
      const { hash } = await register(`${name} · ${page}`, png)
      slides.push(pageSlide(label(page), hash))
    }
    signal?.throwIfAborted()
    return { slides, skipped: pdf.numPages - pages }
  } catch (error) {
    throw signal?.aborted ? new PdfImportAborted() : error
  } finally {
    signal?.removeEventListener('abort', destroy)
    canvas.width = canvas.height = 0
    encoder.close()
    destroy()
  }
}

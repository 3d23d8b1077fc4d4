// Large: import it only on demand. A document's scripts would run in pdf.js's sandbox, which is never loaded.
import { getDocument, GlobalWorkerOptions, type PDFDocumentLoadingTask } from 'pdfjs-dist'

GlobalWorkerOptions.workerSrc = new URL('pdfjs-dist/build/pdf.worker.min.mjs', import.meta.url).href
// Without it the page's own thread draws, and the show's keys wait for a heavy page.
GlobalWorkerOptions.rendererSrc = new URL('pdfjs-dist/build/pdf.renderer.min.mjs', import.meta.url).href

/** The build puts them beside the page. A missing one gives a white page and no error. */
const supportFiles = (folder: string) => new URL(`pdf/${folder}/`, document.baseURI).href

export const openPdf = (data: Uint8Array): PDFDocumentLoadingTask =>
  getDocument({
    data,
    enableXfa: false,
    // Otherwise the colour profiles are never used on a `file:` page.
    useWorkerFetch: true,
    cMapUrl: supportFiles('cmaps'),
    standardFontDataUrl: supportFiles('standard_fonts'),
    wasmUrl: supportFiles('wasm'),
    iccUrl: supportFiles('iccs'),
  })

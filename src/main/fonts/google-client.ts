/*
 * Fetches the catalogue and the font files of Google Fonts through a fetch function handed in by
 * the caller. A download checks the name, looks it up in the catalogue, asks for the stylesheet
 * and then reads the files one after another against a shared byte allowance. Refused names,
 * failed requests, bad statuses and oversized files end in a GoogleFontError whose reason tells
 * the caller what happened. The catalogue is kept in memory once it has been parsed.
 */
import { FONT_LIMITS } from '#core/limits.ts'
import { FAMILY_RE } from '#core/themes/custom-font.ts'
import {
  cssUrl,
  METADATA_URL,
  parseCatalog,
  parseFontCss,
  type GoogleCatalogEntry,
  type GoogleFace,
} from './google-formats.ts'

/** To a browser this old the service gives one whole TrueType file for each style, not compressed subsets. */
const USER_AGENT = 'Mozilla/4.0'
/**
 * Counts for each request on its own, not for a whole download.
 */
const TIMEOUT_MS = 60_000

export type GoogleFetch = (url: string, options: RequestInit) => Promise<Response>

export interface DownloadedFace extends GoogleFace {
  bytes: Uint8Array<ArrayBuffer>
}

export class GoogleFontError extends Error {
  readonly reason: 'not-found' | 'too-large' | 'network'

  constructor(reason: GoogleFontError['reason'], options?: ErrorOptions) {
    super(`Google Fonts: ${reason}`, options)
    this.reason = reason
  }
}

/** A body that nobody reads keeps its connection busy. */
const abandon = (body: { cancel(): Promise<void> } | null) => void body?.cancel().catch(() => {})

/** Gives up as soon as more than `max` bytes are announced or have arrived. */
export async function readCapped(response: Response, max: number): Promise<Uint8Array<ArrayBuffer>> {
  const reader = response.body?.getReader()
  // A response without a body has nothing to stream and gives an empty array.
  if (!reader) return new Uint8Array(await response.arrayBuffer())
  // A missing or unreadable header counts as 0, which leaves the limit to the bytes received.
  const announced = Number(response.headers.get('Content-Length')) || 0
  const chunks: Uint8Array[] = []
  let received = 0
  // Exactly `max` bytes still pass. If too much is announced, the loop is never entered and
  // nothing is read.
  while (Math.max(announced, received) <= max) {
    const { done, value } = await reader.read()
    if (done) return Buffer.concat(chunks)
    chunks.push(value)
    received += value.length
  }
  // The reader holds the lock on the body, so the cancelling has to go through it.
  abandon(reader)
  throw new GoogleFontError('too-large')
}

/** Makes no request until the operator asks for the catalogue or a family. */
export class GoogleFontsClient {
  readonly #fetch: GoogleFetch
  #catalog: GoogleCatalogEntry[] | undefined

  constructor(fetch: GoogleFetch) {
    this.#fetch = fetch
  }

  async catalog(): Promise<GoogleCatalogEntry[]> {
    if (this.#catalog) return this.#catalog
    const response = await this.#get(METADATA_URL)
    try {
      // Assigned only after parsing succeeds, so a failed attempt is repeated on the next call.
      this.#catalog = parseCatalog(await response.text())
    } catch (cause) {
      throw new GoogleFontError('network', { cause })
    }
    return this.#catalog
  }

  /** Never fails: a family typed by hand can be added while the catalogue cannot be read. */
  async find(family: string): Promise<GoogleCatalogEntry | undefined> {
    const catalog = await this.catalog().catch(() => [])
    return catalog.find((entry) => entry.family.toLowerCase() === family.toLowerCase())
  }

  async download(family: string): Promise<DownloadedFace[]> {
    if (!FAMILY_RE.test(family)) throw new GoogleFontError('not-found')
    const entry = await this.find(family)
    // The catalogue's spelling wins over the typed one: "roboto slab" is requested as "Roboto
    // Slab".
    const stylesheet = await this.#get(cssUrl(entry?.family ?? family, entry?.variants ?? []))
    const faces = parseFontCss(await stylesheet.text())
    if (faces.length === 0) throw new GoogleFontError('not-found')

    const downloaded: DownloadedFace[] = []
    // Shared by the faces of one download; each file lowers what the next may use.
    let allowance = FONT_LIMITS.downloadBytes
    for (const face of faces) {
      const max = Math.min(FONT_LIMITS.fileBytes, allowance)
      const bytes = await readCapped(await this.#get(face.url), max)
      if (bytes.length > max) throw new GoogleFontError('too-large')
      allowance -= bytes.length
      downloaded.push({ ...face, bytes })
    }
    return downloaded
  }

  /**
   * Returns only successful responses. Redirects are errors, so a file cannot come from a host
   * other than the one asked.
   */
  async #get(url: string): Promise<Response> {
    let response
    try {
      response = await this.#fetch(url, {
        headers: { 'User-Agent': USER_AGENT },
        redirect: 'error',
        signal: AbortSignal.timeout(TIMEOUT_MS),
      })
    } catch (cause) {
      throw new GoogleFontError('network', { cause })
    }
    if (response.ok) return response
    abandon(response.body)
    // An unknown family is answered with 400, so that status counts as not found, just like 404.
    throw new GoogleFontError(response.status === 400 || response.status === 404 ? 'not-found' : 'network')
  }
}

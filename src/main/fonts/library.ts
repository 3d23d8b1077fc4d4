/*
 * Keeps font files in one folder, named by the hash of their contents, and records in a store
 * which family each face belongs to. Picked files and Google downloads take the same last two
 * steps: a face is written to disk, then merged into a family, so the store comes to name a file
 * only after it is in place. Changes pass one by one through a queue, while reads answer from a
 * cache that is dropped before each write to the store.
 */
import { mkdir, readFile, rm, writeFile } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { FONT_LIMITS } from '#core/limits.ts'
import { compact } from '#core/parse.ts'
import {
  customFontId,
  type CustomFont,
  type CustomFontFace,
  type FontAddResult,
  type FontRejectReason,
  type GoogleFontEntry,
} from '#core/themes/custom-font.ts'
import { fileSize, fileSizeSync } from '../support/file-size.ts'
import { KeyedQueue } from '../support/keyed-queue.ts'
import { writeAtomically } from '../support/write-atomically.ts'
import { familyForFile, findFamily, fitFaces } from './family.ts'
import { infoFromFileName } from './file-name.ts'
import type { FontStyle } from './font-info.ts'
import { GoogleFontError, type DownloadedFace, type GoogleFontsClient } from './google-client.ts'
import { detectFontExt, readSfntInfo } from './sfnt.ts'

export interface FontStore {
  listFonts(): CustomFont[]
  upsertFont(font: CustomFont): void
  deleteFont(id: string): void
}

/** The fonts that the operator added. It is the only writer of its store, so what it has read stays true. */
export class FontLibrary {
  readonly root: string
  readonly #store: FontStore
  readonly #google: GoogleFontsClient
  readonly #changes = new KeyedQueue()
  #cache: { fonts: CustomFont[]; faces: Map<string, CustomFontFace> } | undefined

  constructor(root: string, store: FontStore, google: GoogleFontsClient) {
    this.root = root
    this.#store = store
    this.#google = google
  }

  /**
   * Hands out the cached array itself, so a caller must not change it: later reads would see the
   * change.
   */
  list(): CustomFont[] {
    return this.#current().fonts
  }

  /**
   * Null for an unknown hash, and also for a known face whose file is gone from the disk, so a
   * caller never gets a path to nothing.
   */
  resolve(hash: string): string | null {
    const face = this.#current().faces.get(hash)
    if (!face) return null
    const file = this.#fileOf(face)
    return fileSizeSync(file) === null ? null : file
  }

  /**
   * Files are taken in turn, and a bad one is reported by its base name without stopping the rest.
   * The set names a family once even when several of its cuts were picked.
   */
  async addFiles(paths: readonly string[]): Promise<FontAddResult> {
    const added = new Set<string>()
    const rejected: FontAddResult['rejected'] = []
    for (const path of paths) {
      const outcome = await this.#addFile(path)
      if ('family' in outcome) added.add(outcome.family)
      else rejected.push({ name: basename(path), reason: outcome.reason })
    }
    return { fonts: this.list(), added: [...added], rejected }
  }

  async addGoogle(family: string): Promise<FontAddResult> {
    try {
      return await this.#addDownload(family, await this.#google.download(family))
    } catch (error) {
      // Only the client's own errors carry a reason that can be shown as a rejection; anything
      // else goes on to the caller.
      if (!(error instanceof GoogleFontError)) throw error
      return { fonts: this.list(), added: [], rejected: [{ name: family, reason: error.reason }] }
    }
  }

  async catalog(): Promise<GoogleFontEntry[]> {
    const entries = await this.#google.catalog()
    return entries.map(({ family, category, styles }) => ({ family, category, styles }))
  }

  delete(id: string): Promise<CustomFont[]> {
    return this.#change(async () => {
      const font = this.list().find((entry) => entry.id === id)
      if (!font) return this.list()
      // No await stands between dropping the cache and deleting, so no other call can refill it
      // with the old list. The next line that needs the fonts then reads the store without this
      // one.
      this.#cache = undefined
      this.#store.deleteFont(id)
      // Two families can share a file with the same hash, so only faces that no remaining font
      // names lose theirs.
      const unused = font.faces.filter(({ hash }) => !this.#current().faces.has(hash))
      // A file that cannot be removed does not fail the deletion, since the store has already let
      // go of it.
      await Promise.allSettled(unused.map((face) => rm(this.#fileOf(face))))
      return this.list()
    })
  }

  /** One at a time, or a deletion could remove the file that an addition has just found in place. */
  #change<T>(task: () => Promise<T>): Promise<T> {
    return this.#changes.run(this.root, task)
  }

  #current() {
    if (!this.#cache) {
      const fonts = this.#store.listFonts()
      const faces = fonts.flatMap((font) => font.faces)
      this.#cache = { fonts, faces: new Map(faces.map((face) => [face.hash, face])) }
    }
    return this.#cache
  }

  #fileOf({ hash, ext }: CustomFontFace): string {
    return join(this.root, `${hash}.${ext}`)
  }

  async #addFile(path: string): Promise<{ family: string } | { reason: FontRejectReason }> {
    const size = await fileSize(path)
    if (size === null) return { reason: 'not-font' }
    // The size is checked before reading, so an oversized file is never loaded into memory.
    if (size > FONT_LIMITS.fileBytes) return { reason: 'too-large' }
    const bytes = await readFile(path).catch(() => null)
    if (!bytes) return { reason: 'not-font' }
    const ext = detectFontExt(bytes)
    // The tables of the two web formats are compressed.
    const fromTables = ext === 'ttf' || ext === 'otf' ? readSfntInfo(bytes) : null
    // Web formats, and tables without a usable family, fall back to what the file name tells.
    const info = fromTables ?? infoFromFileName(basename(path))

    return this.#change(async () => {
      const face = await this.#writeFace(bytes, info)
      if (!face) return { reason: 'not-font' }
      // The list is read inside the queued task, so the family is chosen from what earlier
      // additions have left.
      const family = familyForFile(this.list(), info.family, face)
      const stored = this.#merge({ family, category: 'sans', source: 'file', faces: [face] })
      // Both null (no room for a family) and 0 (no face stored) count as the limit.
      return stored ? { family } : { reason: 'limit' }
    })
  }

  async #addDownload(asked: string, downloads: DownloadedFace[]): Promise<FontAddResult> {
    const entry = await this.#google.find(asked)
    const family = entry?.family ?? asked

    return this.#change(async () => {
      const faces: CustomFontFace[] = []
      for (const download of downloads) {
        const face = await this.#writeFace(download.bytes, download)
        if (face) faces.push(face)
      }
      // Thrown inside the queue, this still reaches the catch in `addGoogle` and becomes a
      // rejection.
      if (faces.length === 0) throw new GoogleFontError('not-found')
      const stored = this.#merge({ family, category: entry?.category ?? 'sans', source: 'google', faces })
      // With 6 faces of which 4 were stored, 2 rejections follow; a library without room for the
      // family gives just one.
      const refusals = stored === null ? 1 : faces.length - stored
      return {
        fonts: this.list(),
        added: stored ? [family] : [],
        rejected: Array.from({ length: refusals }, () => ({ name: family, reason: 'limit' })),
      }
    })
  }

  async #writeFace(bytes: Uint8Array<ArrayBuffer>, style: FontStyle): Promise<CustomFontFace | null> {
    const ext = detectFontExt(bytes)
    if (!ext) return null
    // On the thread pool: hashing 30 MiB here would hold up the show for several frames.
    const hash = Buffer.from(await crypto.subtle.digest('SHA-256', bytes)).toString('hex')
    const face = compact({
      hash,
      ext,
      weight: style.weight,
      italic: style.italic,
      weightMax: style.weightMax,
    })
    const file = this.#fileOf(face)
    // The name is the hash of the contents, so an equal size is taken as the same file. A missing
    // or cut-off file differs in size and is written anew.
    if ((await fileSize(file)) !== bytes.length) {
      await mkdir(this.root, { recursive: true })
      await writeAtomically(file, (temporary) => writeFile(temporary, bytes))
    }
    return face
  }

  /** How many of the faces were stored; null when the library has no room for another family. */
  #merge(incoming: Omit<CustomFont, 'id'>): number | null {
    const fonts = this.list()
    const existing = findFamily(fonts, incoming.family)
    // A full library still takes faces for a family that it already has.
    if (!existing && fonts.length >= FONT_LIMITS.fonts) return null
    const { faces, stored } = fitFaces(existing?.faces ?? [], incoming.faces)
    if (stored > 0) {
      this.#cache = undefined
      // The order of the spreads matters: an existing font keeps its id, category and source over
      // the incoming ones, and the fitted faces come last to replace both lists.
      this.#store.upsertFont({ id: customFontId(incoming.family), ...incoming, ...existing, faces })
    }
    return stored
  }
}

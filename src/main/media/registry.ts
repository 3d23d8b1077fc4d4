import { constants, type Stats } from 'node:fs'
import { copyFile, mkdir, rm, stat, writeFile } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { isMediaHash } from '#core/ids.ts'
import type { MediaDeleteResult, MediaRecord } from '#core/library/media.ts'
import { assertMediaHash } from '../security/guards.ts'
import { fileSize, fileSizeSync } from '../support/file-size.ts'
import { KeyedQueue } from '../support/keyed-queue.ts'
import { writeAtomically } from '../support/write-atomically.ts'
import { imageBytesExt, mediaKindForExt, normalizeExt } from './file-types.ts'
import { hashFile } from './hash-file.ts'
import { logMediaFailure } from './log.ts'
import { resolveMediaFile } from './paths.ts'

export interface MediaStore {
  getMedia(hash: string): MediaRecord | null
  /** An existing record of the hash stays as it is. */
  insertMedia(record: MediaRecord): void
  /** Newest first. */
  listMedia(): MediaRecord[]
  deleteMedia(hash: string): boolean
  isMediaReferenced(hash: string): boolean
}

const MAX_NAME = 255

/** A download or an export that is still running would be stored under a hash that is not its own. */
async function assertUnchanged(path: string, before: Stats): Promise<void> {
  const now = await stat(path)
  if (now.size !== before.size || now.mtimeMs !== before.mtimeMs)
    throw new Error('The file changed while it was being added')
}

/** Every image, video and audio file of the library, stored once under the SHA-256 of its content. */
export class MediaRegistry {
  readonly root: string
  readonly #store: MediaStore
  /** Or a deletion could remove the file that a registration has just found in place. */
  readonly #perHash = new KeyedQueue()

  constructor(root: string, store: MediaStore) {
    this.root = root
    this.#store = store
  }

  /** Content that is known keeps its first record, whose kind may not be the one the caller expects. */
  async register(sourcePath: string, originalName = basename(sourcePath)): Promise<MediaRecord> {
    const ext = normalizeExt(sourcePath)
    const kind = ext && mediaKindForExt(ext)
    if (!kind) throw new Error('Unsupported media type')
    const source = await stat(sourcePath)
    if (!source.isFile()) throw new Error('Not a file')
    const { size } = source
    const hash = await hashFile(sourcePath)

    return this.#perHash.run(hash, async () => {
      const known = this.#store.getMedia(hash)
      await this.#copyIn(sourcePath, source, this.#fileOf(known ?? { hash, ext }))
      if (known) return known.size === size ? known : this.#correctSize(known, size)
      const name = originalName.slice(0, MAX_NAME)
      const record = { hash, ext, kind, originalName: name, size, createdAt: new Date().toISOString() }
      await this.#insert(record)
      return this.#store.getMedia(hash) ?? record
    })
  }

  async registerImageBytes(bytes: Uint8Array, originalName: string): Promise<MediaRecord> {
    const ext = imageBytesExt(bytes)
    if (!ext) throw new Error('Unsupported image data')
    const random = Math.random().toString(36).slice(2, 10)
    const file = join(this.root, '.tmp', `${process.pid}-${Date.now()}-${random}.${ext}`)
    await mkdir(dirname(file), { recursive: true })
    try {
      await writeFile(file, bytes)
      return await this.register(file, originalName)
    } finally {
      await rm(file).catch(() => {})
    }
  }

  list(): MediaRecord[] {
    return this.#store.listMedia()
  }

  /** Knows only what is stored: whether the show uses the file is for the caller to ask first. */
  async delete(hash: string): Promise<MediaDeleteResult> {
    return this.#perHash.run(assertMediaHash(hash), async () => {
      const record = this.#store.getMedia(hash)
      if (!record) return { ok: false, reason: 'not-found' }
      if (this.#store.isMediaReferenced(hash)) return { ok: false, reason: 'in-use' }
      this.#store.deleteMedia(hash)
      await this.#removeFile(record)
      return { ok: true }
    })
  }

  /** Never fails. A file that was cut short counts as missing: better to see that before the show than during it. */
  resolve(hash: string): string | null {
    try {
      const record = isMediaHash(hash) && this.#store.getMedia(hash)
      if (!record) return null
      const file = this.#fileOf(record)
      return fileSizeSync(file) === record.size ? file : null
    } catch {
      return null
    }
  }

  #fileOf({ hash, ext }: Pick<MediaRecord, 'hash' | 'ext'>): string {
    return resolveMediaFile(this.root, hash, ext)
  }

  async #copyIn(sourcePath: string, source: Stats, dest: string): Promise<void> {
    if ((await fileSize(dest)) === source.size) return assertUnchanged(sourcePath, source)
    await mkdir(dirname(dest), { recursive: true })
    await writeAtomically(dest, async (temporary) => {
      await copyFile(sourcePath, temporary, constants.COPYFILE_FICLONE)
      await assertUnchanged(sourcePath, source)
    })
  }

  /** Earlier versions could note the size of a file that was still growing; such a record would never resolve. */
  #correctSize(known: MediaRecord, size: number): MediaRecord {
    const record = { ...known, size }
    this.#store.deleteMedia(known.hash)
    this.#store.insertMedia(record)
    return record
  }

  /** When the copy took the last room on the disk, it must not stay where no list shows it. */
  async #insert(record: MediaRecord): Promise<void> {
    try {
      this.#store.insertMedia(record)
    } catch (error) {
      await this.#removeFile(record)
      throw error
    }
  }

  async #removeFile(record: MediaRecord): Promise<void> {
    let file = record.hash
    try {
      file = this.#fileOf(record)
      await rm(file, { force: true })
    } catch (error) {
      logMediaFailure('could not remove', file, error)
    }
  }
}

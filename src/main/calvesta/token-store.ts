import { mkdir, readFile, rm, writeFile } from 'node:fs/promises'
import { dirname } from 'node:path'
import { asRecord, isList } from '#core/parse.ts'
import { renameWhenFree } from '../support/write-atomically.ts'

export interface TokenSet {
  /** The origin that issued them. */
  apiUrl: string
  accessToken: string
  refreshToken: string
  /** Of the access token, in epoch milliseconds. */
  expiresAt: number
  scope: string[]
  churchId?: string
}

/** The operating system's encryption of texts. */
export interface SecretBox {
  isAvailable(): Promise<boolean>
  encrypt(text: string): Promise<Buffer>
  /** `shouldReEncrypt`: the system has changed its key since. */
  decrypt(bytes: Buffer): Promise<{ result: string; shouldReEncrypt: boolean }>
}

function isTokenSet(value: unknown): value is TokenSet {
  const { apiUrl, accessToken, refreshToken, expiresAt, scope } = asRecord(value)
  const texts = [apiUrl, accessToken, refreshToken]
  return texts.every((text) => typeof text === 'string') && typeof expiresAt === 'number' && isList(scope)
}

/** Memory changes at once and the file follows in order. Without encryption there is no file. */
export class TokenStore {
  readonly #file: string
  /** A fixed name, so that `clear` also finds what a crash has left. */
  readonly #temporaryFile: string
  readonly #box: SecretBox
  /** Undefined until a change or the file has had its say. */
  #tokens: TokenSet | null | undefined
  #persistent = false
  #reading: Promise<void> | undefined
  #writes = Promise.resolve()

  constructor(file: string, box: SecretBox) {
    this.#file = file
    this.#temporaryFile = `${file}.tmp`
    this.#box = box
  }

  /** Known after `init`. */
  get persistent(): boolean {
    return this.#persistent
  }

  /** Never rejects: no file, a damaged one and another user's all mean signed out. */
  init(): Promise<void> {
    return (this.#reading ??= this.#read().catch(() => {}))
  }

  load(): TokenSet | null {
    return this.#tokens ?? null
  }

  save(tokens: TokenSet): void {
    this.#tokens = tokens
    if (!this.#persistent) return
    this.#queue(async () => {
      await mkdir(dirname(this.#file), { recursive: true })
      const bytes = await this.#box.encrypt(JSON.stringify(tokens))
      // Flushed before the rename, or a power cut could leave an empty file under the real name.
      await writeFile(this.#temporaryFile, bytes, { mode: 0o600, flush: true })
      await renameWhenFree(this.#temporaryFile, this.#file)
    })
  }

  clear(): void {
    this.#tokens = null
    this.#queue(async () => {
      for (const file of [this.#file, this.#temporaryFile]) await rm(file, { force: true })
    })
  }

  flush(): Promise<void> {
    return this.#writes
  }

  async #read(): Promise<void> {
    this.#persistent = await this.#box.isAvailable()
    if (!this.#persistent) return
    const { result, shouldReEncrypt } = await this.#box.decrypt(await readFile(this.#file))
    const stored: unknown = JSON.parse(result)
    if (this.#tokens !== undefined || !isTokenSet(stored)) return
    if (shouldReEncrypt) this.save(stored)
    else this.#tokens = stored
  }

  #queue(write: () => Promise<void>): void {
    this.#writes = this.#writes
      .then(write)
      .catch((error: unknown) => console.error('[calvesta] token file write failed', error))
  }
}

import { readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { Tab } from './chromium.ts'
import { ignore } from './contract.ts'
import { ownDir } from './own-dir.ts'
import {
  type FromPage,
  GOES_ON,
  type PageRequests,
  pageScript,
  type Parcel,
  type ToPage,
} from './page-script.ts'
import { createWire } from './wire.ts'

const BINDING = 'hostRuntime'
const RECEIVE = `(parcel) => window[Symbol.for('${BINDING}')](parcel)`
/** The browser hangs up on a message of 100 MB. */
const SLICE_LENGTH = 4_000_000
/**
 * The protocol carries only some 5 MB a second. A longer message is put in a file, which the page reads at
 * once, so that nothing overtakes it.
 */
const FILE_FROM = 30_000

const wire = createWire({
  encode: (bytes) => Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength).toString('base64'),
  // A copy, because a Buffer is no plain byte array and may share its memory with others.
  decode: (text) => new Uint8Array(Buffer.from(text, 'base64')),
})

let parcels: string | undefined
let lastParcel = 0

/** Answers the file, or nothing when the disk is full. */
function writeParcel(text: string): string | undefined {
  try {
    if (!parcels) {
      parcels = ownDir('parcels')
      // Left by a run that was killed.
      for (const name of readdirSync(parcels)) rmSync(join(parcels, name))
    }
    const file = join(parcels, String(++lastParcel))
    writeFileSync(file, text)
    return file
  } catch {
    return undefined
  }
}

/** Carries requests, answers and events between the host and the page script of a tab's top frame. */
export class PageLink {
  readonly #tab: Tab
  /** The script context of the document now shown. */
  #document: { id: number; uniqueId: string; origin: string } | undefined
  #slices = ''

  constructor(tab: Tab, requests: PageRequests) {
    this.#tab = tab
    tab.page.on('Runtime.executionContextCreated', ({ context }) => {
      if (!context.auxData?.isDefault || context.auxData.frameId !== tab.targetId) return
      this.#document = context
      this.#slices = ''
    })
    tab.page.on('Runtime.bindingCalled', ({ name, payload, executionContextId }) => {
      if (name !== BINDING || executionContextId !== this.#document?.id) return
      if (payload.endsWith(GOES_ON)) return void (this.#slices += payload.slice(0, -GOES_ON.length))
      const text = this.#slices + payload
      this.#slices = ''
      void this.#answer(wire.read(text) as FromPage, requests)
    })
  }

  async install(preloadFile: string | undefined): Promise<void> {
    const { page } = this.#tab
    const preload = `function (require, module, exports) {${preloadFile ? readFileSync(preloadFile, 'utf8') : ''}\n}`
    const source = `(${String(pageScript)})('${BINDING}', ${JSON.stringify(GOES_ON)}, ${String(createWire)}, ${preload})`
    await Promise.all([
      page.send('Runtime.enable'),
      // Else every `new Error` has its whole script parsed once more. An error keeps its own stack.
      page.send('Runtime.setMaxCallStackSizeToCapture', { size: 0 }),
      page.send('Runtime.addBinding', { name: BINDING }),
      page.send('Page.addScriptToEvaluateOnNewDocument', { source }),
    ])
  }

  send(message: ToPage): void {
    const text = wire.write(message)
    const mayReadFiles = this.#document?.origin === 'file://'
    const file = mayReadFiles && text.length >= FILE_FROM && writeParcel(text)
    if (file) return void this.#deliverFile(file)
    for (let start = 0; start < text.length; start += SLICE_LENGTH) {
      const end = start + SLICE_LENGTH
      void this.#deliver({ slice: text.slice(start, end), isLast: end >= text.length })
    }
  }

  async #deliverFile(file: string): Promise<void> {
    await this.#deliver({ url: pathToFileURL(file).href })
    await rm(file).catch(ignore)
  }

  async #deliver(parcel: Parcel): Promise<void> {
    const uniqueContextId = this.#document?.uniqueId
    if (!uniqueContextId) return
    await this.#tab.page
      .send('Runtime.callFunctionOn', {
        functionDeclaration: RECEIVE,
        uniqueContextId,
        arguments: [{ value: parcel }],
      })
      .catch(ignore)
  }

  async #answer({ id, request, args }: FromPage, requests: PageRequests): Promise<void> {
    const asker = this.#document
    // After a reload the same id belongs to another request.
    const reply = (message: ToPage) => asker === this.#document && this.send(message)
    try {
      reply({ id, result: await (requests[request] as (...args: unknown[]) => unknown)(...args) })
    } catch (error) {
      reply({ id, error: (error as Error).message })
    }
  }
}

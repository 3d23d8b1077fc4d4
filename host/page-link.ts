import { readFileSync } from 'node:fs'
import type { Tab } from './chromium.ts'
import { ignore } from './contract.ts'
import { type FromPage, type PageRequests, pageScript, type ToPage } from './page-script.ts'
import { createWire } from './wire.ts'

const BINDING = 'hostRuntime'
const RECEIVE = `(...slice) => window[Symbol.for('${BINDING}')](...slice)`
/** The browser hangs up on a message of 100 MB. */
const SLICE_LENGTH = 4_000_000
/**
 * An answer of this size is a file's content, and takes seconds here where Electron takes a moment. It goes in
 * small slices, one after the other, and keys and later messages pass between them.
 */
const BULK = { from: 8_000_000, slice: 500_000 }

const wire = createWire({
  encode: (bytes) => Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength).toString('base64'),
  // A copy, because a Buffer is no plain byte array and may share its memory with others.
  decode: (text) => new Uint8Array(Buffer.from(text, 'base64')),
})

/** Carries requests, answers and events between the host and the page script of a tab's top frame. */
export class PageLink {
  readonly #tab: Tab
  /** The script context of the document now shown. */
  #document: { id: number; uniqueId: string } | undefined

  constructor(tab: Tab, requests: PageRequests) {
    this.#tab = tab
    tab.page.on('Runtime.executionContextCreated', ({ context }) => {
      if (context.auxData?.isDefault && context.auxData.frameId === tab.targetId) this.#document = context
    })
    tab.page.on('Runtime.bindingCalled', ({ name, payload, executionContextId }) => {
      if (name !== BINDING || executionContextId !== this.#document?.id) return
      void this.#answer(wire.read(payload) as FromPage, requests)
    })
  }

  async install(preloadFile: string | undefined): Promise<void> {
    const { page } = this.#tab
    const preload = `function (require, module, exports) {${preloadFile ? readFileSync(preloadFile, 'utf8') : ''}\n}`
    const source = `(${String(pageScript)})('${BINDING}', ${String(createWire)}, ${preload})`
    await Promise.all([
      page.send('Runtime.enable'),
      page.send('Runtime.addBinding', { name: BINDING }),
      page.send('Page.addScriptToEvaluateOnNewDocument', { source }),
    ])
  }

  send(message: ToPage): void {
    const text = wire.write(message)
    void this.#deliver(text, 'id' in message && text.length > BULK.from ? message.id : 0)
  }

  /** `lane` tells apart the messages that are on their way together; 0 is the one that keeps their order. */
  async #deliver(text: string, lane: number): Promise<void> {
    const uniqueContextId = this.#document?.uniqueId
    if (!uniqueContextId) return
    const length = lane ? BULK.slice : SLICE_LENGTH
    for (let start = 0; start < text.length; start += length) {
      const slice = [text.slice(start, start + length), start + length >= text.length, lane]
      const taken = this.#tab.page
        .send('Runtime.callFunctionOn', {
          functionDeclaration: RECEIVE,
          uniqueContextId,
          arguments: slice.map((value) => ({ value })),
        })
        .catch(ignore)
      if (lane) await taken
    }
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

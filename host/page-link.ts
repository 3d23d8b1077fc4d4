import { readFileSync } from 'node:fs'
import { ignore } from './contract.ts'
import type { Tab } from './chromium.ts'
import { type FromPage, type PageRequests, pageScript, type ToPage } from './page-script.ts'
import { createWire } from './wire.ts'

const BINDING = 'hostRuntime'
const RECEIVE = `(slice, isLast) => window[Symbol.for('${BINDING}')](slice, isLast)`
/** The browser hangs up on a message of 100 MB, and a page takes no key while it takes a slice. */
const SLICE_LENGTH = 500_000

interface PageDocument {
  id: number
  uniqueId: string
  /** The last message that goes in slices or waits behind one that does. */
  backlog?: Promise<unknown> | undefined
}

const wire = createWire({
  encode: (bytes) => Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength).toString('base64'),
  // A copy, because a Buffer is no plain byte array and may share its memory with others.
  decode: (text) => new Uint8Array(Buffer.from(text, 'base64')),
})

/** Carries requests, answers and events between the host and the page script of a tab's top frame. */
export class PageLink {
  readonly #tab: Tab
  /** The script context of the document now shown. */
  #document: PageDocument | undefined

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
    const document = this.#document
    if (!document) return
    if (!document.backlog && text.length <= SLICE_LENGTH) return void this.#deliver(document, text)

    const taken = Promise.resolve(document.backlog)
      .then(() => this.#deliver(document, text))
      .finally(() => {
        if (document.backlog === taken) document.backlog = undefined
      })
    document.backlog = taken
  }

  /** One slice after the other: sent all at once they would hold the page for seconds, which Electron does not. */
  async #deliver({ uniqueId }: PageDocument, text: string): Promise<void> {
    for (let start = 0; start < text.length; start += SLICE_LENGTH) {
      const end = start + SLICE_LENGTH
      await this.#tab.page
        .send('Runtime.callFunctionOn', {
          functionDeclaration: RECEIVE,
          uniqueContextId: uniqueId,
          arguments: [{ value: text.slice(start, end) }, { value: end >= text.length }],
        })
        .catch(ignore)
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

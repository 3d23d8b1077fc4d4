export interface QuitDeps {
  app: {
    on(event: 'before-quit', listener: (event: { preventDefault(): void }) => void): unknown
    quit(): void
  }
  shutDown: () => Promise<void>
}

/** Holds every quit back until the one final shutdown has settled, so that none ends in the middle of the backup. */
export class OrderlyQuit {
  readonly #shutDown: QuitDeps['shutDown']
  #quitting = false
  #shutdown: Promise<void> | null = null
  #shutdownDone = false

  constructor({ app, shutDown }: QuitDeps) {
    this.#shutDown = shutDown
    app.on('before-quit', (event) => {
      this.#quitting = true
      if (this.#shutdownDone) return
      event.preventDefault()
      // In a later turn: a quit from inside the handling of the refused one would be ignored.
      void this.finalShutdown().then(() => setImmediate(() => app.quit()))
    })
  }

  /** From now on nothing may be opened or started. */
  readonly quitting = (): boolean => this.#quitting

  /** Quitting and installing an update share it. It never rejects. */
  readonly finalShutdown = (): Promise<void> => {
    this.#quitting = true
    this.#shutdown ??= this.#shutDown()
      .catch((error: unknown) => console.error('[shell] shutdown failed', error))
      .finally(() => (this.#shutdownDone = true))
    return this.#shutdown
  }
}

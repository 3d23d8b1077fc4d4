/**
 * Reads that are kept until the current turn of the event loop ends. One intent resolves the state several
 * times; with these it still costs one database read of themes, settings and props.
 */
export class TurnMemos {
  #values = new Map<() => unknown, unknown>()

  perTurn<T>(read: () => T): () => T {
    return () => {
      if (!this.#values.has(read)) {
        if (this.#values.size === 0) setImmediate(this.invalidateTurn)
        this.#values.set(read, read())
      }
      return this.#values.get(read) as T
    }
  }

  /**
   * Not `clear()`: the engine chains a map's emptied tables, with what they held, until its next full collection.
   * Every turn's themes would outlive the short collections and make them pause the show.
   */
  readonly invalidateTurn = (): void => void (this.#values = new Map())
}

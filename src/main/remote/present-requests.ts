/*
 * Sends a command to the operator window and waits for its answer under a request id. The promise
 * ends by settle or by the timeout, whichever comes first, and the entry is then removed.
 */
import { asRecord } from '#core/parse.ts'
import type { CommandResult, PresentCommand } from '#core/remote/command.ts'
import type { MainContext } from '../context.ts'

export const REMOTE_PRESENT_TIMEOUT_MS = 8000
const MAX_ERROR_LENGTH = 40
const NOT_READY: CommandResult = { ok: false, error: 'not-ready' }

type Operator = Pick<MainContext, 'mainWindow' | 'notify'>

/** Songs and passages on their way to the operator window. None waits for ever. */
export class PresentRequests {
  readonly #operator: Operator
  readonly #pending = new Map<unknown, (result: CommandResult) => void>()
  #lastId = 0

  constructor(operator: Operator) {
    this.#operator = operator
  }

  readonly presentInOperatorWindow = async (command: PresentCommand): Promise<CommandResult> => {
    const window = this.#operator.mainWindow()
    if (!window || window.isDestroyed()) return NOT_READY
    const requestId = ++this.#lastId
    const { promise, resolve } = Promise.withResolvers<CommandResult>()
    // The third argument is handed to resolve, so a timeout gives a 'not-ready' result instead of
    // a rejection.
    const timeout = setTimeout(resolve, REMOTE_PRESENT_TIMEOUT_MS, NOT_READY)
    // Registered before the notification, so that an answer finds its entry. The finally block
    // clears it even when notify throws.
    this.#pending.set(requestId, resolve)
    try {
      this.#operator.notify('remote-command', { requestId, ...command })
      return await promise
    } finally {
      clearTimeout(timeout)
      this.#pending.delete(requestId)
    }
  }

  /** An answer that nobody waits for is dropped. */
  readonly settle = (requestId: unknown, result: unknown): void => {
    const { ok, error } = asRecord(result)
    const code = typeof error === 'string' ? error.slice(0, MAX_ERROR_LENGTH) : 'generic'
    // Only a literal true counts as success; any other result becomes a failure with a shortened
    // or 'generic' code.
    this.#pending.get(requestId)?.(ok === true ? { ok } : { ok: false, error: code })
  }
}

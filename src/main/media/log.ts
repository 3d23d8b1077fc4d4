/*
 * Puts a media failure on the console as one warning, with the error reduced to its message.
 */
import { messageOf } from '../support/message-of.ts'

export function logMediaFailure(what: string, path: string, error: unknown): void {
  console.warn(`[media] ${what}`, path, messageOf(error))
}

/*
 * Sends the message and the stage message as intents through the show queue. Text is trimmed and
 * held to MESSAGE_MAX_CHARS first, and whatever ends up empty goes out as null.
 */
import { MESSAGE_MAX_CHARS } from '#core/limits.ts'
import { trimmedText } from '#core/parse.ts'
import type { PresentResult } from '#core/show/result.ts'
import { intent } from './intents.ts'

/** A blank text clears the message. */
const cleanMessage = (text: string | null) => trimmedText(text, MESSAGE_MAX_CHARS) || null

export const sendMessage = (text: string | null): Promise<PresentResult> =>
  intent({ type: 'setMessage', text: cleanMessage(text) })

export const sendStageMessage = (text: string | null): Promise<PresentResult> =>
  intent({ type: 'setStageMessage', text: cleanMessage(text) })

/*
 * Registers MessagesPanel as the library section under the key messages.
 */
import type { Slots } from '../shell/slots.ts'
import { MessagesPanel } from './messages-panel.tsx'

export const slots: Slots = { librarySections: { messages: MessagesPanel } }

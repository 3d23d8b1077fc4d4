import type { MessagePath } from './message-tree.ts'
import en from './messages/en.json' with { type: 'json' }

/** English is the source of the keys, of their order and of the arguments of every message. */
export const ENGLISH = en
export type Messages = typeof en
export type MessageKey = MessagePath<Messages>

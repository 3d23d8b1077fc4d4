import { MAX_REMOTE_VERSES } from '#core/remote/command.ts'

/** Indexes in the open chapter; both ends belong to it. */
export interface VerseSelection {
  from: number
  to: number
}

/** One verse, then a second one for the whole passage; the same one again takes it back. */
export function afterTap(selection: VerseSelection | null, verse: number): VerseSelection | null {
  if (!selection || selection.from !== selection.to) return { from: verse, to: verse }
  if (selection.from === verse) return null
  const from = Math.min(selection.from, verse)
  return { from, to: Math.min(Math.max(selection.from, verse), from + MAX_REMOTE_VERSES - 1) }
}

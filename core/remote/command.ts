// The one vocabulary of phones, API keys, OSC and MIDI. Nothing outside it can be reached from the network.
import { isValidId } from '../ids.ts'
import { MESSAGE_MAX_CHARS } from '../limits.ts'
import { compact, isIntegerIn, isOneOf, isPlainRecord, matches, type UnknownRecord } from '../parse.ts'
import { LAYER_NAMES, type LayerName } from '../show/snapshot.ts'
import { SLIDE_ID_RE } from '../slide.ts'

export const MAX_REMOTE_VERSES = 50
const MAX_POSITION = 99_999
const MAX_BIBLE_INDEX = 199

/** Put on air, cue in the preview, or only append to the running order. Absent means "live". */
export const PRESENT_MODES = ['live', 'cue', 'add'] as const
export type PresentMode = (typeof PRESENT_MODES)[number]

/** They take no payload. */
export const SIMPLE_COMMANDS = [
  'next',
  'prev',
  'first',
  'last',
  'take',
  'toggle-black',
  'go-live',
  'off-air',
  'clear',
  'standby',
] as const
export const ID_COMMANDS = ['timer-start', 'timer-pause', 'timer-reset', 'timer-show', 'macro'] as const

export interface PresentSongPayload {
  songId: string
  slideId?: string
  mode?: PresentMode
}

/** All numbers count from 0, and both ends belong to the passage. */
export interface PresentVersePayload {
  bibleId: string
  /** The book's place in that Bible. */
  book: number
  chapter: number
  from: number
  to: number
  /** Null shows no second language; absent leaves the choice to the operator window. */
  secondaryId?: string | null
  mode?: PresentMode
}

/** Only the operator window can carry these out: it builds and paginates the running order. */
export type PresentCommand =
  | { cmd: 'present-song'; payload: PresentSongPayload }
  | { cmd: 'present-verse'; payload: PresentVersePayload }

export type RemoteCommand =
  | PresentCommand
  | { cmd: (typeof SIMPLE_COMMANDS)[number]; payload: Record<string, never> }
  | { cmd: (typeof ID_COMMANDS)[number]; payload: { id: string } }
  | { cmd: 'select'; payload: { itemId: string; slideId?: string } }
  | { cmd: 'select-index'; payload: { item: number; slide?: number; live?: boolean } }
  | { cmd: 'set-message' | 'set-stage-message'; payload: { text: string | null } }
  | { cmd: 'black'; payload: { on: boolean } }
  | { cmd: 'clear-layer'; payload: { layer: LayerName } }
  | { cmd: 'prop'; payload: { id: string; on?: boolean } }

/** The code is a `PresentError`, or whatever the operator window answered ("generic" when it named nothing). */
export type CommandResult = { ok: true } | { ok: false; error: string }

const isBoolean = (value: unknown): value is boolean => typeof value === 'boolean'
const isMode = (value: unknown): value is PresentMode => isOneOf(PRESENT_MODES, value)
const isPosition = (value: unknown): value is number => isIntegerIn(value, 0, MAX_POSITION)
const isBibleIndex = (value: unknown): value is number => isIntegerIn(value, 0, MAX_BIBLE_INDEX)

const absentOr = <T>(is: (value: unknown) => value is T, value: unknown): value is T | undefined =>
  value === undefined || is(value)

function parsePassage(input: UnknownRecord): PresentVersePayload | null {
  const { bibleId, book, chapter, from, to, secondaryId, mode } = input
  if (!isValidId(bibleId) || !isBibleIndex(book) || !isBibleIndex(chapter)) return null
  if (!isBibleIndex(from) || !isBibleIndex(to) || to < from || to - from >= MAX_REMOTE_VERSES) return null
  if (!absentOr(isMode, mode) || !(secondaryId === null || absentOr(isValidId, secondaryId))) return null
  return compact({ bibleId, book, chapter, from, to, secondaryId, mode })
}

/** Keeps only the fields that the command names. */
export function validateCommand(cmd: string, payload: unknown): RemoteCommand | null {
  const input = isPlainRecord(payload) ? payload : {}
  const { id, on, itemId, songId, mode, text, layer, item, slide, live } = input
  // A slide id that cannot be one means the first slide.
  const slideId = matches(SLIDE_ID_RE, input.slideId) ? input.slideId : undefined

  if (isOneOf(SIMPLE_COMMANDS, cmd)) return { cmd, payload: {} }
  if (isOneOf(ID_COMMANDS, cmd)) return isValidId(id) ? { cmd, payload: { id } } : null
  switch (cmd) {
    case 'select':
      return isValidId(itemId) ? { cmd, payload: compact({ itemId, slideId }) } : null
    case 'select-index':
      return isPosition(item) && absentOr(isPosition, slide) && absentOr(isBoolean, live)
        ? { cmd, payload: compact({ item, slide, live }) }
        : null
    case 'present-song':
      return isValidId(songId) && absentOr(isMode, mode)
        ? { cmd, payload: compact({ songId, slideId, mode }) }
        : null
    case 'present-verse': {
      const passage = parsePassage(input)
      return passage && { cmd, payload: passage }
    }
    case 'set-message':
    case 'set-stage-message':
      if (text === null) return { cmd, payload: { text } }
      return typeof text === 'string' && text.trim().length <= MESSAGE_MAX_CHARS
        ? { cmd, payload: { text: text.trim() || null } }
        : null
    case 'black':
      return isBoolean(on) ? { cmd, payload: { on } } : null
    case 'clear-layer':
      return isOneOf(LAYER_NAMES, layer) ? { cmd, payload: { layer } } : null
    case 'prop':
      return isValidId(id) && absentOr(isBoolean, on) ? { cmd, payload: compact({ id, on }) } : null
    default:
      return null
  }
}

/*
 * Defines items of the running order as they are stored, with their planning fields, and parses
 * those fields from unknown data. A faulty planning field is left out without affecting the
 * others, so parsing does not fail as a whole.
 */
import { TIME_OF_DAY_RE } from '../day.ts'
import { SERVICE_ITEM_PLAN_LIMITS } from '../limits.ts'
import { asRecord, compact, isIntegerIn, isOneOf, matches, trimmedText } from '../parse.ts'
import type { Transition } from '../show/transition.ts'
import type { Slide } from '../slide.ts'

/**
 * The type and the guard below are both derived from this list.
 */
export const SERVICE_ITEM_TYPES = [
  'song',
  'scripture',
  'scripture-bilingual',
  'announcement',
  'image',
  'video',
  'deck',
  'live',
] as const
export type ServiceItemType = (typeof SERVICE_ITEM_TYPES)[number]

export const isServiceItemType = (value: unknown): value is ServiceItemType =>
  isOneOf(SERVICE_ITEM_TYPES, value)

export interface ServiceItemPlan {
  /** A heading above the item. */
  section?: string
  durationMin?: number
  /** "HH:mm". */
  plannedTime?: string
}

/** An item of the running order or of a saved service, as it is stored: not yet paginated. */
export interface ServiceItem extends ServiceItemPlan {
  id: string
  type: ServiceItemType
  title: string
  slides: Slide[]
  songId?: string
  themeId?: string
  deckId?: string
  loop?: true
  transition?: Transition
  macroId?: string
  /** Semitones, -11 to 11. */
  transpose?: number
}

export interface SavedService {
  id: string
  name: string
  serviceDate: string | null
  updatedAt: string
  itemCount: number
}

export function normalizeItemSection(raw: unknown): string | undefined {
  if (typeof raw !== 'string') return undefined
  // Runs of white space, line breaks included, become one space before the length is measured. The
  // second trim is needed because the cut can fall just after a space: with a limit of 80, 79
  // letters followed by " more" would otherwise end in one. A blank heading becomes undefined.
  return trimmedText(raw.replace(/\s+/g, ' '), SERVICE_ITEM_PLAN_LIMITS.section).trimEnd() || undefined
}

export function parseServiceItemPlan(raw: unknown): ServiceItemPlan {
  const { section, durationMin, plannedTime } = asRecord(raw)
  // Fields that failed their check are undefined at this point, and `compact` removes them. A
  // duration of 2.5 or 0 is dropped, not rounded.
  return compact({
    section: normalizeItemSection(section),
    durationMin: isIntegerIn(durationMin, 1, SERVICE_ITEM_PLAN_LIMITS.durationMin) ? durationMin : undefined,
    plannedTime: matches(TIME_OF_DAY_RE, plannedTime) ? plannedTime : undefined,
  })
}

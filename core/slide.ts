/*
 * Checks untyped data and rebuilds it as slides, field by field, so that unknown fields do not get
 * through. What a slide cannot do without throws: its id, a known kind, the source of a live slide
 * and the design of a design slide. Optional fields that fail their check are left out instead,
 * and several are read only for the kinds that use them. A separate step divides slides with too
 * many lines, and has to run before parsing, which cuts the surplus off.
 */
import { parseSlideDesign, type SlideDesign } from './decks/design.ts'
import { isMediaHash } from './ids.ts'
import { PLAYLIST_LIMITS, SLIDE_NOTES_MAX } from './limits.ts'
import {
  asList,
  asRecord,
  clampNumber,
  compact,
  cutText,
  isFiniteNumber,
  isList,
  isOneOf,
  matches,
  nonBlankText,
  optionalBoolean,
} from './parse.ts'

const SLIDE_KINDS = ['text', 'image', 'video', 'blank', 'design', 'live'] as const
export type SlideKind = (typeof SLIDE_KINDS)[number]

export interface SlideMediaOptions {
  loop?: boolean
  muted?: boolean
  /** Drawn under the slide layer instead of replacing it. */
  background?: boolean
  volume?: number
}

export interface SlideReference {
  primary: string
  secondary?: string
  /** Set by pagination, so that the reference is drawn on one page of a long passage. */
  firstPage?: boolean
  lastPage?: boolean
}

export interface LiveSource {
  label: string
  deviceId?: string
}

/** One projected page. */
export interface Slide {
  id: string
  label: string
  lines: string[]
  /** Absent means text. */
  kind?: SlideKind
  secondaryLines?: string[]
  secondaryLabel?: string
  /** A media hash, despite its name. */
  mediaPath?: string
  footer?: string
  reference?: SlideReference
  notes?: string
  /** For each line its lyric with the chords in square brackets, or null. */
  chords?: (string | null)[]
  media?: SlideMediaOptions
  /** Seconds until auto-advance. */
  duration?: number
  live?: LiveSource
  design?: SlideDesign
}

/** Wider than a record id: pagination appends ":p:" and the page number. */
export const SLIDE_ID_RE = /^[\w:.-]{1,200}$/

const DEVICE_ID_RE = /^[\w+/=-]{1,200}$/
const MAX_LABEL = 200
export const MAX_FOOTER = 300
export const MAX_LIVE_LABEL = 120
export const MAX_CHORD_LINE = 600
export const MAX_DURATION_SECONDS = 3600

/**
 * The lower bound is tested before rounding to tenths, so 0.96 gives undefined although it would
 * round to 1. 7.26 becomes 7.3, and 5000 becomes 3600.
 */
export function parseSlideDuration(raw: unknown): number | undefined {
  return isFiniteNumber(raw) && raw >= 1
    ? Math.min(MAX_DURATION_SECONDS, Math.round(raw * 10) / 10)
    : undefined
}

function parseLines(raw: unknown): string[] {
  // Spreading fills the holes that `map` would skip, and is several times faster than `Array.from`.
  const lines = asList(raw).slice(0, PLAYLIST_LIMITS.linesPerSlide)
  return [...lines].map((line) => cutText(line, PLAYLIST_LIMITS.chars))
}

/**
 * Without a primary text there is no reference, even if a secondary one was given.
 */
function parseReference(raw: unknown): SlideReference | undefined {
  const input = asRecord(raw)
  const primary = cutText(input.primary, MAX_LABEL)
  if (!primary) return undefined
  return compact({
    primary,
    secondary: cutText(input.secondary, MAX_LABEL) || undefined,
    firstPage: optionalBoolean(input.firstPage),
    lastPage: optionalBoolean(input.lastPage),
  })
}

/**
 * Null marks a line without chords. A line over the limit is refused rather than cut, unlike
 * lyrics and labels.
 */
const isChordLine = (line: unknown): line is string | null =>
  line === null || (typeof line === 'string' && line.length <= MAX_CHORD_LINE)

/**
 * Chords pair with lines by index, so one bad entry or a different count discards the whole list.
 * The count is that of the lines already cut to the limit.
 */
function parseChords(raw: unknown, lineCount: number): (string | null)[] | undefined {
  if (!isList(raw) || raw.length !== lineCount) return undefined
  // Spreading turns holes into undefined, which the check then refuses; `every` would skip the
  // holes themselves.
  const chords = [...raw]
  return chords.every(isChordLine) ? chords : undefined
}

function parseMediaOptions(raw: unknown): SlideMediaOptions | undefined {
  const input = asRecord(raw)
  const options = compact({
    loop: optionalBoolean(input.loop),
    muted: optionalBoolean(input.muted),
    background: optionalBoolean(input.background),
    volume: isFiniteNumber(input.volume) ? clampNumber(input.volume, 0, 1, 1) : undefined,
  })
  // With no usable option the slide gets no media field at all, rather than an empty object.
  return Object.keys(options).length > 0 ? options : undefined
}

function parseLiveSource(raw: unknown): LiveSource {
  const input = asRecord(raw)
  const label = cutText(input.label, MAX_LIVE_LABEL)
  // A label of spaces alone is refused too, but an accepted label keeps the spaces around it.
  if (!label.trim()) throw new Error('Invalid live source')
  return compact({ label, deviceId: matches(DEVICE_ID_RE, input.deviceId) ? input.deviceId : undefined })
}

function requireDesign(raw: unknown): SlideDesign {
  const design = parseSlideDesign(raw)
  if (!design) throw new Error('Invalid slide design')
  return design
}

export function parseSlide(raw: unknown): Slide {
  const input = asRecord(raw)
  // The default covers only a kind that is left out; null does not become text.
  const { id, kind = 'text' } = input
  if (!matches(SLIDE_ID_RE, id)) throw new Error('Invalid slide id')
  if (!isOneOf(SLIDE_KINDS, kind)) throw new Error('Invalid slide kind')
  const lines = parseLines(input.lines)
  const secondaryLines = parseLines(input.secondaryLines)
  return compact({
    id,
    label: cutText(input.label, MAX_LABEL),
    lines,
    kind,
    secondaryLines: secondaryLines.length > 0 ? secondaryLines : undefined,
    secondaryLabel: cutText(input.secondaryLabel, MAX_LABEL) || undefined,
    mediaPath: isMediaHash(input.mediaPath) ? input.mediaPath : undefined,
    footer: cutText(input.footer, MAX_FOOTER) || undefined,
    reference: kind === 'text' ? parseReference(input.reference) : undefined,
    notes: nonBlankText(input.notes, SLIDE_NOTES_MAX),
    chords: kind === 'text' ? parseChords(input.chords, lines.length) : undefined,
    media: kind === 'image' || kind === 'video' ? parseMediaOptions(input.media) : undefined,
    duration: parseSlideDuration(input.duration),
    live: kind === 'live' ? parseLiveSource(input.live) : undefined,
    design: kind === 'design' ? requireDesign(input.design) : undefined,
  })
}

export function parseSlides(raw: unknown): Slide[] {
  // A list over the limit is refused whole, not shortened, and a single invalid slide likewise
  // makes the whole call throw.
  if (!isList(raw) || raw.length > PLAYLIST_LIMITS.slidesPerItem) throw new Error('Invalid playlist slides')
  return [...raw].map(parseSlide)
}

/** A slide holds only so many lines, and saving drops the others: those go on slides of their own. */
export function splitLongSlides(
  slides: readonly Slide[],
  newId: (slide: Slide, part: number) => string,
): Slide[] {
  const max = PLAYLIST_LIMITS.linesPerSlide
  return slides.flatMap((slide) => {
    // If the limit were 10, then 23 lines would make 3 parts of 10, 10 and 3. A slide without
    // lines makes 0 parts and is passed on as it is.
    const parts = Math.ceil(slide.lines.length / max)
    if (parts <= 1) return slide
    return Array.from({ length: parts }, (_, part) => {
      const ofPart = (lines: string[]) => lines.slice(part * max, (part + 1) * max)
      // The first part keeps the slide's id, so whatever refers to that id still finds the
      // beginning; only later parts ask for a new one. The second language is cut at the same line
      // positions.
      return compact({
        ...slide,
        id: part === 0 ? slide.id : newId(slide, part),
        lines: ofPart(slide.lines),
        secondaryLines: slide.secondaryLines && ofPart(slide.secondaryLines),
      })
    })
  })
}

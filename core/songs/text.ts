// The editor's whole text: a "[label]" line names the slides that follow, a blank line starts the next one.
import type { Slide } from '../slide.ts'

type Words = Pick<Slide, 'label' | 'lines'>

export interface TextOptions {
  /** For the n-th slide before the first header. */
  defaultLabel: (n: number) => string
  newId: () => string
  /** Records that earlier edits dropped: a verse that was cut gets its own back when it is pasted. */
  dropped?: readonly Slide[]
  /** The slides before any edit: a verse typed in front of another is part of it for a while, then they part again. */
  opened?: readonly Slide[]
}

const MAX_HEADER = 80
const HEADER_RE = new RegExp(String.raw`^\[([^[\]]{1,${MAX_HEADER}})\]$`)

/** Brackets mark a header. Any others would turn a label into words that are sung, or a sung "[x2]" into a header. */
const inParentheses = (text: string): string => text.replaceAll('[', '(').replaceAll(']', ')')

const writtenLabel = ({ label }: Words): string => inParentheses(label).trim().slice(0, MAX_HEADER).trimEnd()

export const isSung = (line: string): boolean => line.trim() !== ''

/** Without blank lines at the ends. */
const writtenLines = ({ lines }: Words): string[] =>
  lines
    .slice(lines.findIndex(isSung), lines.findLastIndex(isSung) + 1)
    .map((line) => (HEADER_RE.test(line.trim()) ? inParentheses(line) : line))

export function slidesToText(slides: readonly Words[]): string {
  let lastLabel = ''
  const blocks = slides.map((slide) => {
    const label = writtenLabel(slide)
    const header = label && label !== lastLabel ? [`[${label}]`] : []
    lastLabel = label || lastLabel
    return [...header, ...writtenLines(slide)].join('\n')
  })
  return blocks.filter(Boolean).join('\n\n')
}

/** A lone header gets a line under it for the caret to start on. */
export function editableText(slides: readonly Words[]): string {
  const text = slidesToText(slides)
  return /^\[.*\]$/.test(text) ? `${text}\n` : text
}

function readText(text: string, defaultLabel: TextOptions['defaultLabel']): Words[] {
  const slides: Words[] = []
  let label: string | undefined
  let open: Words | undefined
  for (const line of text.split('\n')) {
    const header = HEADER_RE.exec(line.trim())?.[1]?.trim()
    if (!isSung(line)) open = undefined
    else if (header !== undefined || !open) {
      label = header ?? label
      open = { label: label ?? defaultLabel(slides.length + 1), lines: [] }
      slides.push(open)
    }
    if (header === undefined) open?.lines.push(line.trimEnd())
  }
  return slides
}

/** A fresh line after a blank one belongs to the slide above until something is typed on it. */
export const slideAtCaret = (text: string, caret: number): number =>
  Math.max(0, readText(text.slice(0, caret), () => '').length - 1)

const linesKey = (slide: Words): string => writtenLines(slide).join('\n')
const slideKey = (slide: Words): string => `${writtenLabel(slide)}\0${linesKey(slide)}`

/** For each slide read its index among the previous ones, as far as their order is kept; else -1. */
function matchInOrder(read: readonly string[], previous: readonly string[]): number[] {
  // The unchanged end is set aside first: a chorus that was just made equal to a later one must not take its place.
  const shorter = Math.min(read.length, previous.length)
  let head = 0
  while (head < shorter && read[head] === previous[head]) head++
  let tail = 0
  while (head + tail < shorter && read.at(-1 - tail) === previous.at(-1 - tail)) tail++

  const candidates = previous.slice(0, previous.length - tail)
  let cursor = 0
  return read.map((key, index) => {
    if (index >= read.length - tail) return index - read.length + previous.length
    const found = candidates.indexOf(key, cursor)
    if (found !== -1) cursor = found + 1
    return found
  })
}

/** Gives the slides that have no record yet a free one with the same key. An empty key matches nothing. */
function takeBack(
  read: readonly Words[],
  records: (Slide | undefined)[],
  free: Set<Slide>,
  keyOf: (slide: Words) => string,
  wordsOf = (record: Slide): Words => record,
): void {
  const byKey = Map.groupBy(free, (record) => keyOf(wordsOf(record)))
  byKey.delete('')
  for (const [index, words] of read.entries()) {
    const record = records[index] ? undefined : byKey.get(keyOf(words))?.shift()
    if (!record) continue
    free.delete(record)
    records[index] = slideKey(record) === slideKey(words) ? record : { ...record, ...words }
  }
}

const resembles = (words: Words, record: Words): boolean =>
  words.label === writtenLabel(record) || words.lines.some((line) => record.lines.includes(line))

/**
 * Never empty. A slide that did not change is the very same record, and one edited in place keeps its id, notes and
 * translation: arranged items follow a song by these ids.
 */
export function textToSlides(
  text: string,
  previous: readonly Slide[],
  { defaultLabel, newId, dropped = [], opened = [] }: TextOptions,
): Slide[] {
  const read = readText(text, defaultLabel)
  if (read.length === 0) return [{ ...(previous[0] ?? { id: newId(), label: defaultLabel(1) }), lines: [] }]

  const places = matchInOrder(read.map(slideKey), previous.map(slideKey))
  const records = places.map((place) => previous[place])
  const free = new Set([...previous, ...dropped])
  for (const record of records) if (record) free.delete(record)
  takeBack(read, records, free, slideKey)
  // Moving a header renames the slides under it; they must not get a neighbour's translation for that.
  takeBack(read, records, free, linesKey)
  takeBack(read, records, free, linesKey, (record) => opened.find(({ id }) => id === record.id) ?? record)

  let cursor = 0
  return read.map((words, index) => {
    cursor = Math.max(cursor, (places[index] ?? -1) + 1)
    const record = records[index]
    if (record) return record
    const nextMatched = places.findIndex((place, later) => later > index && place !== -1)
    const candidates = previous.slice(cursor, places[nextMatched]).filter((slide) => free.has(slide))
    // A new slide in front of an edited one must not take that one's record.
    const end = nextMatched === -1 ? read.length : nextMatched
    const rivals = read.filter((_, later) => later > index && later < end && !records[later])
    const wantedLater = (slide: Slide) => rivals.some((other) => resembles(other, slide))
    const edited =
      candidates.find((slide) => resembles(words, slide)) ?? candidates.find((slide) => !wantedLater(slide))
    if (edited) free.delete(edited)
    return { ...(edited ?? { id: newId() }), ...words }
  })
}

/** What `dropped` is for the next edit. */
export function droppedSlides(before: readonly Slide[], after: readonly Slide[]): Slide[] {
  const kept = new Set(after.map(({ id }) => id))
  return before.filter(({ id }) => !kept.has(id))
}

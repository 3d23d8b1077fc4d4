import { PLAYLIST_LIMITS } from '#core/limits.ts'
import { compact } from '#core/parse.ts'
import { GENERATED_SECTION_WORDS } from '#core/songs/section-labels.ts'
import type { SongSection, SongSectionKind } from '#core/songs/song.ts'
import type { SongStructure } from '#core/songs/structure.ts'
import { cleanText, filled, splitLines } from './clean.ts'
import {
  displayLabel,
  kindOfKeyLetter,
  recognizeSectionLabel,
  SECTION_KEY_LETTERS,
  type SectionLabelMatch,
} from './section-label.ts'

interface StartOptions {
  key?: string | undefined
  lang?: string | undefined
}

interface OpenSection extends StartOptions {
  label?: string | undefined
  lines: string[]
}

/** One map key of several parts. No part holds a line break. */
const joined = (...parts: (string | undefined)[]) => parts.join('\n')

const generatedLabel = ({ kind, number }: Omit<SectionLabelMatch, 'code'>) =>
  number === undefined ? GENERATED_SECTION_WORDS[kind] : `${GENERATED_SECTION_WORDS[kind]} ${number}`

function setOnce<K, V>(map: Map<K, V>, key: K, value: V): void {
  if (!map.has(key)) map.set(key, value)
}

/**
 * Stops once the song is too long to be imported anyway. A long order of long verses multiplies into a list
 * so large that allocating it ends the whole process, a worker's memory limit notwithstanding.
 */
export function expandOrder(entries: readonly string[], keysOf: (entry: string) => string[]): string[] {
  const keys: string[] = []
  for (const entry of entries) {
    if (keys.length > PLAYLIST_LIMITS.slidesPerItem) break
    for (const key of keysOf(entry)) keys.push(key)
  }
  return keys
}

/** Collects the sections of one song while a reader walks it. It never searches: a file may hold very many. */
export class SectionBuilder {
  readonly #sections: SongSection[] = []
  readonly #order: string[] = []
  #current: OpenSection | undefined

  readonly #labelKeys = new Map<string, string>()
  /** The first section of each key; later ones are its translations. */
  readonly #originals = new Map<string, SongSection>()
  readonly #firstOfKind = new Map<SongSectionKind, string>()
  /** "v1" to "v1a" and "v1b". */
  readonly #letteredKeys = new Map<string, Set<string>>()
  /** By language, kind, label and lines, and once more without the label. */
  readonly #byWording = new Map<string, SongSection>()
  /** By language and kind. */
  readonly #counts = new Map<string, number>()
  /** By language and key: the last suffix tried, 1 for the bare key. */
  readonly #suffixes = new Map<string, number>()

  start(label?: string, options: StartOptions = {}): void {
    this.end()
    this.#current = { ...options, label: label?.trim() || undefined, lines: [] }
  }

  line(text: string): void {
    const line = text.replace(/\s+/g, ' ').trim()
    if (line) (this.#current ??= { lines: [] }).lines.push(line)
  }

  lines(text: string): void {
    for (const line of splitLines(text)) this.line(line)
  }

  /** Answers the key of the section; one without lines is dropped and has none. */
  end(): string | undefined {
    const open = this.#current
    this.#current = undefined
    if (!open?.lines.length) return undefined
    const section = this.#commit(open)
    // A translation is shown with its original, not after it.
    if (this.#originals.get(section.key) === section) this.#order.push(section.key)
    return section.key
  }

  /** Sings the last section that `accepts` once more. */
  repeat(accepts: (section: SongSection) => boolean): void {
    this.end()
    const section = this.#sections.findLast(accepts)
    if (section) this.#order.push(section.key)
  }

  /** `verseOrder` holds keys or labels. `sequels` names, by key, what is sung after each of its entries. */
  result(verseOrder: readonly string[] = [], sequels?: ReadonlyMap<string, string[]>): SongStructure {
    this.end()
    const resolved = expandOrder(filled(verseOrder), (entry) =>
      this.#resolve(entry.toLowerCase()).flatMap((key) => [key, ...(sequels?.get(key) ?? [])]),
    )
    return { sections: this.#sections, verseOrder: resolved.length > 0 ? resolved : this.#order }
  }

  #commit({ label: written, key: givenKey, lang, lines }: OpenSection): SongSection {
    const match = written === undefined ? undefined : recognizeSectionLabel(written)
    const kind = written === undefined ? 'verse' : (match?.kind ?? 'other')
    const shown = match?.code ? generatedLabel(match) : written && displayLabel(written)
    const explicitKey = givenKey?.toLowerCase()

    const words = joined(lang, kind, ...lines)
    const earlier = this.#byWording.get(joined(shown, words))
    if (earlier && (!explicitKey || explicitKey === earlier.key)) return earlier

    const count = (this.#counts.get(joined(lang, kind)) ?? 0) + 1
    this.#counts.set(joined(lang, kind), count)
    const number = match?.number ?? count
    const key = this.#freeKey(explicitKey || SECTION_KEY_LETTERS[kind] + number, lang)
    const section = compact({ key, label: shown ?? generatedLabel({ kind, number }), kind, lines, lang })

    this.#sections.push(section)
    setOnce(this.#byWording, joined(section.label, words), section)
    setOnce(this.#byWording, joined(undefined, words), section)
    setOnce(this.#originals, key, section)
    setOnce(this.#firstOfKind, kind, key)
    if (written) setOnce(this.#labelKeys, written.toLowerCase(), key)
    if (/^[a-z]\d+[a-z]$/.test(key)) {
      const whole = key.slice(0, -1)
      this.#letteredKeys.set(whole, (this.#letteredKeys.get(whole) ?? new Set<string>()).add(key))
    }
    return section
  }

  #freeKey(wanted: string, lang: string | undefined): string {
    let key = wanted
    let suffix = this.#suffixes.get(joined(lang, wanted)) ?? 1
    while (this.#suffixes.has(joined(lang, key))) key = `${wanted}-${++suffix}`
    this.#suffixes.set(joined(lang, key), 1)
    this.#suffixes.set(joined(lang, wanted), suffix)
    return key
  }

  #resolve(entry: string): string[] {
    const named = this.#originals.has(entry) ? entry : this.#labelKeys.get(entry)
    if (named) return [named]
    const match = recognizeSectionLabel(entry)
    const kind = match?.kind ?? kindOfKeyLetter(entry)
    if (!kind) return []
    const key =
      match?.number === undefined ? this.#firstOfKind.get(kind) : SECTION_KEY_LETTERS[kind] + match.number
    if (!key) return []
    // A verse that is written in parts is often ordered as a whole.
    return this.#originals.has(key) ? [key] : [...(this.#letteredKeys.get(key) ?? [])]
  }
}

/** Of a text whose sections are parted by blank lines and may begin with their label. */
export function blockStructure(text: string): SongStructure {
  const builder = new SectionBuilder()
  let atBlockStart = true
  for (const line of splitLines(text).map((raw) => raw.trim())) {
    if (!line) builder.end()
    else if (atBlockStart && recognizeSectionLabel(line)) builder.start(line)
    else builder.line(line)
    atBlockStart = !line
  }
  return builder.result()
}

export interface Block extends StartOptions {
  label: string | undefined
  text: string
}

/** Of a file that has parted and named its sections itself. */
export function labelledBlocks(
  blocks: readonly Block[],
  verseOrder?: readonly string[],
): SongStructure & { lyrics: string } {
  const builder = new SectionBuilder()
  for (const { label, text, ...options } of blocks) {
    builder.start(label, options)
    builder.lines(text)
  }
  const lyrics = blocks.map(({ label, text }) => (label ? `${label}\n${text}` : text)).join('\n\n')
  return { ...builder.result(verseOrder), lyrics: cleanText(lyrics) }
}

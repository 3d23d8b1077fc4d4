/*
 * Turns scanned verses and the stored order into sections, the order in which they are sung, plain
 * lyrics and, where there are chords, a chord sheet. One pass names and numbers the verses and
 * notes in slides which section keys belong to each name. Only after it can resolveOrder replace
 * the names by keys.
 */
import { compact } from '#core/parse.ts'
import { CHORD_TOKEN_RE } from '#core/songs/chords.ts'
import { GENERATED_SECTION_WORDS } from '#core/songs/section-labels.ts'
import type { SongSection } from '#core/songs/song.ts'
import type { ParsedSong } from '#song-formats/parsed-song.ts'
import { expandOrder } from '#song-formats/section-builder.ts'
import { kindOfKeyLetter } from '#song-formats/section-label.ts'
import { type OpenLpVerse, tidyLines } from './lyrics.ts'

const CHORDS = new RegExp(CHORD_TOKEN_RE.source, 'g')

/** `slides` holds, for each verse as the other program names it, the keys of its sections. */
function resolveOrder(order: string, slides: Map<string, string[]>): string[] {
  const names = [...slides.keys()]
  function versesOf(token: string): string[] {
    // 'v2b' is taken as it stands, 'c' means the first name with that letter, and 'v2' means v2a
    // and v2b when there is no plain v2.
    if (slides.has(token)) return [token]
    if (token.length === 1) return names.filter((name) => name.startsWith(token)).slice(0, 1)
    return names.filter((name) => /[a-z]$/.test(name) && name.slice(0, -1) === token)
  }
  const ordered = expandOrder(order.toLowerCase().match(/[^\s,]+/g) ?? [], versesOf)
  // An order that names nothing known falls back to all verses as stored.
  return expandOrder(ordered.length > 0 ? ordered : names, (name) => slides.get(name) ?? [])
}

export function openLpStructure(
  verses: readonly OpenLpVerse[],
  verseOrder: string,
): Pick<ParsedSong, 'sections' | 'verseOrder' | 'lyrics' | 'chordPro'> {
  const sections: SongSection[] = []
  const sheet: string[] = []
  const slides = new Map<string, string[]>()
  const highestNumbers = new Map<string, number>()
  const timesMet = new Map<string, number>()
  let hasChords = false

  for (const verse of verses) {
    const letter = /^[vcbpie]$/.test(verse.type) ? verse.type : 'o'
    const kind = kindOfKeyLetter(letter) ?? 'other'
    const highest = highestNumbers.get(letter) ?? 0
    // Without a plain number a verse takes the next one of its letter: after a verse 3, one
    // without a label becomes 4.
    const number = /^\d+$/.test(verse.label) ? Number(verse.label) : highest + 1
    highestNumbers.set(letter, Math.max(highest, number))

    const lines = tidyLines(verse.lines.map((line) => line.replace(CHORDS, '')))
    if (lines.length === 0) continue
    // A pattern with the g flag keeps its place between calls of test, while search starts anew on
    // each line.
    hasChords ||= verse.lines.some((line) => line.search(CHORDS) >= 0)

    // A long verse is stored as several of one name, and only a key's first section would be shown.
    const name = letter + (/^\d+[a-z]?$/i.test(verse.label) ? verse.label.toLowerCase() : number)
    // Counted per language, so that a translation gets the key of its original: the second v1 is
    // v1-2, and so is the second Italian v1.
    const time = (timesMet.get(`${name} ${verse.lang}`) ?? 0) + 1
    timesMet.set(`${name} ${verse.lang}`, time)
    const key = time === 1 ? name : `${name}-${time}`
    const keys = slides.get(name) ?? []
    keys[time - 1] = key
    slides.set(name, keys)

    const label = `${GENERATED_SECTION_WORDS[kind]} ${number}`
    sections.push(compact({ key, label, kind, lines, lang: verse.lang }))
    sheet.push([`{comment: ${label}}`, ...verse.lines].join('\n'))
  }
  return compact({
    sections,
    verseOrder: resolveOrder(verseOrder, slides),
    lyrics: sections.map(({ label, lines }) => [label, ...lines].join('\n')).join('\n\n'),
    chordPro: hasChords ? sheet.join('\n\n') : undefined,
  })
}

import { MAX_CHORD_LINE } from '../slide.ts'
import { chordSegments } from './chords.ts'
import { transposeChordLine } from './transpose.ts'

export const CHORD_SHEET_MAX = 100_000

/** The form in which two texts count as the same words: no accents, capitals or punctuation, in any script. */
export const lyricKey = (text: string): string =>
  text
    .normalize('NFKD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim()

/** Of two lines with the same words the first one wins. */
export function chordLinesByLyric(sheet: string): Map<string, string> {
  const byLyric = new Map<string, string>()
  for (const written of sheet.split(/[\r\n]/)) {
    const line = written.trim()
    if (!line.includes('[') || line.startsWith('{') || line.startsWith('#')) continue
    const key = lyricKey(
      chordSegments(line)
        .map(({ text }) => text)
        .join(''),
    )
    if (key && !byLyric.has(key)) byLyric.set(key, line.slice(0, MAX_CHORD_LINE))
  }
  return byLyric
}

/** A page's `chords`; nothing when the sheet holds none of its lines. */
export function chordsForLines(
  lines: readonly string[],
  byLyric: ReadonlyMap<string, string>,
  semitones = 0,
): (string | null)[] | undefined {
  const chords = lines.map((line) => {
    const chordLine = byLyric.get(lyricKey(line))
    return chordLine === undefined ? null : transposeChordLine(chordLine, semitones)
  })
  return chords.some((line) => line !== null) ? chords : undefined
}

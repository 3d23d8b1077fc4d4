/*
 * Turns an OpenSong XML song into a parsed song with lyrics, sections and, where chords make a
 * difference, a chord sheet. classify sorts the lyric lines once, and two readers share the
 * result: chordSheet lays them out as text in file order, while sectionsOf gathers them into
 * sections. Columns matter until the chords are merged, so what is cut off in front of a lyric and
 * its "_" marks are kept track of up to that point.
 */
import { childElement, nodeText, parseXml } from '#core/xml.ts'
import { cleanLine, cleanText, digitsOnly, splitLines, themeList } from '../clean.ts'
import { type ParsedSong, songIfTitled } from '../parsed-song.ts'
import { SectionBuilder } from '../section-builder.ts'

/** Holds the column of a "_" until the chords are placed. XML cannot contain it. */
const STRETCH = '\0'

interface Lyric {
  type: 'lyric'
  /** Empty unless the line belongs to one of several verses that are written in turns. */
  digit: string
  /** Columns that were cut off in front beyond the one that a chord line gives to its dot. */
  shift: number
  text: string
}

type Line = Lyric | { type: 'header' | 'chords'; text: string } | { type: 'break' | 'comment' }

function classify(line: string): Line {
  const trimmed = line.trim()
  if (trimmed.startsWith(';')) return { type: 'comment' }
  if (/^(-{2,}|\|{2,}|-!!)$/.test(trimmed)) return { type: 'break' }
  if (/^\[[^\]]+\]$/.test(trimmed)) return { type: 'header', text: trimmed.slice(1, -1).trim() }
  if (line.startsWith('.')) return { type: 'chords', text: line.slice(1) }
  const [lead = '', digit = ''] = /^(?:(\d)\s?| )/.exec(line) ?? []
  const text = line.slice(lead.length).replaceAll('_', STRETCH).replaceAll('|', '\n')
  // "1 Grace" loses two characters and gets shift 1; "1Grace" and " Grace" lose one, just as a
  // chord line loses its dot, and get 0.
  return { type: 'lyric', digit, shift: lead.length === 2 ? 1 : 0, text }
}

const unstretched = (text: string) => text.replaceAll(STRETCH, '')

/** Puts each chord into the lyric at its column, less `shift`. */
export function mergeChordLine(chords: string, lyric: string, shift = 0): string {
  // Chords "G   D" over "Hold me" give "[G]Hold[D] me", because D stands at column 4. A chord
  // beyond the end of the lyric is appended.
  let merged = ''
  let from = 0
  for (const { 0: chord, index } of chords.matchAll(/\S+/g)) {
    // With shift 1 a chord at index 0 would land on -1, which slice counts from the end.
    const column = Math.max(0, index - shift)
    merged += `${lyric.slice(from, column)}[${chord}]`
    from = column
  }
  return merged + lyric.slice(from)
}

const hasWords = (line: Line | undefined): line is Lyric => line?.type === 'lyric' && !!line.text.trim()

function chordSheet(lines: Line[]): string {
  const sheet: string[] = []
  let chords = ''
  // Verses written in turns share the chords above them, each for one line.
  const served = new Set<string>()
  for (const [index, line] of lines.entries()) {
    if (hasWords(line)) {
      // A digit that comes up again, or an unnumbered line after others, is a new line without
      // chords of its own: after "1" and "2" under one chord line, the next "1" gets none.
      if (served.has(line.digit) || (!line.digit && served.size > 0)) chords = ''
      served.add(line.digit)
      sheet.push(unstretched(mergeChordLine(chords, line.text, line.shift)))
      if (!line.digit) chords = ''
      continue
    }
    chords = line.type === 'chords' ? line.text : ''
    served.clear()
    if (line.type === 'header') sheet.push('', line.text)
    else if (line.type === 'chords') {
      // Chords with no words right below them stand as a line of their own.
      if (!hasWords(lines[index + 1])) sheet.push(chords)
    } else if (line.type !== 'comment') sheet.push('')
  }
  return cleanText(sheet.join('\n'))
}

function sectionsOf(lines: Line[]): SectionBuilder {
  const builder = new SectionBuilder()
  const numbered = new Map<string, string[]>()
  let unnumbered: string[] = []
  let header = 'V'

  // Writes the verses gathered under the current header, so it must run before the header changes
  // and once more at the end. Under "V" the digits 1 and 2 become "V1" and "V2", in order of first
  // appearance; a longer header such as "Chorus" gives its verses no key.
  function flush(): void {
    if (numbered.size === 0) return
    for (const [digit, texts] of numbered) {
      builder.start(header + digit, { key: /^[a-z]$/i.test(header) ? header + digit : undefined })
      builder.lines(texts.join('\n'))
    }
    // Last, so that these do not take the key of the first verse.
    builder.start()
    builder.lines(unnumbered.join('\n'))
    numbered.clear()
    unnumbered = []
  }

  for (const line of lines) {
    if (line.type === 'header') {
      flush()
      header = line.text
      builder.start(header, { key: /^[a-z]\d*[a-z]?$/i.test(header) ? header : undefined })
    } else if (line.type === 'lyric') {
      // Sections hold no chords, so the column marks can go at once.
      const text = unstretched(line.text)
      if (numbered.has(line.digit)) numbered.get(line.digit)?.push(text)
      else if (line.digit) numbered.set(line.digit, [text])
      else if (numbered.size > 0) unnumbered.push(text)
      else builder.lines(text)
    }
  }
  flush()
  return builder
}

export function parseOpenSong(text: string, name: string): ParsedSong[] {
  const song = parseXml(text)
  if (song.name !== 'song') return []
  const field = (element: string) => nodeText(childElement(song, element))
  const lines = splitLines(field('lyrics')).map(classify)
  // The same layout without the chord lines. If both sheets come out equal, chordPro stays
  // undefined.
  const lyrics = chordSheet(lines.filter(({ type }) => type !== 'chords'))
  const sheet = chordSheet(lines)
  return songIfTitled({
    title: cleanLine(field('title')),
    author: cleanLine(field('author')),
    copyright: cleanLine(field('copyright')),
    ccliNumber: digitsOnly(field('ccli')),
    defaultKey: cleanLine(field('key')),
    themes: themeList(field('themes')),
    lyrics,
    chordPro: sheet === lyrics ? undefined : sheet,
    ...sectionsOf(lines).result(field('presentation').split(/[\s,]+/)),
    sourceFormat: 'opensong',
    sourceFile: name,
  })
}

/*
 * Turns ChordPro text into a parsed song and into a section structure. parseChordPro collects the
 * fields and a plain reading text, with headings on lines of their own; chordProStructure goes
 * through the same lines separately, keeping a little state and feeding a SectionBuilder.
 * lyricsToStructure chooses between that reading and plain blocks when lyrics, a chord sheet or
 * both are at hand.
 */
import type { SongStructure } from '#core/songs/structure.ts'
import {
  cleanText,
  digitsOnly,
  splitLines,
  themeList,
  titleFromFileName,
  withoutEndBlanks,
} from '../clean.ts'
import { type ParsedSong, songIfTitled } from '../parsed-song.ts'
import { blockStructure, SectionBuilder } from '../section-builder.ts'
import { recognizeSectionLabel } from '../section-label.ts'
import { type ChordProField, parseDirective } from './chordpro-directive.ts'

const MAX_CHORD_CHARS = 12
const CHORD_NAME =
  /^([A-H][#b]?|Do|R[eé]|Mi|Fa|Sol|La|Si|Ut)[#b]?(maj|min|m|M|dim|aug|sus|add)?\d*(sus\d?|add\d+|dim|aug|\+|-)*(\/([A-H][#b]?|Do|Re|Mi|Fa|Sol|La|Si))?$/

/** Removes whatever stands in square brackets, chord or not. */
export function stripInlineChords(line: string): string {
  let kept = ''
  let from = 0
  for (let open = line.indexOf('['); open >= 0; open = line.indexOf('[', from)) {
    const close = line.indexOf(']', open)
    // An opening bracket that is not closed stays in the text with all that follows it.
    if (close < 0) break
    kept += line.slice(from, open)
    from = close + 1
  }
  return withoutEndBlanks((kept + line.slice(from)).replace(/[ \t]{2,}/g, ' '))
}

export function isChordLine(line: string): boolean {
  const words = line.trim().split(/\s+/)
  // One ordinary word makes the whole line lyrics. A blank line is no chord line either, since it
  // yields a single empty word.
  return words.every((word) => word.length <= MAX_CHORD_CHARS && CHORD_NAME.test(word))
}

const withoutComments = (text: string) => splitLines(text).filter((line) => !line.trimStart().startsWith('#'))

export function chordProStructure(text: string): SongStructure {
  const builder = new SectionBuilder()
  // Within an environment a blank line does not end the section, and headings are not looked for.
  let inEnvironment = false
  // Covers tabs and notation, whose lines are left out. Directives are still read meanwhile, or
  // the end would go unnoticed.
  let unsung = false
  // A heading without a directive counts only at the start of a block, so "Bridge" in the middle
  // of a verse remains a sung line.
  let atBlockStart = true

  for (const rawLine of withoutComments(text)) {
    const directive = parseDirective(rawLine)
    if (!directive) {
      if (unsung) continue
      const line = stripInlineChords(rawLine).trim()
      if (!line && inEnvironment) continue
      if (!line) builder.end()
      else if (!inEnvironment && atBlockStart && recognizeSectionLabel(line)) builder.start(line)
      else if (!isChordLine(line)) builder.line(line)
      atBlockStart = !line
      continue
    }
    switch (directive.role) {
      case 'start':
        builder.start(directive.value ?? directive.word)
        inEnvironment = true
        break
      case 'end':
        builder.end()
        inEnvironment = false
        atBlockStart = true
        break
      case 'tab':
      case 'notation':
        builder.end()
        unsung = true
        break
      case 'end-unsung':
        unsung = false
        atBlockStart = true
        break
      case 'repeat':
        builder.repeat(({ kind }) => kind === 'chorus')
        atBlockStart = true
        break
      case 'comment':
        if (inEnvironment || !recognizeSectionLabel(directive.value ?? '')) break
        builder.start(directive.value)
        // The next line belongs to this section and must not be taken for another heading.
        atBlockStart = false
        break
      case 'field':
      case 'other':
    }
  }
  return builder.result()
}

export function parseChordPro(text: string, name: string): ParsedSong[] {
  // The first directive that has a value wins for its field.
  const fields: Partial<Record<ChordProField, string | undefined>> = {}
  const lyrics: string[] = []
  // Tabs do not set this: their lines stay in the lyrics here, although chordProStructure leaves
  // them out.
  let inNotation = false

  for (const line of withoutComments(text)) {
    const directive = parseDirective(line)
    if (!directive) {
      if (!inNotation) lyrics.push(stripInlineChords(line))
    } else if (directive.role === 'field') fields[directive.field] ??= directive.value
    else if ('word' in directive) lyrics.push('', directive.value ?? directive.word)
    else if (directive.role !== 'comment' && directive.role !== 'other') {
      inNotation = directive.role === 'notation'
      lyrics.push('')
    }
  }
  return songIfTitled({
    title: fields.title ?? titleFromFileName(name),
    author: fields.artist ?? fields.composer ?? fields.lyricist,
    copyright: fields.copyright,
    ccliNumber: digitsOnly(fields.ccli),
    defaultKey: fields.key,
    themes: themeList(fields.topic),
    lyrics: cleanText(lyrics.join('\n')),
    chordPro: cleanText(text),
    ...chordProStructure(text),
    sourceFormat: 'chordpro',
    sourceFile: name,
  })
}

/**
 * The character after the name has to end it, which keeps out longer names such as "{chorusfont:
 * Arial}".
 */
const SECTION_DIRECTIVE = /^\{\s*(so[cvb]|start_of_(chorus|verse|bridge)|chorus)[\s:}]/i

/** For a song that arrives with its texts but without sections. */
export function lyricsToStructure(lyrics?: string | null, chordPro?: string | null): SongStructure {
  const sheet = chordPro ?? ''
  // Sections marked in the sheet win over the lyrics. Without such marks the lyrics are split into
  // blocks, and the sheet still serves when they are blank or absent.
  const sheetHasSections = splitLines(sheet).some((line) => SECTION_DIRECTIVE.test(line.trimStart()))
  return !sheetHasSections && lyrics?.trim() ? blockStructure(lyrics) : chordProStructure(sheet)
}

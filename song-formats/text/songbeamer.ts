/*
 * Reads a song whose `#name=value` header is followed by slides parted by lines of hyphens. The
 * header has to be read first, because its verse order helps to decide which opening lines of
 * slides are labels and whether a slide without one joins the verse before it. The same slides
 * then supply both the plain lyrics and the section structure.
 */
import type { SongStructure } from '#core/songs/structure.ts'
import { cleanText, digitsOnly, filled, splitLines, themeList, titleFromFileName } from '../clean.ts'
import { type ParsedSong, songIfTitled } from '../parsed-song.ts'
import { SectionBuilder } from '../section-builder.ts'
import { recognizeSectionLabel } from '../section-label.ts'
import { HeaderFields } from './header-fields.ts'

const NAMELESS_HEADINGS = ['unbekannt', 'unknown', 'sconosciuto']
const OWN_LABEL_MARK = '$$M='
const LANGUAGE_MARK = /^\s*##\d+\s*/

interface SlideBlock {
  /** Undefined for a slide that goes on from the one before it; empty for one headed as nameless. */
  label: string | undefined
  text: string
}

function readHeader(lines: string[]): { fields: HeaderFields; body: string[] } {
  const fields = new HeaderFields()
  for (const [index, line] of lines.entries()) {
    // The name may not begin with a second `#`, so a sung line such as `##1 a=b` ends the header
    // instead of becoming a field. It stops at the first equals sign: `#Title=A=B` gives the value
    // `A=B`.
    const [, name, value = ''] = /^#([^=#][^=]*)=(.*)$/s.exec(line) ?? []
    if (name) fields.add(name, value)
    else if (line.trim()) return { fields, body: lines.slice(index) }
  }
  return { fields, body: [] }
}

function slideBlocks(body: string[], orderedLabels: Set<string>): SlideBlock[] {
  const slides: string[][] = [[]]
  for (const line of body) {
    if (/^-{2,}$/.test(line.trim())) slides.push([])
    else slides.at(-1)?.push(line.replace(LANGUAGE_MARK, ''))
  }
  return filled(slides.map((lines) => lines.join('\n'))).map((whole) => {
    const [first = '', ...rest] = whole.split('\n')
    const heading = first.trim()
    const text = rest.join('\n').trim()
    if (NAMELESS_HEADINGS.includes(heading.toLowerCase())) return { label: '', text }
    if (heading.startsWith(OWN_LABEL_MARK)) return { label: heading.slice(OWN_LABEL_MARK.length), text }
    // A heading that the general rules do not recognize still counts if the verse order names it,
    // in whatever case. Otherwise the first line is sung text and has to stay in the slide.
    const isLabel = recognizeSectionLabel(heading) || orderedLabels.has(heading.toLowerCase())
    return isLabel ? { label: heading, text } : { label: undefined, text: whole }
  })
}

/**
 * A verse order names only the first slide of a verse. Its other slides are sung with it and carry its
 * label: numbered on their own, they would be what the key of the next verse puts on air.
 */
function structureOf(blocks: SlideBlock[], verseOrder: string[]): SongStructure {
  const builder = new SectionBuilder()
  const sequels = new Map<string, string[]>()
  let verse: { label: string; key?: string; sequels: string[] } | undefined
  for (const { label, text } of blocks) {
    // Only an undefined label leaves the current verse open. An empty one closes it, and without a
    // verse order no verse is ever opened.
    if (label !== undefined) verse = label && verseOrder.length > 0 ? { label, sequels: [] } : undefined
    builder.start(label ?? verse?.label, { key: verse?.key })
    builder.lines(text)
    const key = builder.end()
    if (!key || !verse) continue
    // The map holds this same array, so keys pushed here reach it after it was registered. For
    // slides `Verse 1`, unlabelled, `Chorus`, the second slide's key lands in the list stored
    // under the first one's key.
    if (verse.key) verse.sequels.push(key)
    else if (!sequels.has(key)) sequels.set(key, verse.sequels)
    verse.key ??= key
  }
  return builder.result(verseOrder, sequels)
}

export function parseSongBeamer(text: string, name: string): ParsedSong[] {
  const { fields, body } = readHeader(splitLines(text))
  const verseOrder = filled((fields.get('verseorder') ?? '').split(','))
  const blocks = slideBlocks(body, new Set(verseOrder.map((entry) => entry.toLowerCase())))
  return songIfTitled({
    title: fields.firstFilled('title') ?? titleFromFileName(name),
    author: fields.firstFilled('author', 'melody', 'writer'),
    copyright: fields.firstFilled('(c)', 'copyright', 'rights'),
    ccliNumber: digitsOnly(fields.get('ccli')),
    defaultKey: fields.firstFilled('key', 'tonart'),
    themes: themeList(fields.firstPresent('categories', 'kategorie', 'themes')),
    lyrics: cleanText(blocks.map((block) => `${block.label ?? ''}\n${block.text}`).join('\n\n')),
    ...structureOf(blocks, verseOrder),
    sourceFormat: 'songbeamer',
    sourceFile: name,
  })
}

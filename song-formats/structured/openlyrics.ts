/*
 * Turns an OpenLyrics XML document into a parsed song. Each verse element becomes a block with its
 * text, its name as the key and a readable label; labelledBlocks then gets the blocks together
 * with the verse order, if there is one. The other details come from the properties element. A
 * root other than "song" gives an empty list.
 */
import { GENERATED_SECTION_WORDS } from '#core/songs/section-labels.ts'
import { childElement, childElements, nodeText, parseXml, XmlElement, XmlText } from '#core/xml.ts'
import { cleanLine, cleanText, digitsOnly, MAX_THEMES } from '../clean.ts'
import { type ParsedSong, songIfTitled } from '../parsed-song.ts'
import { type Block, labelledBlocks } from '../section-builder.ts'
import { kindOfKeyLetter } from '../section-label.ts'

/**
 * "v1a" becomes the word for a verse followed by "1", so the parts of a verse share a label while
 * blockOf keeps the full name as the key. A name that starts with none of these letters stays as
 * it is, and a blank one gives undefined.
 */
export function openLyricsLabel(name: string | undefined): string | undefined {
  const [, letter = '', digits] = /^([vcbpieo])(\d*)/i.exec(name?.trim() ?? '') ?? []
  const kind = kindOfKeyLetter(letter)
  return kind ? `${GENERATED_SECTION_WORDS[kind]} ${digits}`.trim() : name?.trim() || undefined
}

/** Chords and formatting leave only the words inside them; remarks for the band leave nothing. */
function sungText(node: XmlElement['children'][number]): string {
  if (node instanceof XmlText) return node.text
  if (!(node instanceof XmlElement) || node.name === 'comment') return ''
  // A "tag" element goes by the name in its attribute, so one named "br" breaks the line like a
  // real br element.
  const name = (node.name === 'tag' ? node.attributes.name : node.name)?.toLowerCase()
  const inside = node.children.map(sungText).join('')
  return name === 'br' || name === 'line' ? `${inside}\n` : inside
}

function blockOf(verse: XmlElement): Block {
  const key = cleanLine(verse.attributes.name)
  // A verse may hold several "lines" elements; the break between them keeps their words apart.
  const text = cleanText(childElements(verse, 'lines').map(sungText).join('\n'))
  return { label: openLyricsLabel(key), text, key, lang: cleanLine(verse.attributes.lang) }
}

export function parseOpenLyrics(text: string, name: string): ParsedSong[] {
  // Files written by hand leave their breaks open, as HTML does.
  const song = parseXml(text.replace(/<br\s*>(?!\s*<\/br\s*>)/gi, '<br/>'))
  if (song.name !== 'song') return []
  const properties = childElement(song, 'properties')
  const property = (element: string) => cleanLine(nodeText(childElement(properties, element)))
  const listed = (element: string) =>
    childElements(childElement(properties, `${element}s`), element).flatMap(
      (entry) => cleanLine(nodeText(entry)) ?? [],
    )
  const blocks = childElements(childElement(song, 'lyrics'), 'verse')
    .map(blockOf)
    .filter((block) => block.text)
  return songIfTitled({
    title: listed('title')[0],
    author: cleanLine(listed('author').join(', ')),
    copyright: property('copyright'),
    ccliNumber: digitsOnly(property('ccliNo')),
    defaultKey: property('key'),
    themes: listed('theme').slice(0, MAX_THEMES),
    ...labelledBlocks(blocks, property('verseOrder')?.split(/\s+/)),
    sourceFormat: 'openlyrics',
    sourceFile: name,
  })
}

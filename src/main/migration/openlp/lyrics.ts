import { compact } from '#core/parse.ts'
import { filled } from '#song-formats/clean.ts'
import { attributeOf, unescapeXml } from '#song-formats/lenient-xml.ts'

export interface OpenLpVerse {
  /** One lower-case letter. */
  type: string
  label: string
  lang?: string
  /** With their chords, without formatting. */
  lines: string[]
}

const VERSE = /<verse\b([^>]*)(?<!\/)>(.*?)<\/verse>/gs
const LINE_BREAK = /[\r\n]|\[br\]|\{br\}/i
/** Formatting tags, and the marks where a slide may or must be split. */
const MARKS = /\{\/?[\w-]{1,12}\}|\[---\]|\[--\}\{--\]/g

export const tidyLines = (lines: string[]): string[] =>
  filled(lines.map((line) => line.replace(/[ \t]{2,}/g, ' ')))

function textOf(content: string): string {
  const sections = Array.from(content.matchAll(/<!\[CDATA\[(.*?)\]\]>/gs), ([, text]) => text)
  return sections.length > 0 ? sections.join('') : unescapeXml(content.replace(/<[^<>]*>/g, ''))
}

/** Scans and does not parse: a fault in one verse must not cost the song. */
export function parseOpenLpLyrics(xml: string): OpenLpVerse[] {
  return Array.from(xml.matchAll(VERSE), ([, attributes = '', content = '']) => {
    const lines = textOf(content).split(LINE_BREAK)
    return compact({
      type: attributeOf(attributes, 'type')?.toLowerCase().charAt(0) || 'v',
      label: attributeOf(attributes, 'label')?.trim() ?? '',
      lang: attributeOf(attributes, 'lang') || undefined,
      lines: tidyLines(lines.map((line) => line.replace(MARKS, ''))),
    })
  })
}

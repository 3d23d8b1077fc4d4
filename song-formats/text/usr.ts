/*
 * Reads one song from `[part]` headings and `name=value` lines. The `fields` value lists the
 * section names and `words` holds their texts, both packed into single lines with `/t` and `/n`
 * written out as separators. Names and texts are paired by position, so how the words are split
 * decides which name each block gets.
 */
import { digitsOnly, filled, splitLines, themeList, titleFromFileName } from '../clean.ts'
import { type ParsedSong, songIfTitled } from '../parsed-song.ts'
import { labelledBlocks } from '../section-builder.ts'
import { HeaderFields } from './header-fields.ts'

const items = (value = '') => filled(value.split(/\/t|\t/))

function readFields(text: string): HeaderFields {
  const fields = new HeaderFields()
  let inSong = false
  for (const line of filled(splitLines(text))) {
    const part = /^\[([^\]]+)\]$/.exec(line)?.[1]
    const [, name, value = ''] = /^([a-z_()]+)=(.*)$/is.exec(line) ?? []
    if (part) inSong = part.trim().toLowerCase() !== 'file'
    else if (name && inSong) fields.add(name, value)
    else if (name?.toLowerCase() === 'songid') fields.set('songid', value)
  }
  return fields
}

/**
 * With two names, `A/n/nB/tC` stays two blocks, the first with an empty line inside. With three
 * names the count does not fit, so the empty line splits too and gives A, B and C.
 */
function blocksOf(words: string, namedBlocks: number): string[] {
  const withBreaks = (blocks: string[]) => filled(blocks.map((block) => block.replaceAll('/n', '\n')))
  const parted = withBreaks(words.split('/t'))
  // Where every name has its block already, an empty line inside one must not shift the names.
  if (parted.length > 1 && parted.length === namedBlocks) return parted
  return withBreaks(words.split(/\/t|\/n\s*\/n/))
}

export function parseUsr(text: string, name: string): ParsedSong[] {
  const fields = readFields(text)
  const labels = items(fields.get('fields'))
  const blocks = blocksOf(fields.get('words') ?? '', labels.length)
  return songIfTitled({
    title: fields.firstFilled('title') ?? titleFromFileName(name),
    author: fields.firstFilled('author', 'writer'),
    copyright: fields.firstFilled('copyright', '(c)'),
    ccliNumber: digitsOnly(fields.firstPresent('ccli', 'songnumber', 'songid')),
    defaultKey: items(fields.get('keys'))[0] ?? fields.firstFilled('key'),
    themes: themeList(items(fields.get('themes')).join()),
    ...labelledBlocks(blocks.map((block, index) => ({ label: labels[index], text: block }))),
    sourceFormat: 'ccli-usr',
    sourceFile: name,
  })
}

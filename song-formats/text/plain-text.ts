/*
 * Reads bare text as one song: a first line of up to 80 characters with a blank line or nothing
 * after it becomes the title, otherwise the file name supplies it and that line stays in the
 * lyrics.
 */
import { cleanText, splitLines, titleFromFileName } from '../clean.ts'
import { type ParsedSong, songIfTitled } from '../parsed-song.ts'
import { blockStructure } from '../section-builder.ts'

const MAX_TITLE_CHARS = 80

export function parsePlainText(text: string, name: string): ParsedSong[] {
  const lines = splitLines(text.trimStart())
  const first = lines[0]?.trim()
  if (!first) return []
  const hasTitleLine = first.length <= MAX_TITLE_CHARS && !lines[1]?.trim()
  const lyrics = cleanText(lines.slice(hasTitleLine ? 1 : 0).join('\n'))
  return songIfTitled({
    title: hasTitleLine ? first : titleFromFileName(name),
    lyrics,
    ...blockStructure(lyrics),
    sourceFormat: 'plaintext',
    sourceFile: name,
  })
}

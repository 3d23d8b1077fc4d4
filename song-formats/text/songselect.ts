import { cleanLine, cleanText, digitsOnly, filled, splitLines } from '../clean.ts'
import { type ParsedSong, songIfTitled } from '../parsed-song.ts'
import { blockStructure } from '../section-builder.ts'

const MAX_COPYRIGHT_CHARS = 300

/** No two runs of white space follow each other in it, so it cannot take long over a line of blanks. */
export const CCLI_SONG_NUMBER = /CCLI\s+Song\s*(?:#\s*)?(\d[\d \t]*)$/im

/** The lines before the first that matches, and those after it. */
function cutAt(lines: string[], pattern: RegExp): [string[], string[]] {
  const index = lines.findIndex((line) => pattern.test(line))
  return index < 0 ? [lines, []] : [lines.slice(0, index), lines.slice(index + 1)]
}

export function parseSongSelectText(text: string, name: string): ParsedSong[] {
  const [[title, ...body], tail] = cutAt(splitLines(text.trimStart()), /^\s*CCLI\s+Song\s*#/i)
  const [credits] = cutAt(filled(tail), /^CCLI\s+Licen[sc]e\s*#/i)
  const notice = credits.findIndex((line) => /^(©|\(c\)|copyright\b)/i.test(line))

  // Newer exports begin their footer with the authors, right above the song number.
  const authorsAbove = notice <= 0 && tail.length > 0 && body.at(-2)?.trim() === '' && cleanLine(body.at(-1))
  const lyrics = cleanText((authorsAbove ? body.slice(0, -1) : body).join('\n'))
  return songIfTitled({
    title: cleanLine(title),
    author: authorsAbove || cleanLine(credits.slice(0, notice < 0 ? 1 : notice).join(', ')),
    copyright:
      notice < 0 ? undefined : cleanLine(credits.slice(notice).join(' ').slice(0, MAX_COPYRIGHT_CHARS)),
    ccliNumber: digitsOnly(CCLI_SONG_NUMBER.exec(text)?.[1]),
    lyrics,
    ...blockStructure(lyrics),
    sourceFormat: 'songselect-text',
    sourceFile: name,
  })
}

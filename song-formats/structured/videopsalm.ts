/*
 * Reads VideoPsalm data, a loose form of JSON, into parsed songs. The text is first made strict
 * for JSON.parse; the result may be a list of songs, an object with a Songs list or a single song,
 * and all three are brought to one list. Unparsable text and a verse text that is not a string
 * throw, while a song without a title is passed over.
 */
import { asList, asRecord, isList, type UnknownRecord } from '#core/parse.ts'
import { cleanLine, cleanText, digitsOnly, themeList } from '../clean.ts'
import { type ParsedSong, songIfTitled } from '../parsed-song.ts'
import { blockStructure, labelledBlocks } from '../section-builder.ts'

/** A string, or a word with the colon that makes it a key. */
const STRING_OR_WORD = /"[^"\\]*(?:\\.[^"\\]*)*"?|(\w+)(\s*:)?/gs

/** The program itself writes keys without quotes, and line breaks and tabs as they are. */
function toStrictJson(text: string): string {
  // Strings match as a whole, so words inside them are not quoted: {Text:"a: b"} becomes
  // {"Text":"a: b"}. Words without a colon, such as true or 12, stay as they are.
  return text.replace(STRING_OR_WORD, (token, word?: string, colon?: string) => {
    if (word) return colon ? `"${word}":` : token
    // JSON.parse rejects raw control characters inside a string, so they are escaped here.
    return token.replace(/[^ -\uFFFF]/g, (control) => JSON.stringify(control).slice(1, -1))
  })
}

function textMember(value: unknown): string {
  if (typeof value === 'string') return value
  if (value === undefined || value === null) return ''
  throw new TypeError('A text was expected')
}

function members(value: unknown): UnknownRecord {
  if (value === null) throw new TypeError('A song or a verse was expected')
  return asRecord(value)
}

function videoPsalmSong(song: UnknownRecord, name: string): ParsedSong[] {
  // With a Verses list but no Title, Text holds the title and must not turn up again as lyrics.
  const textIsTitle = isList(song.Verses) && !cleanLine(song.Title)
  const title = cleanLine(textIsTitle ? song.Text : song.Title)
  if (!title) return []

  const verses = asList(song.Verses)
    .map(members)
    .map((verse) => ({ label: cleanLine(verse.Tag), text: cleanText(textMember(verse.Text)) }))
  const lyrics = verses.length > 0 || textIsTitle ? '' : cleanText(textMember(song.Text))
  return songIfTitled({
    title,
    author: cleanLine(song.Author) ?? cleanLine(song.Composer),
    copyright: cleanLine(song.Copyright),
    ccliNumber: digitsOnly(song.CCLI),
    themes: themeList(textMember(song.Themes ?? song.Theme)),
    ...(verses.length > 0 ? labelledBlocks(verses) : { lyrics, ...blockStructure(lyrics) }),
    sourceFormat: 'videopsalm',
    sourceFile: name,
  })
}

export function parseVideoPsalm(text: string, name: string): ParsedSong[] {
  const value: unknown = JSON.parse(toStrictJson(text))
  const songs = [value, asRecord(value).Songs].find(isList) ?? [value]
  return songs.flatMap((song) => videoPsalmSong(members(song), name))
}

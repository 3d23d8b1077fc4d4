import { parseXml, type XmlElement } from '../../xml.ts'
import { parseDelimitedBible } from './delimited.ts'
import { parseJsonBible } from './json.ts'
import { parseOpenSongBible } from './opensong.ts'
import { parseOsisBible } from './osis.ts'
import type { ReadBible } from './read-bible.ts'
import { parsePlainVerseLines } from './rows.ts'
import { parseUsfmBible } from './usfm.ts'
import { parseUsfxBible } from './usfx.ts'
import { parseZefaniaBible } from './zefania.ts'

const verseTexts = (bible: ReadBible | null): string[] =>
  bible?.books.flatMap((book) => book.chapters.flat()).filter(Boolean) ?? []

/** Null without verses, and for a table of unknown columns, whose "verses" turn out to be numbers. */
function plausible(bible: ReadBible | null): ReadBible | null {
  const texts = verseTexts(bible)
  const numbers = texts.filter((text) => /^[\d\s.,-]+$/.test(text))
  return numbers.length * 2 < texts.length ? bible : null
}

/** Undefined for a text that is not in the form. */
function attempt<Result>(read: () => Result): Result | undefined {
  try {
    return read()
  } catch {
    return undefined
  }
}

// By the root's name first, because a reader that finds nothing has still walked the whole tree.
const XML_READERS: { root: RegExp; read: (root: XmlElement) => ReadBible | null }[] = [
  { root: /osis/i, read: parseOsisBible },
  { root: /xmlbible/i, read: parseZefaniaBible },
  { root: /usfx/i, read: parseUsfxBible },
  { root: /^bible$/i, read: parseOpenSongBible },
]

function readXml(content: string): ReadBible | null {
  const root = parseXml(content)
  const likely = XML_READERS.filter((reader) => reader.root.test(root.name))
  for (const { read } of new Set([...likely, ...XML_READERS])) {
    const bible = plausible(read(root))
    if (bible) return bible
  }
  return null
}

function readLines(content: string, isTable: boolean): ReadBible | null {
  const table = plausible(parseDelimitedBible(content))
  if (table && isTable) return table
  // A few lines of any plain Bible happen to be valid rows: "Ezra 2:67 their camels, 435; their donkeys, 6,720."
  const plain = plausible(parsePlainVerseLines(content))
  return verseTexts(plain).length > verseTexts(table).length ? plain : table
}

/** Chooses the reader by the extension and by signs in the content. Null for what is no Bible. */
export function readBibleFormat(fileContent: string, fileName: string): ReadBible | null {
  const content = fileContent.trimStart()
  const extension = fileName.slice(fileName.lastIndexOf('.') + 1).toLowerCase()
  const named = (...extensions: string[]) => extensions.includes(extension)

  const json = /^[{[]/.test(content) ? attempt((): unknown => JSON.parse(content)) : undefined
  if (json !== undefined) return plausible(parseJsonBible(json))

  const usfm = content.includes('\\v') ? plausible(parseUsfmBible(content)) : null
  // A preface or a glossary comes with the books. It has no verses, though its lines quote some.
  if (usfm || /^\\id\s/m.test(content)) return usfm

  if (named('xml', 'usfx') || content.startsWith('<')) return attempt(() => readXml(content)) ?? null
  return readLines(content, named('csv', 'tsv'))
}

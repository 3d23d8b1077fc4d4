/*
 * Builds song files in memory for the tests. Small builders answer a piece of markup that larger
 * ones wrap, up to a ZIP archive whose entries may be archives themselves. The text builders
 * insert their arguments without escaping, so a caller can pass elements of its own and must keep
 * them fit for the format.
 */
import { Uint8ArrayReader, Uint8ArrayWriter, ZipWriter } from '@zip.js/zip.js/lib/zip-core-native.js'

export type Content = string | Uint8Array

/**
 * Text becomes UTF-8 without a mark; bytes pass through untouched, so an archive can be an entry
 * of another.
 */
export const bytesOf = (content: Content): Uint8Array =>
  typeof content === 'string' ? new TextEncoder().encode(content) : content

export async function zipOf(entries: Record<string, Content>, password?: string): Promise<Uint8Array> {
  // Without a password, or with an empty one, the spread adds nothing and the entries stay
  // unencrypted.
  const writer = new ZipWriter(new Uint8ArrayWriter(), {
    useWebWorkers: false,
    ...(password && { password }),
  })
  for (const [path, content] of Object.entries(entries)) {
    // Awaited one by one, so the entries keep the order of the object, on which the tests of
    // limits depend.
    await writer.add(path, new Uint8ArrayReader(bytesOf(content)))
  }
  return writer.close()
}

/**
 * The title is also sung in the first line, so songs with different titles differ in their words
 * too.
 */
export const chordProSong = (title: string): string =>
  `{title: ${title}}\n{sov}\n[G]First of [C]${title}\nand its second line\n{eov}\n{soc}\n[D]Sing it\n{eoc}\n{sov}\nLast of all\n{eov}\n{chorus}\n`

/** `count` files, "Song 0" and so on from `first`. */
export const numberedSongs = (count: number, first = 0): Record<string, string> =>
  Object.fromEntries(
    Array.from({ length: count }, (_, index) => [
      `${first + index}.cho`,
      chordProSong(`Song ${first + index}`),
    ]),
  )

export const openSong = (title: string, lyrics: string, more = ''): string =>
  `<?xml version="1.0"?>\n<song><title>${title}</title>${more}<lyrics>${lyrics}</lyrics></song>`

export const openLyrics = (title: string, verses: string, properties = ''): string =>
  `<song><properties><titles><title>${title}</title></titles>${properties}</properties><lyrics>${verses}</lyrics></song>`

/**
 * The body is RTF source: backslashes and braces in it act as control characters. btoa throws on a
 * character above U+00FF, which must be written as an RTF escape.
 */
export const rtfPayload = (body: string): string => btoa(`{\\rtf1\\ansi{\\fonttbl\\f0 Arial;}\\f0 ${body}}`)

/**
 * The id is the name without its spaces: an arrangement refers to "Verse 1" as "id-Verse1".
 */
export const slideGroup = (name: string, ...bodies: string[]): string =>
  `<RVSlideGrouping name="${name}" uuid="id-${name.replaceAll(' ', '')}">${bodies.map((body) => `<RVTextElement RTFData="${rtfPayload(body)}"/>`).join('')}</RVSlideGrouping>`

/**
 * The comment in front holds something like a tag, which a scan for tags must pass over.
 */
export const proPresenter = (attributes: string, content: string): string =>
  `<?xml version="1.0"?><!-- <old> --><RVPresentationDocument ${attributes}>${content}</RVPresentationDocument>`

/** One file of each format. Each song is titled like its file and sings "One", "Praise", "Two". */
export const ONE_OF_EACH_FORMAT: Record<string, string> = {
  'chordpro.cho': '{sov}\n[G]One\n{eov}\n{soc}\nPraise\n{eoc}\n{sov}\nTwo\n{eov}',
  'ccli-usr.usr':
    '[File]\n[S A1]\nTitle=ccli-usr\nFields=Verse 1/tChorus/tVerse 2\nWords=One/n/tPraise/n/tTwo/n/t',
  'plaintext.txt': 'plaintext\n\nOne\n\nChorus\nPraise\n\nTwo',
  'songbeamer.sng':
    '#Title=songbeamer\n#VerseOrder=Verse 1,Chorus,Verse 2\n---\nVerse 1\nOne\n---\nVerse 2\nTwo\n---\nChorus\nPraise',
  'songselect-text.txt':
    'songselect-text\n\nVerse 1\nOne\n\nChorus\nPraise\n\nVerse 2\nTwo\n\nCCLI Song # 1\n',
  'tabular.csv': 'Title,Lyrics\ntabular,"One\n\nChorus\nPraise\n\nTwo"',
  'openlyrics.xml': openLyrics(
    'openlyrics',
    '<verse name="v1"><lines>One</lines></verse><verse name="v2"><lines>Two</lines></verse><verse name="c"><lines>Praise</lines></verse>',
    '<verseOrder>v1 c v2</verseOrder>',
  ),
  opensong: openSong('opensong', '[V]\n1One\n2Two\n[C]\n Praise', '<presentation>V1 C V2</presentation>'),
  'propresenter.pro5': proPresenter(
    '',
    slideGroup('Verse 1', 'One') + slideGroup('Chorus', 'Praise') + slideGroup('Verse 2', 'Two'),
  ),
  'videopsalm.json':
    '{"Title":"videopsalm","Verses":[{"Text":"One"},{"Tag":"Chorus","Text":"Praise"},{"Text":"Two"}]}',
}

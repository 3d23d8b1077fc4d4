import { expect, test } from 'vitest'
import { chordLinesByLyric, chordsForLines } from '#core/songs/chord-sheet.ts'
import { sungOrder } from '#core/songs/structure.ts'
import { chooseReader } from './choose-reader.ts'
import { fileExtension } from './clean.ts'
import {
  ONE_OF_EACH_FORMAT,
  openLyrics,
  openSong,
  proPresenter,
  rtfPayload,
  slideGroup,
} from './files.fixture.ts'
import type { ParsedSong } from './parsed-song.ts'
import { rtfToText } from './structured/rtf.ts'
import { parseCsv } from './tabular/csv.ts'
import { lyricsToStructure } from './text/chordpro.ts'

const read = (name: string, text: string) => chooseReader(fileExtension(name), text)?.(text, name) ?? []

const sung = (song: Pick<ParsedSong, 'sections' | 'verseOrder'>) =>
  sungOrder(song).map(
    ({ label, lines, secondaryLines }) =>
      `${label}: ${lines.join('/')}${secondaryLines ? ` = ${secondaryLines.join('/')}` : ''}`,
  )

test.each(Object.entries(ONE_OF_EACH_FORMAT))('%s is known by its name or its content', (name, text) => {
  const [format = ''] = name.split('.')
  const names = /\.(cho|csv)$/.test(name) ? [name] : [name, `${format}.txt`]
  for (const [song] of names.map((each) => read(each, text))) {
    expect(song).toMatchObject({ title: format, sourceFormat: format })
    expect(sung(song!)).toEqual(['Verse 1: One', 'Chorus: Praise', 'Verse 2: Two'])
  }
})

const ARRANGED = slideGroup('Verse 1', 'a', 'b') + slideGroup('Chorus', 'c') + slideGroup('Blank', '')
const arrangement = (ids: (id: string) => string) =>
  `<RVSongArrangement>${['id-Chorus', 'id-Blank', 'id-Verse1', 'id-Chorus'].map(ids).join('')}</RVSongArrangement>`
const IN_ARRANGED_ORDER = ['Chorus: c', 'Verse 1: a/b', 'Chorus: c']

const CASES: Record<string, [name: string, text: string, sung: string[], fields?: Partial<ParsedSong>]> = {
  'ChordPro: credits, environments and repeats': [
    'a.cho',
    '{chorus}\n{t: }\n{title: Grace}\n{composer: B}\n{artist: A}\n{ccli: # 22025}\n{key:G}\n{soc}\n[G]One\n\nG D Em/C\ntw[C]o\n{eoc}\n{c: Verse 2}\nthree\n\n{c: softly}\nfour\n{chorus}',
    ['Chorus: One/two', 'Verse 2: three', 'Verse 2: four', 'Chorus: One/two'],
    { title: 'Grace', author: 'A', ccliNumber: '22025', defaultKey: 'G' },
  ],
  'ChordPro: remarks, notation and directives without a colon are not sung': [
    'a.cho',
    '# remark\n{title Grace}\n{start_of_verse label="Verse 3"}\none\n  # remark\n{end_of_verse}\n{start_of_abc}\nX:1\n{end_of_abc}\n{sot}\ne|--\n{eot}\n{textsize 12}\n{sing it}',
    ['Verse 3: one', 'Verse 2: {sing it}'],
    { title: 'Grace' },
  ],
  'plain text: headings in brackets are no chords': [
    'a.txt',
    'Grace\n\n[Chorus]\na\n\n[Bridge]\nb\n\n[Chorus]\na\n\n[Ending]\nc',
    ['Chorus: a', 'Bridge: b', 'Chorus: a', 'Ending: c'],
    { title: 'Grace' },
  ],
  'plain text: no title line, and no XML': [
    'my_song.txt',
    '<all>\none',
    ['Verse 1: <all>/one'],
    { title: 'my song' },
  ],
  'plain text: the line breaks of a slide': [
    'a.txt',
    'Grace\n\none\vtwo\u2028three',
    ['Verse 1: one/two/three'],
    { title: 'Grace' },
  ],
  'USR: blocks parted by empty lines': [
    'a.bin',
    '[File]\nSongID=12\n[S A1]\nTitle=\nTitle=T\nKeys=G/tA\nFields=Chorus\nWords=a/nb/n /nc',
    ['Chorus: a/b', 'Verse 1: c'],
    { title: 'T', ccliNumber: '12', defaultKey: 'G' },
  ],
  'SongBeamer: the later slides of a verse follow it in the order': [
    'a.sng',
    '#Title=T\n#VerseOrder=Refrain,Vers 1,Solo,Refrain,STOP\n---\nVers 1\na\n--\nb\n---\nUnbekannt\nx\n--\ny\n---\nRefrain\nc\n--\nd\n---\n$$M=Solo\ne',
    ['Refrain: c', 'Refrain: d', 'Vers 1: a', 'Vers 1: b', 'Solo: e', 'Refrain: c', 'Refrain: d'],
  ],
  'SongBeamer: marks are not sung, and a hymn number is no CCLI number': [
    'a.sng',
    '#Title=T\n#Songbook=Hymns 2 / 123\n---\nChorus\n##1 a\n##2 b\n   ---\nc',
    ['Chorus: a/b', 'Verse 1: c'],
  ],
  'SongSelect: authors under the number': [
    'a.txt',
    'T\n\nVerse 1\na\n\nCCLI Song # 22025\nA\nB\n© 1779 P\nAll rights\nCCLI Licence # 9\nmore',
    ['Verse 1: a'],
    { author: 'A, B', copyright: '© 1779 P All rights', ccliNumber: '22025' },
  ],
  'SongSelect: authors above the number': [
    'a.txt',
    'T\n\nVerse 1\na\n\nA, B\nCCLI Song #7\n© P\nCCLI License #9',
    ['Verse 1: a'],
    { author: 'A, B', copyright: '© P', ccliNumber: '7' },
  ],
  'table: semicolons, quotes and foreign headers': [
    'a.csv',
    'Subtitle;Titolo;Tonalità;"Testo, tutto"\r\nx;;;skipped\r\ny;"Say ""yes""";Re;"a; b\r\n\r\nc"',
    ['Verse 1: a; b', 'Verse 2: c'],
    { title: 'Say "yes"', defaultKey: 'Re' },
  ],
  'table: the ids and empty cells of a database': [
    'a.csv',
    'SongID,Title,Author,CCLINr,Lyrics,Lyrics2\n4ee399dc-edda,T,NULL,CCLI # 77,,a',
    ['Verse 1: a'],
    { ccliNumber: '77' },
  ],
  'OpenLyrics: breaks, chords, remarks and a translation': [
    'a.xml',
    `\n${openLyrics(
      '007',
      '<verse name="v1" lang="en"><lines><comment>softly</comment>A<chord name="D"/>ma<chord root="G">zing</chord><br></br>b<tag name="br"/>c<br>d</lines><lines>e</lines></verse><verse name="v1" lang="it"><lines>f</lines></verse>',
      '<authors><author>A</author><author>B</author></authors>',
    )}`,
    ['Verse 1: Amazing/b/c/d/e = f'],
    { title: '007', author: 'A, B' },
  ],
  'OpenSong: a dot in the name, an intro of chords, marks and a number that is sung': [
    '23. Psalm',
    openSong('T', '[I]\n.G  C\n[V1]\n;remark\n A___ma_zing|grace||\n--\n\n 10,000 reasons'),
    ['Verse 1: Amazing/grace/10,000 reasons'],
  ],
  'ProPresenter 4: entities in the header, one section for each slide': [
    'a.pro4',
    proPresenter(
      'notes="a > b" CCLISongTitle="Praise &amp; Caf&#233;" CCLICopyrightInfo="1779" CCLIPublisher="P"',
      `<a RTFData="${rtfPayload('a')}"/><a RTFData="?"/><a RTFData="${rtfPayload('b')}"/>`,
    ),
    ['Verse 1: a', 'Verse 2: b'],
    { title: 'Praise & Café', copyright: '1779 P' },
  ],
  'ProPresenter 5: an arrangement': [
    'a.pro5',
    proPresenter('', ARRANGED + arrangement((id) => `<NSMutableString serialization-native-value="${id}"/>`)),
    IN_ARRANGED_ORDER,
  ],
  'ProPresenter 6: texts and ids in elements': [
    'a.pro6',
    proPresenter(
      '',
      ARRANGED.replace(
        /<RVTextElement RTFData="(.*?)"\/>/g,
        '<NSString rvXMLIvarName="RTFData">$1</NSString>',
      ) + arrangement((id) => `<NSString>${id}</NSString>`),
    ),
    IN_ARRANGED_ORDER,
  ],
  'VideoPsalm: as the program writes it': [
    'a.json',
    '{Songs:[3,{Capo:-1,CCLI:12,Verses:[{\nText:"Say: \\"a\\"\nb"}],\nText:"T"}],Text:"Book"}',
    ['Verse 1: Say: "a"/b'],
    { title: 'T', ccliNumber: '12' },
  ],
}

test.each(Object.entries(CASES))('%s', (_, [name, text, slides, fields]) => {
  const [song, ...others] = read(name, text)
  expect(others).toEqual([])
  expect(sung(song!)).toEqual(slides)
  // Credits that a case does not name must be absent.
  const { author, ccliNumber } = fields ?? {}
  expect({ author: undefined, ccliNumber: undefined, ...song }).toMatchObject({
    ...fields,
    author,
    ccliNumber,
  })
})

test('a long order of a long verse is not multiplied out', () => {
  const slides = Array.from({ length: 1000 }, (_, index) => `line ${index}`).join('\n--\n')
  const [song] = read('a.sng', `#Title=T\n#VerseOrder=${'V1,'.repeat(1000)}\n---\nV1\n${slides}`)
  expect(song?.verseOrder.length).toBe(3000)
})

test('the chords of OpenSong find their lines, also in verses that are written in turns', () => {
  const lyrics =
    '[V]\n.D      A\n1Si___g no|more\n2Other  words\n. G   C\n1 One two\n1 bare\n[C]\n.E   F\n Ah'
  const [song] = read('a', openSong('T', lyrics))
  const sheet = chordLinesByLyric(song?.chordPro ?? '')
  expect(song?.sections.map(({ lines }) => chordsForLines(lines, sheet))).toEqual([
    ['[D]Sig [A]no', null, '[G]One [C]two', null],
    ['[D]Other  [A]words'],
    ['[E]Ah[F]'],
  ])
  expect(read('a', openSong('T', '[V]\n1a_b\n2c'))[0]).not.toHaveProperty('chordPro')
})

test.each([
  [String.raw`a\par b\line c\tab d`, 'a\nb\nc d'],
  ['a\\\r\nb\nc', 'a\nbc'],
  [String.raw`\'e9\'92\u233?\u233\'e9\u-3913?`, 'é’éé\uF0B7'],
  [String.raw`{\uc0\u233 ?\u8232 a}\u233?`, 'é?\naé'],
  [String.raw`I\rquote m\~\{x\}\emdash`, 'I’m {x}—'],
  [String.raw`{\fonttbl{\f0 Arial;}}{\*\any b}{\infos a}`, 'a'],
])('RTF %s', (body, text) => {
  expect(rtfToText(`{\\rtf1 ${body}}`)).toBe(text)
})

test.each([
  [';;\n', {}, 'CSV_EMPTY'],
  ['a\n1\n2', { maxRows: 1 }, 'ROW_LIMIT_EXCEEDED'],
  ['éé', { maxBytes: 3 }, 'CSV_TOO_LARGE'],
])('the table %j is refused', (text, limits, code) => {
  expect(() => parseCsv(text, limits)).toThrow(code)
})

test.each([
  ['Chorus\nwords', '{soc}\n[G]sheet\n{eoc}', ['Chorus: sheet']],
  ['Chorus\nwords', '[G]sheet', ['Chorus: words']],
  [' ', '[G]sheet', ['Verse 1: sheet']],
  [null, null, []],
])('the structure of the lyrics %j and the sheet %j', (lyrics, sheet, slides) => {
  expect(sung(lyricsToStructure(lyrics, sheet))).toEqual(slides)
})

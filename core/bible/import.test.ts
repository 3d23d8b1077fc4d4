import { expect, test } from 'vitest'
import type { BibleData } from './bible.ts'
import { assignOsisIds } from './book-names.ts'
import { CANON } from './canon.ts'
import { USFM_BOOKS } from './formats/usfm-books.ts'
import { bibleFromFiles } from './import.ts'

const read = (content: string, name = 'bible.txt') => bibleFromFiles([{ name, content }])

/** Every verse with text, under the id that the library will give its book. */
function verses(bible: BibleData | null): Record<string, string> {
  const ids = assignOsisIds(bible?.books ?? [])
  const entries = (bible?.books ?? []).flatMap((book, index) =>
    book.chapters.flatMap((texts, chapter) =>
      texts.map((text, verse) => [`${ids[index]} ${chapter + 1}:${verse + 1}`, text] as const),
    ),
  )
  return Object.fromEntries(entries.filter(([, text]) => text))
}

const osis = (body: string) => `\n<?xml version="1.0"?><osis><osisText>${body}</osisText></osis>`
const zefania = (body: string) => `<XMLBIBLE>${body}</XMLBIBLE>`

test.each<[string, string, Record<string, string>]>([
  [
    'OSIS containers: chapters keep their numbers',
    osis(`<verse osisID="Gen.0.1">intro</verse><verse osisID="Gen.x.1">lost</verse>
      <verse osisID="Gen.4.2 Gen.4.3"><title>ALEPH.</title>a<note>n</note><rdg>r</rdg><lb/>b<l>c</l>d</verse>
      <verse osisID="Gen.1.999999999">far</verse>`),
    { 'Gen 4:2': 'a b c d' },
  ],
  [
    'OSIS milestones: verses without an end, and one that starts in a title',
    osis(`<title><verse sID="Ps.3.1"/>A psalm<verse eID="Ps.3.1"/></title>between
      <p><verse sID="Ps.3.2"/>a<note>n</note></p><title>Heading</title><p>b <rdg>c</rdg><verse sID="Ps.3.3"/>d</p>
      <div type="book"><p>intro</p><verse sID="Prov.1.1"/>last</div>`),
    { 'Ps 3:1': 'A psalm', 'Ps 3:2': 'a b c', 'Ps 3:3': 'd', 'Prov 1:1': 'last' },
  ],
  [
    "Zefania: Strong's words stay, numbers are counted on, a book is known by its number",
    zefania(`<BIBLEBOOK bnumber="43" bname="От Иоанна"><CHAPTER cnumber="3">
      <VERS vnumber="5">In the <gr str="1">beginning</gr><BR/>God<DIV><NOTE>n</NOTE></DIV></VERS><VERS>next</VERS>
      </CHAPTER><CHAPTER cnumber="3"><VERS vnumber="6"> </VERS></CHAPTER><CHAPTER><VERS>four</VERS></CHAPTER>
      </BIBLEBOOK>`),
    { 'John 3:5': 'In the beginning God', 'John 3:6': 'next', 'John 4:1': 'four' },
  ],
  [
    'Zefania that only counts its books',
    zefania(`<BIBLEBOOK bnumber="1" bname="Tobit"><CHAPTER><VERS>a</VERS></CHAPTER></BIBLEBOOK>
      <BIBLEBOOK bnumber="2" bname="Acts"><CHAPTER><VERS>b</VERS></CHAPTER></BIBLEBOOK>`),
    { 'X1 1:1': 'a', 'Acts 1:1': 'b' },
  ],
  [
    'USFM: notes, headings and markup go',
    String.raw`\id JHN
\toc1 Il vangelo
\c 2
\p \v 1 \w Dio|strong="G1"\w*\f + \ft a
\v 9 note\f* \wj disse\wj*\x - \xt Gv 1\x*
\s1 Heading
\r (Mt 1)
\q1 così \va 2\va*
\d Title \v 3-4 range\f + never closed
\v 5a first \f + n\f*
\v 5b \zaln-s |x-lemma="a"\*\w second|x="1"\w*\zaln-e\*~!`,
    { 'John 2:1': 'Dio disse così', 'John 2:3': 'range', 'John 2:5': 'first second !' },
  ],
  [
    'USFM: the code is believed before the name',
    '\\id 1SA\n\\h 1 Kings\n\\c 1\n\\v 1 Samuel\n\\id 1KI\n\\h 3 Kings\n\\c 1\n\\v 1 Kings',
    { '1Sam 1:1': 'Samuel', '1Kgs 1:1': 'Kings' },
  ],
  [
    'USFX',
    `<usfx><book id="FRT"><p>Preface</p></book><book id="psa"><h>Псалтирь</h><c id="3"/>
      <d>Title <v id="1"/>one<f>n</f><ve/></d>dropped<q><v id="3-4"/>a</q><s>Heading</s><p sfm="r">Mt 1</p><q>b</q><q>c</q>
      <c id="4"/>intro<v id="1"/>last</book></usfx>`,
    { 'Ps 3:1': 'one', 'Ps 3:3': 'a b c', 'Ps 4:1': 'last' },
  ],
  [
    'OpenSong',
    '<bible><OT><b n="Genesis"><c n="2"><v n="2">a\n b</v><v>x</v></c><c><v n="1">c</v></c></b></OT></bible>',
    { 'Gen 2:2': 'a b', 'Gen 3:1': 'c' },
  ],
  [
    'JSON rows',
    '{"verses":[null,{"book":43,"chapter":"3","verse":16,"text":" a "},{"b":"constructor","c":1,"v":1,"t":"b"},{"b":"x","c":1,"v":1,"t":{}}]}',
    { 'John 3:16': 'a', 'X2 1:1': 'b' },
  ],
  [
    'JSON books, one with a verse left out',
    '[{"name":"Ruth","chapters":[["a",null,"c"],{"verses":[{"verse":1,"text":"d"},{"verse":3,"text":"e"}]}]},null]',
    { 'Ruth 1:1': 'a', 'Ruth 1:3': 'c', 'Ruth 2:1': 'd', 'Ruth 2:3': 'e' },
  ],
  [
    'nested JSON',
    '{"Ruth":[["a","b"]],"Jude":{"1":{"2":"c"}}}',
    { 'Ruth 1:1': 'a', 'Ruth 1:2': 'b', 'Jude 1:2': 'c' },
  ],
  [
    'CSV with a header',
    'id,verse_text,book_name,chapter_number,verse_number\r\n7,"a, ""b""",I Samuel,1,2\r\n8,far,Ruth,1,999999999',
    { '1Sam 1:2': 'a, "b"' },
  ],
  ['unquoted CSV', 'Ruth,1,1,He said "go", and left,remark', { 'Ruth 1:1': 'He said "go", and left' }],
  ['semicolons', 'Rut;1;1;Al tempo, 2,3,4', { 'Ruth 1:1': 'Al tempo, 2,3,4' }],
  ['TSV', 'RUT\t1\t1\t"Go," he said\tremark', { 'Ruth 1:1': '"Go," he said' }],
  [
    'plain lines, one of which is also a row',
    'A title, with a comma\n1 Corinthians 13:4 Love\nEzra 2:67 their camels, 435; their donkeys, 6,720. End',
    { '1Cor 13:4': 'Love', 'Ezra 2:67': 'their camels, 435; their donkeys, 6,720. End' },
  ],
])('%s', (_, content, expected) => {
  expect(verses(read(content))).toEqual(expected)
})

test.each([
  ['nothing', ''],
  ['XML that is cut off', osis('<verse osisID="Gen.1.1">a</verse>').slice(0, -4)],
  ['XML nested without end', osis(`${'<p>'.repeat(50_000)}${'</p>'.repeat(50_000)}`)],
  ['other XML', '<html>\nGenesis 1:1 a\n</html>'],
  ['chapters without verses', zefania('<BIBLEBOOK><CHAPTER><VERS/></CHAPTER></BIBLEBOOK>')],
  ['a USFM preface', '\\id FRT\n\\ip See John 3:16 first.'],
  ['a table of five columns', '01001001,1,1,1,In the beginning\n01001002,1,1,2,And the earth'],
  ['JSON of another shape', '{"row":[{"field":["Gen",1,1,"a"]}],\n"note":"see Gen 1:1 first"}'],
  ['JSON rows as lists', '{"verses":[["Gen",1,1,"a"]]}'],
  ['a letter', `${'Dear all,\n'.repeat(20)}we meet at 10:30 as always`],
])('%s is refused', (_, content) => {
  expect(read(content)).toBeNull()
})

const CODES = [...USFM_BOOKS.keys()]

test('one USFM file per book, picked in any order, gives the 66 books in theirs', () => {
  const files = [...CODES, 'FRT'].toSorted().map((code) => ({
    name: `${code}.usfm`,
    content: `\\id ${code}\n\\toc1 Długi tytuł\n\\toc2\n\\h Księga\n\\toc3 Ks\n\\mt1 Tytuł\n${code === 'FRT' ? '' : `\\c 1\n\\v 1 ${code}`}`,
  }))
  const bible = bibleFromFiles(files)
  expect(bible).toMatchObject({ name: 'Bibbia importata', abbreviation: 'Bibbiai' })
  expect(bible?.books).toEqual(CODES.map((code) => ({ name: 'Księga', short: 'Ks', chapters: [[code]] })))
})

test('a Bible whose files give it no name is named in its own language', () => {
  const verse =
    'Et il dit aux hommes que le Seigneur est dans la maison, et ils ne sont pas avec vous. '.repeat(9)
  const files = ['Genèse', 'Exode'].map((book) => ({ name: 'lsg.csv', content: `${book},1,1,"${verse}"` }))
  expect(bibleFromFiles(files.slice(1))).toMatchObject({ name: 'Bible', abbreviation: 'Bible' })
  expect(bibleFromFiles(files)).toMatchObject({ name: 'Bible importée', abbreviation: 'Bible' })
})

test('66 books in another order within one file are sorted', () => {
  const rows = CANON.map(({ en }) => `${en},1,1,${en}`).toSorted()
  expect(Object.entries(verses(read(rows.join('\n'), 'a.csv')))).toEqual(
    CANON.map(({ osis: id, en }) => [`${id} 1:1`, en]),
  )
})

test.each([
  ['ENG', 'en', 'Psalms'],
  ['und', 'de', 'Psalmen'],
])('standard names follow the language, declared as %s', (declared, language, name) => {
  const text = 'und der Herr sprach zu dem Mann und er ist nicht'
  const bible = read(
    zefania(
      `<language>${declared}</language><BIBLEBOOK bnumber="19"><CHAPTER><VERS>${text}</VERS></CHAPTER></BIBLEBOOK>`,
    ),
  )
  expect(bible).toMatchObject({ language, books: [{ name }] })
})

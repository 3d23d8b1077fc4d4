import { titleFromFileName } from './clean.ts'
import { scanTags } from './lenient-xml.ts'
import type { SongReader } from './parsed-song.ts'
import { recognizeSectionLabel } from './section-label.ts'
import { parseOpenLyrics } from './structured/openlyrics.ts'
import { parseOpenSong } from './structured/opensong.ts'
import { parseProPresenter } from './structured/propresenter.ts'
import { parseVideoPsalm } from './structured/videopsalm.ts'
import { parseTabular } from './tabular/tabular.ts'
import { parseChordPro } from './text/chordpro.ts'
import { parsePlainText } from './text/plain-text.ts'
import { parseSongBeamer } from './text/songbeamer.ts'
import { CCLI_SONG_NUMBER, parseSongSelectText } from './text/songselect.ts'
import { parseUsr } from './text/usr.ts'

/** Undefined when no reader knows the text. */
type Choice = (text: string) => SongReader | undefined

const MIN_BRACKETED_CHORDS = 4

const readProPresenter: SongReader = (text, name) => parseProPresenter(text, name, titleFromFileName(name))

const rootName = (text: string) => scanTags(text).next().value?.name

/** A song may well begin with "<Chorus>"; a document is declared as one, or closes what it opens. */
function isXml(text: string): boolean {
  if (!/^\s*</.test(text)) return false
  const root = rootName(text)
  if (/^\s*<[?!]/.test(text) || root === 'song') return true
  return root !== undefined && (text.trimEnd().endsWith('/>') || text.includes(`</${root}>`))
}

const xmlReader: Choice = (text) => {
  const root = rootName(text)
  if (root?.toLowerCase() === 'rvpresentationdocument') return readProPresenter
  // Other programs call their root "song" too.
  if (root !== 'song' || !/<(title|lyrics|properties)\b/.test(text)) return undefined
  return /openlyrics|<verse\b/i.test(text) ? parseOpenLyrics : parseOpenSong
}

const isSongBeamer = (text: string) => /^#(Title|LangCount|Version|Format) *=/im.test(text)

/** The formats that say in their text what they are. */
const SIGNATURES: [holds: (text: string) => boolean, SongReader][] = [
  [(text) => /<RVPresentationDocument\b/.test(text), readProPresenter],
  [(text) => /^\[File\]/im.test(text) && /^(Words|Fields|Title) *=/im.test(text), parseUsr],
  [isSongBeamer, parseSongBeamer],
  [(text) => CCLI_SONG_NUMBER.test(text), parseSongSelectText],
  [(text) => /^[ \t]*\{[ \t]*(title|t|subtitle|st|soc|start_of_chorus)[ \t:}]/im.test(text), parseChordPro],
]

function hasBracketedChords(text: string): boolean {
  let count = 0
  for (const [bracketed] of text.matchAll(/\[[A-H][^\]\r\n]{0,10}\]/g)) {
    const isHeading = recognizeSectionLabel(bracketed)?.code === false
    if (!isHeading && ++count === MIN_BRACKETED_CHORDS) return true
  }
  return false
}

const isVideoPsalm = (text: string) =>
  /^\s*[{[]/.test(text) && /"(Songs|Verses|Title)"\s*:|[{,]\s*(Songs|Verses):\[/.test(text)

const bySignature: Choice = (text) => SIGNATURES.find(([holds]) => holds(text))?.[1]

const unlessXml =
  (choose: Choice): Choice =>
  (text) =>
    isXml(text) ? xmlReader(text) : choose(text)

const byContent = unlessXml((text) => {
  const signed = bySignature(text)
  if (signed) return signed
  if (hasBracketedChords(text)) return parseChordPro
  return isVideoPsalm(text) ? parseVideoPsalm : parsePlainText
})

const BY_EXTENSION: [extensions: string[], Choice][] = [
  [['cho', 'chopro', 'chordpro', 'chord', 'crd'], unlessXml(() => parseChordPro)],
  [['pro4', 'pro5', 'pro6'], () => readProPresenter],
  [['sng'], unlessXml((text) => (isSongBeamer(text) ? parseSongBeamer : parseChordPro))],
  [['usr', 'bin'], () => parseUsr],
  [['json'], () => parseVideoPsalm],
  [['csv', 'tsv'], () => parseTabular],
  [['xml'], xmlReader],
  [['pro', 'osz', 'qsp', 'txt', ''], byContent],
]

export const READABLE_EXTENSIONS = BY_EXTENSION.flatMap(([extensions]) => extensions)

/** What looks like an unknown extension may be the end of a title: then only a clear signature counts. */
export function chooseReader(extension: string, text: string): SongReader | undefined {
  const choose = BY_EXTENSION.find(([extensions]) => extensions.includes(extension))?.[1]
  return (choose ?? unlessXml(bySignature))(text)
}

import { modulo } from '../numbers.ts'
import { isIntegerIn } from '../parse.ts'
import { CHORD_TOKEN_RE } from './chords.ts'

const MAX_SEMITONES = 11

/** 0 is the song's own key. */
export const normalizeTranspose = (raw: unknown): number =>
  isIntegerIn(raw, -MAX_SEMITONES, MAX_SEMITONES) ? raw : 0

/** One step beyond either end comes in at the other. */
export const stepTranspose = (semitones: number, step: 1 | -1): number =>
  modulo(semitones + step + MAX_SEMITONES, 2 * MAX_SEMITONES + 1) - MAX_SEMITONES

/** The white keys by pitch class; a black key is named after one of its neighbours. */
const LETTERS = ['C', '', 'D', '', 'E', 'F', '', 'G', '', 'A', '', 'B']
const SYLLABLES = ['Do', '', 'Re', '', 'Mi', 'Fa', '', 'Sol', '', 'La', '', 'Si']
/** Read, but never written. */
const OTHER_SPELLINGS: Record<string, string> = { H: 'B', Ré: 'Re' }
const USUALLY_FLAT = new Set([3, 8, 10])
const FLAT_KEYS = new Set(['C', 'F', 'Do', 'Fa'])

/** A syllable counts only before what can follow a root: "Fadd9" and "Faug" are chords on F. */
const ROOT_RE = /^(?:(Do|Re|Ré|Mi|Fa|Sol|La|Si)(?=$|[#bmMs\d/+(°ø-]|dim|aug|add)|([A-H]))([#b]?)/

function transposeRoot(name: string, semitones: number, preferFlats?: boolean) {
  const match = ROOT_RE.exec(name)
  if (!match) return undefined
  const [written, syllable, letter = '', accidental] = match
  const names = syllable ? SYLLABLES : LETTERS
  const note = syllable ?? letter
  const shift = accidental === '#' ? 1 : accidental === 'b' ? -1 : 0
  const pitch = modulo(names.indexOf(OTHER_SPELLINGS[note] ?? note) + shift + semitones, 12)
  const flats = shift === 0 ? (preferFlats ?? USUALLY_FLAT.has(pitch)) : shift < 0
  const root = names[pitch] || (flats ? `${names[pitch + 1]}b` : `${names[pitch - 1]}#`)
  return { root, name: root + name.slice(written.length) }
}

/** What is no chord, such as "N.C.", stays as it is. */
export function transposeChord(name: string, semitones: number): string {
  const slash = name.indexOf('/')
  const chord =
    semitones === 0 ? undefined : transposeRoot(slash === -1 ? name : name.slice(0, slash), semitones)
  if (!chord) return name
  if (slash === -1) return chord.name
  const bass = name.slice(slash + 1)
  const flats = chord.root.endsWith('b') || FLAT_KEYS.has(chord.root)
  return `${chord.name}/${transposeRoot(bass, semitones, flats)?.name ?? bass}`
}

const EVERY_CHORD_RE = new RegExp(CHORD_TOKEN_RE, 'g')

export const transposeChordLine = (line: string, semitones: number): string =>
  line.replace(EVERY_CHORD_RE, (_token, name: string) => `[${transposeChord(name, semitones)}]`)

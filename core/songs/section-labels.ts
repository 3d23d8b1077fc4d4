import type { SongSection, SongSectionKind } from './song.ts'

/** Names the sections of a song in one language. */
export interface SectionLabels {
  label(kind: SongSectionKind, n?: number): string
}

/** The words that an import writes where a file has no heading of its own; only these are translated. */
export const GENERATED_SECTION_WORDS: Record<SongSectionKind, string> = {
  verse: 'Verse',
  chorus: 'Chorus',
  bridge: 'Bridge',
  'pre-chorus': 'Pre-chorus',
  intro: 'Intro',
  outro: 'Ending',
  tag: 'Tag',
  other: 'Other',
}

const MESSAGES = {
  verse: { plain: 'song.verseUnnumbered', numbered: 'song.verse' },
  chorus: { plain: 'song.chorus', numbered: 'song.chorusN' },
  bridge: { plain: 'song.bridge', numbered: 'song.bridgeN' },
  'pre-chorus': { plain: 'song.preChorus', numbered: null },
  intro: { plain: 'song.intro', numbered: null },
  outro: { plain: 'song.ending', numbered: null },
  tag: { plain: 'song.tag', numbered: null },
  other: { plain: 'song.section', numbered: null },
} as const satisfies Record<SongSectionKind, unknown>

type SectionMessage = NonNullable<(typeof MESSAGES)[SongSectionKind]['plain' | 'numbered']>

/** Only a verse is called "1"; the first chorus is just the chorus. */
const showsNumber = (kind: SongSectionKind, n: number | undefined): n is number =>
  n !== undefined && (kind === 'verse' || n > 1)

export const ENGLISH_LABELS: SectionLabels = {
  label(kind, n) {
    const word = kind === 'other' ? 'Section' : GENERATED_SECTION_WORDS[kind]
    return showsNumber(kind, n) ? `${word} ${n}` : word
  },
}

export function songSectionLabels(t: (key: SectionMessage, values?: { n: number }) => string): SectionLabels {
  return {
    label(kind, n) {
      const { plain, numbered } = MESSAGES[kind]
      if (!showsNumber(kind, n)) return t(plain)
      return numbered ? t(numbered, { n }) : `${t(plain)} ${n}`
    },
  }
}

/** A heading that a file wrote in its own words stays as it is. */
export function relabelSection({ key, label, kind }: SongSection, labels = ENGLISH_LABELS): string {
  const [, base = label, written] = /^(.*) (\d+)$/.exec(label) ?? []
  if (base !== GENERATED_SECTION_WORDS[kind]) return label
  const digits = written ?? /^[a-z](\d+)$/.exec(key)?.[1]
  return labels.label(kind, digits === undefined ? undefined : Number(digits))
}

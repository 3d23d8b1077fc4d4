import { isOneOf } from '../parse.ts'
import type { BibleData, BibleFile } from './bible.ts'
import { type BookNameLanguage, isBookNameLanguage } from './book-names.ts'
import { readBibleFormat } from './formats/index.ts'
import { bibleOf, FALLBACK_BIBLE_NAMES, type ReadBible, UNNAMED_BIBLE } from './formats/read-bible.ts'
import { declaredBibleLanguage } from './language.ts'
import { defaultAbbreviation } from './new-bible.ts'
import { inCanonicalOrder, prepareImportedBible } from './prepare.ts'

const MERGED_BIBLE = 'Bibbia importata'

const STAND_IN_NAMES: Record<BookNameLanguage, { plain: string; merged: string }> = {
  it: { plain: UNNAMED_BIBLE, merged: MERGED_BIBLE },
  en: { plain: 'Bible', merged: 'Imported Bible' },
  es: { plain: 'Biblia', merged: 'Biblia importada' },
  fr: { plain: 'Bible', merged: 'Bible importée' },
  pt: { plain: 'Bíblia', merged: 'Bíblia importada' },
  de: { plain: 'Bibel', merged: 'Importierte Bibel' },
}

/** The abbreviation is shown under every verse, so a stand-in must not be a foreign word. */
function withStandInTranslated(bible: BibleData): BibleData {
  const language = bible.language?.split('-')[0]
  const isMerged = bible.name === MERGED_BIBLE
  if (
    !isBookNameLanguage(language) ||
    !(isMerged || isOneOf(Object.values(FALLBACK_BIBLE_NAMES), bible.name))
  )
    return bible
  const { plain, merged } = STAND_IN_NAMES[language]
  return {
    ...bible,
    name: isMerged ? merged : bible.name.replace(UNNAMED_BIBLE, plain),
    abbreviation: bible.abbreviation === defaultAbbreviation(bible.name) ? plain : bible.abbreviation,
  }
}

export function parseBibleFile(content: string, fileName = ''): ReadBible | null {
  const bible = readBibleFormat(content, fileName)
  const language = bible && declaredBibleLanguage(content)
  return language ? { ...bible, language } : bible
}

/** For one file per book. It has a language only when the parts agree on it. */
export function mergeBibles(parts: readonly ReadBible[]): ReadBible | null {
  const bible = bibleOf(MERGED_BIBLE, inCanonicalOrder(parts.flatMap((part) => part.books)))
  const [language, another] = new Set(parts.flatMap((part) => part.language ?? []))
  return bible && language && !another ? { ...bible, language } : bible
}

/** The one Bible that the files hold between them, ready to be stored. Files that are no Bible are left out. */
export function bibleFromFiles(files: readonly BibleFile[]): BibleData | null {
  const parts = files.flatMap(({ content, name }) => parseBibleFile(content, name) ?? [])
  const bible = parts.length > 1 ? mergeBibles(parts) : parts[0]
  return bible ? withStandInTranslated(prepareImportedBible(bible)) : null
}

import type { BibleData, BibleFile } from './bible.ts'
import { readBibleFormat } from './formats/index.ts'
import { bibleOf, type ReadBible } from './formats/read-bible.ts'
import { declaredBibleLanguage } from './language.ts'
import { inCanonicalOrder, prepareImportedBible } from './prepare.ts'

export function parseBibleFile(content: string, fileName = ''): ReadBible | null {
  const bible = readBibleFormat(content, fileName)
  const language = bible && declaredBibleLanguage(content)
  return language ? { ...bible, language } : bible
}

/** For one file per book. It has a language only when the parts agree on it. */
export function mergeBibles(parts: readonly ReadBible[]): ReadBible | null {
  const bible = bibleOf('Bibbia importata', inCanonicalOrder(parts.flatMap((part) => part.books)))
  const [language, another] = new Set(parts.flatMap((part) => part.language ?? []))
  return bible && language && !another ? { ...bible, language } : bible
}

/** The one Bible that the files hold between them, ready to be stored. Files that are no Bible are left out. */
export function bibleFromFiles(files: readonly BibleFile[]): BibleData | null {
  const parts = files.flatMap(({ content, name }) => parseBibleFile(content, name) ?? [])
  const bible = parts.length > 1 ? mergeBibles(parts) : parts[0]
  return bible ? prepareImportedBible(bible) : null
}

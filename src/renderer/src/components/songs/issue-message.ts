/*
 * Chooses the message for an import issue, from its detail where that says more than the problem.
 */
import { isOneOf } from '#core/parse.ts'
import type { SongImportIssue } from '#core/songs/import-result.ts'
import type { MessageKey } from '#i18n/index.ts'

const DOCUMENTS = ['pdf', 'word', 'powerpoint', 'spreadsheet-binary']

export function issueMessage({ problem, detail }: SongImportIssue): MessageKey {
  // These two details win whatever the problem is.
  if (detail === 'easyworship' || detail === 'propresenter7') return `library.importProblems.${detail}`
  // Needs both parts: 'word' with 'parse_failed' falls through to the message of the problem.
  if (problem === 'unsupported_format' && isOneOf(DOCUMENTS, detail)) return 'library.importProblems.office'
  return `library.importProblems.${problem}`
}

// The stored Bibles, and what changes them. The two that are in use are the store's `bibleSelection`.
import { create } from 'zustand'
import type { BibleMeta } from '#core/bible/bible.ts'
import { bibleListChanged } from '../../store/panels.ts'
import { setBibleSelection } from '../../store/settings.ts'
import { getState, storeT } from '../../store/state.ts'
import { notify, reportFailure } from '../../store/toasts.ts'
import type { ConfirmFn } from '../../ui/index.ts'
import { errorDetail } from '../../utils/errors.ts'
import { forgetBible } from '../../utils/library/bible-cache.ts'
import { installedChoice } from '../../utils/library/bible-choice.ts'
import { confirmDelete } from '../library/row-entries.ts'
import { languageName } from './language-names.ts'
import { readBibleFiles } from './read-bible-files.ts'

interface BibleList {
  /** Null until the first answer. */
  bibles: readonly BibleMeta[] | null
  /** Each increase loads the Bibles in use again: their book names follow their language. */
  infoVersion: number
  /**
   * Guards against a second import while one runs, and drives the busy state of the import
   * buttons.
   */
  importing: boolean
}

export const useBibleList = create<BibleList>(() => ({ bibles: null, infoVersion: 0, importing: false }))

/**
 * Reads null as an empty list, for callers that must filter or map it.
 */
const listed = () => useBibleList.getState().bibles ?? []

/**
 * Each new list passes through here or loses its match with the selection. An import names its own
 * Bible as `primary`; other callers keep the present one.
 */
function showBibles(bibles: readonly BibleMeta[], primary = getState().bibleSelection.primary): void {
  useBibleList.setState({ bibles })
  setBibleSelection(installedChoice(bibles, { ...getState().bibleSelection, primary }))
}

/** Not before the store's first load, or the first Bible would replace a saved choice that had not arrived. */
export async function readBibleList(): Promise<void> {
  try {
    // The null default for `bibles` ends here, once the answer has come.
    showBibles(await window.api.getBibleList())
  } catch (error) {
    // A failed first read turns null into an empty list, which ends the skeleton; a failed later
    // read keeps the Bibles already listed.
    useBibleList.setState({ bibles: listed() })
    reportFailure('Failed to list Bibles:', error, 'bible.loadFailed')
  }
}

export const reloadChosenBibles = (): void =>
  useBibleList.setState(({ infoVersion }) => ({ infoVersion: infoVersion + 1 }))

export function bibleInfoSaved(stored: BibleMeta): void {
  // The cached copy must go before the version rises, or the reload could be answered with the old
  // details.
  forgetBible(stored.id)
  useBibleList.setState({ bibles: listed().map((bible) => (bible.id === stored.id ? stored : bible)) })
  reloadChosenBibles()
}

async function importPickedFiles(): Promise<void> {
  const files = await window.api.importBibleFile()
  // No files means there is nothing to import, so it ends without a message.
  if (!files?.length) return
  const bible = await readBibleFiles(files)
  const t = storeT()
  if (!bible) return notify(t('bible.importUnrecognized'), 'error')

  // Saving comes before the list is read, so that the answer includes the new Bible. A throw here
  // goes to the catch in `importBible`.
  await window.api.saveBible(bible)
  showBibles(await window.api.getBibleList(), bible.id)
  bibleListChanged()
  const facts = { name: bible.name, count: bible.books.length }
  const language = bible.language && languageName(bible.language, getState().locale)
  notify(
    language ? t('bible.importDoneLanguage', { ...facts, language }) : t('bible.importDone', facts),
    'success',
  )
}

export async function importBible(): Promise<void> {
  // The flag is set before the first await, so a second click finds it already true and returns.
  if (useBibleList.getState().importing) return
  useBibleList.setState({ importing: true })
  try {
    await importPickedFiles()
  } catch (error) {
    notify(storeT()('bible.importError', { message: errorDetail(error) }), 'error')
  } finally {
    // Runs after success, failure and an import that ended early, so the buttons come free again.
    useBibleList.setState({ importing: false })
  }
}

export async function deleteBible({ id, name }: BibleMeta, confirm: ConfirmFn): Promise<void> {
  const t = storeT()
  if (!(await confirmDelete(t, confirm, name, t('libraryDrawer.bible.deleteBody')))) return
  try {
    await window.api.deleteBible(id)
  } catch (error) {
    console.error('Failed to delete the Bible:', error)
    // Returning here leaves the cache, the list and the selection as they were, since the Bible
    // may still be stored.
    return notify(t('bible.deleteError', { message: errorDetail(error) }), 'error')
  }
  forgetBible(id)
  // The list is trimmed in place of a new read, and the selection is settled again in case the
  // deleted Bible was in use.
  showBibles(listed().filter((bible) => bible.id !== id))
  bibleListChanged()
  notify(t('libraryDrawer.bible.deleted'), 'success')
}

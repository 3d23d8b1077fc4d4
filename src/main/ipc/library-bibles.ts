/*
 * Serves the Bible library. Importing only reads the picked files and returns their names and
 * text; nothing is stored until a separate save request brings a Bible. The other handlers check
 * the ids or the patch at this border and leave the rest to the repository.
 */
import { readFile } from 'node:fs/promises'
import { basename } from 'node:path'
import type { BibleData, BibleFile } from '#core/bible/bible.ts'
import { isObject } from '#core/parse.ts'
import { decodeSongText } from '#song-formats/decode.ts'
import type { MainContext } from '../context.ts'
import { parseBibleInfoPatch } from '../db/input.ts'
import { assertId } from '../security/guards.ts'
import type { Handle } from '../shell/router.ts'
import { messageOf } from '../support/message-of.ts'

type Context = Pick<MainContext, 'repo' | 'mainT' | 'showOpen'>

const BIBLE_EXTENSIONS = ['xml', 'usfx', 'usfm', 'sfm', 'json', 'csv', 'tsv', 'txt']

async function pickBibleFiles(ctx: Context): Promise<BibleFile[] | null> {
  const t = ctx.mainT()
  const { canceled, filePaths } = await ctx.showOpen({
    title: t('dialogs.importBible'),
    multiple: true,
    filters: [
      { name: t('dialogs.filterBibles'), extensions: BIBLE_EXTENSIONS },
      { name: t('dialogs.filterAll'), extensions: ['*'] },
    ],
  })
  const files: BibleFile[] = []
  // A canceled dialog is treated as an empty selection, so it ends in the same null as below.
  for (const path of canceled ? [] : filePaths) {
    try {
      // The bytes are decoded here rather than read as UTF-8, because older files come in other
      // encodings.
      files.push({ name: basename(path), content: decodeSongText(await readFile(path)) })
    } catch (error) {
      // The other files are still worth importing.
      console.warn('[bible] A picked file could not be read:', messageOf(error))
    }
  }
  // Null covers three cases: canceled, nothing picked, and no picked file readable.
  return files.length > 0 ? files : null
}

export function serveBibles(ctx: Context, handle: Handle): void {
  handle('import-bible-file', () => pickBibleFiles(ctx))
  handle('get-bible-list', () => ctx.repo.listBibles())
  handle('save-bible', (bible) => {
    if (!isObject(bible)) throw new Error('Invalid bible')
    // The repository checks the id and the books, and trusts nothing below them.
    ctx.repo.saveBible(bible as unknown as BibleData)
    return true
  })
  handle('load-bible', (id) => ctx.repo.loadBible(assertId(id, 'bible id')))
  // Both arguments are checked before the repository is called, so a bad patch changes nothing.
  handle('bible-update-info', (id, patch) =>
    ctx.repo.updateBibleInfo(assertId(id, 'bible id'), parseBibleInfoPatch(patch)),
  )
  handle('delete-bible', (id) => {
    ctx.repo.deleteBible(assertId(id, 'bible id'))
    return true
  })
}

import { SONG_FILE_EXTENSIONS } from '#song-formats/extensions.ts'
import type { MainContext } from '../context.ts'
import { retryOnMainThread } from '../run-in-worker.ts'
import { importSongsInWorker } from '../songs/import-off-thread.ts'

type ImportContext = Pick<
  MainContext,
  'storageReady' | 'handle' | 'mainT' | 'mainLocale' | 'showOpen' | 'startWorker'
>

/** The readers are loaded on first use: they would slow every start. */
export function registerImportIpc(ctx: ImportContext): void {
  ctx.handle('import-song-files', async () => {
    await ctx.storageReady
    const t = ctx.mainT()
    const { canceled, filePaths } = await ctx.showOpen({
      title: t('dialogs.importSongs'),
      multiple: true,
      filters: [
        { name: t('dialogs.filterSongs'), extensions: SONG_FILE_EXTENSIONS },
        { name: t('dialogs.filterAll'), extensions: ['*'] },
      ],
    })
    if (canceled || filePaths.length === 0) return null
    const job = { paths: filePaths, locale: ctx.mainLocale() }
    return importSongsInWorker(ctx.startWorker, job).catch(
      retryOnMainThread('[import] worker failed, importing on the main thread', async () => {
        const { runSongImport } = await import('../songs/import.ts')
        return runSongImport(job)
      }),
    )
  })
}

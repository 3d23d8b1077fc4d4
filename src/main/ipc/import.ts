/*
 * Serves the migration from another source and the import of song files. The migration service is
 * built once, on the first request that needs it, and then shared; song files go from the open
 * dialog to a worker, with the main thread as the fallback. Both wait for the storage first.
 */
import { isList, isObject } from '#core/parse.ts'
import { SONG_FILE_EXTENSIONS } from '#song-formats/extensions.ts'
import type { MainContext } from '../context.ts'
import type { MigrationContext } from '../migration/create-service.ts'
import { MIGRATION_LIMITS } from '../migration/limits.ts'
import type { MigrationService } from '../migration/service.ts'
import { importSongsInWorker } from '../songs/import-off-thread.ts'
import { retryOnMainThread } from '../support/run-in-worker.ts'

type ImportContext = MigrationContext & Pick<MainContext, 'storageReady' | 'handle' | 'showOpen'>

/** The readers and the migration are loaded on first use: they would slow every start. */
export function registerImportIpc(ctx: ImportContext): void {
  let service: Promise<MigrationService> | undefined
  // The promise is stored at once, not its result, so requests that arrive together share one
  // service instead of building two.
  const migration = () =>
    (service ??= ctx.storageReady
      .then(() => import('../migration/create-service.ts'))
      .then(({ createMigrationService }) => createMigrationService(ctx)))

  ctx.handle('migration-scan', async () => (await migration()).scan())
  ctx.handle('migration-dismiss', async (ids) => {
    // The ids are checked before the service is loaded, the length ahead of the entries, so an
    // overlong list is refused without a walk through it.
    if (!isList(ids) || ids.length > MIGRATION_LIMITS.maxSeen || !ids.every((id) => typeof id === 'string')) {
      throw new Error('Invalid source ids')
    }
    const loaded = await migration()
    loaded.dismiss(ids)
    return true as const
  })
  ctx.handle('migration-run', async (request) => {
    if (!isObject(request)) throw new Error('Invalid migration request')
    return (await migration()).run(request)
  })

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
    // Null tells the caller that nothing was picked, as opposed to an import that ran.
    if (canceled || filePaths.length === 0) return null
    const job = { paths: filePaths, locale: ctx.mainLocale() }
    return importSongsInWorker(ctx.startWorker, job).catch(
      retryOnMainThread('[import] worker failed, importing on the main thread', async () => {
        // Loaded only when the worker has failed; it gets the same job, so paths and locale stay
        // as they were.
        const { runSongImport } = await import('../songs/import.ts')
        return runSongImport(job)
      }),
    )
  })
}

/*
 * Connects the migration service to the running application. Most dependencies are handed over as
 * functions that ask the context when they are called, so the service sees the current songs,
 * language and live state, not those at its creation. Reading songs from files goes through the
 * worker starter.
 */
import { asList } from '#core/parse.ts'
import { songSectionLabels } from '#core/songs/section-labels.ts'
import type { MainContext } from '../context.ts'
import { importSongsInWorker } from '../songs/import-off-thread.ts'
import { MIGRATION_LIMITS } from './limits.ts'
import { openLpReader } from './openlp/off-thread.ts'
import { readOpenLpSettings } from './openlp/settings.ts'
import { MigrationService } from './service.ts'

const SEEN_SETTING = 'migrationSeen'

export type MigrationContext = Pick<
  MainContext,
  'repo' | 'media' | 'controller' | 'mainT' | 'mainLocale' | 'quitting' | 'startWorker' | 'userFolder'
>

/** Call it only after `storageReady`. */
export function createMigrationService(ctx: MigrationContext): MigrationService {
  // The folders are looked up once, here, and stay the same for the life of the service.
  const { repo, startWorker, userFolder } = ctx
  const { platform } = process
  const home = userFolder('home')
  return new MigrationService({
    env: {
      platform,
      home,
      appData: userFolder('appData'),
      documents: userFolder('documents'),
      readOpenLp: openLpReader(startWorker),
      readOpenLpSettings: () => readOpenLpSettings(platform, home),
    },
    listSongs: () => repo.listSongs(),
    importSongs: (songs) => repo.importSongs(songs),
    listBibles: () => repo.listBibles(),
    saveBible: (bible) => repo.saveBible(bible),
    registerMedia: (path) => ctx.media.register(path),
    parseSongFiles: (paths) => importSongsInWorker(startWorker, { paths, locale: ctx.mainLocale() }),
    labels: () => songSectionLabels(ctx.mainT()),
    isLive: () => ctx.controller.snapshotState.isLive,
    quitting: ctx.quitting,
    // The setting is stored unchecked, so anything but a list of strings is filtered out.
    getSeen: () =>
      asList(repo.getSetting<unknown>(SEEN_SETTING, [])).filter((key) => typeof key === 'string'),
    // The newest keys are at the end, so the oldest are dropped: with a limit of 3, a, b, c, d
    // would be stored as b, c, d.
    setSeen: (keys) => repo.setSetting(SEEN_SETTING, keys.slice(-MIGRATION_LIMITS.maxSeen)),
  })
}

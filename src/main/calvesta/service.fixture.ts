import { join } from 'node:path'
import { onTestFinished } from 'vitest'
import type { CalvestaStatus } from '#core/calvesta/status.ts'
import { ENGLISH_LABELS } from '#core/songs/section-labels.ts'
import { idsOf, openTestLibrary } from '../db/library.fixture.ts'
import { SyncRepository } from '../db/sync-repository.ts'
import { cloudPlan, cloudSong } from './church-data.fixture.ts'
import { CloudServer } from './cloud-server.fixture.ts'
import { browse } from './oauth-server.fixture.ts'
import { secretBox } from './secret-box.fixture.ts'
import { CalvestaService, type CalvestaServiceDeps } from './service.ts'
import { TokenStore } from './token-store.ts'

export const PAGES = { done: { title: 'In', body: 'Close it' }, fail: { title: 'Out', body: '<again>' } }

/** A library, and a server on which one church has the songs a, b, c and a plan, and the other the song z. */
export async function setUpCloud() {
  const server = await CloudServer.start()
  onTestFinished(() => server[Symbol.dispose]())
  server.pageSize = 2
  server.grace.songs.put(cloudSong('a'), cloudSong('b'), cloudSong('c'))
  server.grace.plans.put(cloudPlan('p', [{ songId: 'b' }, { kind: 'READING', title: 'John 3' }]))
  server.hope.songs.put(cloudSong('z'))

  const { dir, db, repo } = openTestLibrary()
  const sync = new SyncRepository(db)
  const heard = { statuses: [] as CalvestaStatus[], dataChanges: 0 }
  /** A user who signs in, until a test puts another here. */
  const browser = { open: async (url: string): Promise<unknown> => browse(url) }

  /** A run of the program. Every one has the same library and token file. */
  async function launch(more: Partial<CalvestaServiceDeps> = {}) {
    const tokens = new TokenStore(join(dir, 'tokens.bin'), secretBox())
    const service = new CalvestaService({
      sync,
      tokens,
      fetch,
      openExternal: async (url) => {
        await browser.open(url)
      },
      apiUrl: server.url,
      appVersion: '1.2.3',
      deviceName: 'desk',
      getSetting: repo.getSetting,
      setSetting: repo.setSetting,
      loopbackPages: () => PAGES,
      sectionLabels: () => ENGLISH_LABELS,
      readingLabel: () => 'Lettura',
      onStatus: (status) => heard.statuses.push(status),
      onDataChanged: () => heard.dataChanges++,
      ...more,
    })
    const quit = () => {
      service.stop()
      return service.flush()
    }
    onTestFinished(quit)
    await service.start()
    return { service, tokens, quit }
  }

  return {
    server,
    db,
    repo,
    sync,
    heard,
    browser,
    launch,
    songIds: () => idsOf(repo.listSongs()),
    ...(await launch()),
  }
}

/** The same after a sign-in and its first sync, with nothing heard yet. */
export async function connectedCloud() {
  const cloud = await setUpCloud()
  await cloud.service.connect()
  cloud.server.takeRoutes()
  Object.assign(cloud.heard, { statuses: [], dataChanges: 0 })
  return cloud
}

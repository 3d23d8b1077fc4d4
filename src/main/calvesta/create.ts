// The cloud service on this computer's keychain, network and library.
import { hostname } from 'node:os'
import { join } from 'node:path'
import { app, net, safeStorage } from 'electron'
import { songSectionLabels } from '#core/songs/section-labels.ts'
import type { MainContext } from '../context.ts'
import { SyncRepository } from '../db/sync-repository.ts'
import { resolveApiUrl } from './config.ts'
import { keychain } from './keychain.ts'
import { CalvestaService, type CalvestaServiceDeps } from './service.ts'
import { TokenStore } from './token-store.ts'

export function createCalvestaService(
  { repo, mainT, mainLocale }: Pick<MainContext, 'repo' | 'mainT' | 'mainLocale'>,
  hooks: Pick<CalvestaServiceDeps, 'openExternal' | 'onStatus' | 'onDataChanged'>,
): CalvestaService {
  const tokenFile = join(app.getPath('userData'), 'calvesta-tokens.bin')
  return new CalvestaService({
    ...hooks,
    sync: new SyncRepository(repo.db),
    tokens: new TokenStore(tokenFile, keychain(safeStorage, process.platform)),
    // The runtime's disk cache would keep the church's data after a sign-out.
    fetch: (url, request) => net.fetch(url, { ...request, cache: 'no-store' }),
    apiUrl: resolveApiUrl(process.env),
    appVersion: app.getVersion(),
    deviceName: hostname(),
    getSetting: repo.getSetting,
    setSetting: repo.setSetting,
    sectionLabels: () => songSectionLabels(mainT()),
    readingLabel: () => mainT()('plan.reading'),
    loopbackPages() {
      const t = mainT()
      return {
        lang: mainLocale(),
        done: { title: t('auth.doneTitle'), body: t('auth.doneBody') },
        fail: { title: t('auth.failTitle'), body: t('auth.failBody') },
      }
    },
  })
}

/*
 * Wires an Updater to the Electron app, the environment and the main context. Settings and live
 * state are passed as functions, so the updater reads them anew each time it asks.
 */
import { app } from 'electron'
import type { MainContext } from '../context.ts'
import { buildCommit } from '../shell/bundle.ts'
import { updatesSupported } from './supported.ts'
import { Updater } from './updater.ts'

export function createUpdater(
  ctx: Pick<MainContext, 'repo' | 'controller' | 'notify'>,
  { justUpdatedFrom }: { justUpdatedFrom: string | undefined },
): Updater {
  const { isPackaged } = app
  return new Updater({
    enabled: updatesSupported({
      isPackaged,
      isDev: !isPackaged,
      platform: process.platform,
      appImage: process.env.APPIMAGE,
      disabled: process.env.ORVANTA_DISABLE_UPDATES,
    }),
    offerManualDownload: isPackaged,
    currentVersion: app.getVersion(),
    buildCommit,
    justUpdatedFrom,
    channel: () => ctx.repo.getAppSettings().updateChannel,
    isLive: () => ctx.controller.snapshotState.isLive,
    notify: (status) => ctx.notify('updater-status', status),
    // The service module is imported when the updater first calls this, not while the updater is
    // being built.
    backend: async () => (await import('./load-backend.ts')).loadBackend(),
  })
}

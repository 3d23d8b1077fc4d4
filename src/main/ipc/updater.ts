/*
 * Registers the channels through which the window reads the update status, checks for updates,
 * opens the download page and installs. Each channel that needs the updater waits for it, and so
 * for the storage.
 */
import { MANUAL_DOWNLOAD_URL } from '#core/brand/product.ts'
import type { MainContext } from '../context.ts'
import type { Updater } from '../updater/updater.ts'

export interface UpdaterIpcDeps {
  /** Resolves when the storage is ready. */
  updater: () => Promise<Pick<Updater, 'status' | 'check' | 'install' | 'whatsNewSeen'>>
  isLive: () => boolean
  finalShutdown: () => Promise<void>
  quit: () => void
  openExternal: (url: string) => void
}

export function registerUpdaterIpc({ handle }: Pick<MainContext, 'handle'>, deps: UpdaterIpcDeps): void {
  handle('updater-status', async () => (await deps.updater()).status)
  handle('updater-check', async () => (await deps.updater()).check())

  handle('updater-whats-new-seen', async () => {
    const updater = await deps.updater()
    updater.whatsNewSeen()
    return true as const
  })

  handle('updater-open-download', () => {
    deps.openExternal(MANUAL_DOWNLOAD_URL)
    return true
  })

  handle('updater-install', async () => {
    const updater = await deps.updater()
    // Checked after the wait, so state and show are those of this moment. A refusal here has
    // closed nothing, and the program carries on.
    if (updater.status.state !== 'downloaded' || deps.isLive()) return false
    // Must finish before the install, which may take the program down with it.
    await deps.finalShutdown()
    try {
      // True means that the installer has taken over, so no quit is asked for. An answer of false
      // and a thrown error both go on to the quit below.
      if (updater.install()) return true
    } catch (error) {
      console.error('[updater] install failed', error)
    }
    // The library is closed, so the program cannot go on. The update installs at this quit.
    deps.quit()
    return false
  })
}

// A chunk of its own, half a megabyte that the start does not wait for: import it dynamically only.
import { existsSync } from 'node:fs'
import { app } from 'electron'
import { autoUpdater } from 'electron-updater'
import type { UpdaterBackend } from './backend.ts'

/** Never set `autoUpdater.channel`: that turns downgrades on. */
export function loadBackend(): UpdaterBackend {
  let downloadedFile: string | undefined
  const hasDownload = () => downloadedFile !== undefined && existsSync(downloadedFile)

  // Its own logger reports a harmless fallback as an error.
  autoUpdater.logger = null
  autoUpdater.on('error', (error) => console.warn('[updater]', error.message))
  autoUpdater.on('update-downloaded', (event) => (downloadedFile = event.downloadedFile))
  // On Linux the running program's file is deleted before the new one is looked for.
  app.on('will-quit', () => {
    if (!hasDownload()) autoUpdater.autoInstallOnAppQuit = false
  })

  const askToInstall = autoUpdater.quitAndInstall.bind(autoUpdater)
  function quitAndInstall(isSilent: boolean, runAfter: boolean): void {
    askToInstall(isSilent, runAfter)
    // On macOS the refusal can come later, when the window would stay open on a closed library.
    autoUpdater.once('error', () => app.quit())
  }
  return Object.assign(autoUpdater, { hasDownload, quitAndInstall })
}

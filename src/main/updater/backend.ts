import type { UpdateChannel } from '#core/updates/updater.ts'

export interface UpdateInfoLike {
  version: string
  releaseNotes?: string | { version?: string; note: string | null }[] | null
  releaseDate?: string
}

/** What the updater drives of the auto-update service. A failure comes as an event first, then as the rejection. */
export interface UpdaterBackend {
  autoDownload: boolean
  autoInstallOnAppQuit: boolean
  allowDowngrade: boolean
  allowPrerelease: boolean
  setFeedURL(feed: { provider: 'generic'; url: string; channel: UpdateChannel }): void
  checkForUpdates(): Promise<unknown>
  downloadUpdate(): Promise<unknown>
  /** False once the downloaded file has gone, to a cache cleaner for instance. */
  hasDownload(): boolean
  /** Reports a failure by the event alone, and then does not quit. */
  quitAndInstall(isSilent: boolean, runAfter: boolean): void
  on(event: 'checking-for-update' | 'update-not-available', listener: () => void): unknown
  on(event: 'update-available' | 'update-downloaded', listener: (info: UpdateInfoLike) => void): unknown
  on(event: 'download-progress', listener: (progress: { percent: number }) => void): unknown
  on(event: 'error', listener: (error: Error) => void): unknown
}

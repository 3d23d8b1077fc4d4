/** The answers are of no use: every change comes as a status push. */
const request =
  (name: 'updaterCheck' | 'updaterInstall' | 'updaterOpenDownload' | 'updaterWhatsNewSeen') => () =>
    void window.api[name]().catch((error: unknown) => console.error('Update request failed:', error))

export const checkForUpdates = request('updaterCheck')
export const installUpdate = request('updaterInstall')
export const openDownloadPage = request('updaterOpenDownload')
export const markWhatsNewSeen = request('updaterWhatsNewSeen')

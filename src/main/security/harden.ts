/*
 * Installs process-wide Electron handlers that decide where a page may navigate and which
 * permissions it gets. Both rest on the same `location`: navigation is tested against it directly,
 * and permission queries pass it on to the rules in permissions.ts. The navigation handlers attach
 * as each web contents is created, so one that already exists gets none.
 */
import { app, session, shell } from 'electron'
import { grantsRequest, passesCheck } from './permissions.ts'
import { isTrustedRendererUrl, type RendererLocation } from './trust.ts'

/** Locks down every page there will ever be; call it before the first window exists. */
export function hardenWebContents(location: RendererLocation): void {
  const stayOnOwnPages = (event: { preventDefault(): void }, url: string) => {
    if (!isTrustedRendererUrl(url, location)) event.preventDefault()
  }

  app.on('web-contents-created', (_event, contents) => {
    contents.setWindowOpenHandler(({ url }) => {
      if (/^https:\/\//i.test(url))
        shell.openExternal(url).catch((error: unknown) => console.warn('A link could not be opened:', error))
      return { action: 'deny' }
    })
    contents.on('will-navigate', stayOnOwnPages)
    contents.on('will-redirect', stayOnOwnPages)
    contents.on('will-attach-webview', (event) => event.preventDefault())
  })

  // `session.defaultSession` cannot be used before the application is ready, so these two handlers
  // wait while the listener above is registered at once.
  void app.whenReady().then(() => {
    session.defaultSession.setPermissionRequestHandler((contents, permission, answer, details) =>
      answer(grantsRequest(permission, details, contents?.getURL() ?? '', location)),
    )
    session.defaultSession.setPermissionCheckHandler((contents, permission, _origin, details) =>
      passesCheck(permission, details, contents?.getURL() ?? '', location),
    )
  })
}

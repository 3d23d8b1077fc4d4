/*
 * Builds the operator's window, the display tracking and the deep links as one bundle, and
 * attaches that bundle to Electron's events, menu and request channels. The bundle is made before
 * the library is open, so its parts reach the services through closures over `life.running()`,
 * which throws when called too early. The other functions take the bundle apart again;
 * `openDesktop` asks for the running services at once and therefore has to wait until the library
 * is open.
 */
import { app, ipcMain, nativeTheme, powerMonitor, screen } from 'electron'
import { REQUEST_CHANNELS } from '#bridge/channel-names.ts'
import { type Locale, resolveLocale, translator, type Translator } from '#i18n/index.ts'
import { handleMediaProtocol, registerMediaScheme } from '../media/scheme.ts'
import { hardenWebContents } from '../security/harden.ts'
import type { RendererLocation } from '../security/trust.ts'
import { RENDERER_DIR } from '../shell/bundle.ts'
import { carryOnAfterErrors, setApplicationMenu, showIdentity } from '../shell/desktop.ts'
import { DisplayTracker } from '../shell/displays.ts'
import { devEnv, registerDeepLinkScheme } from '../shell/launch.ts'
import { OperatorWindow } from '../shell/operator-window.ts'
import { DeepLinks, findDeepLink } from './deep-links.ts'
import type { Lifetime } from './lifetime.ts'

/** The operator's window and the desktop around it. It exists before the library is open. */
export interface Desk {
  life: Lifetime
  location: RendererLocation
  mainLocale: () => Locale
  mainT: () => Translator
  operator: OperatorWindow
  displays: DisplayTracker
  deepLinks: DeepLinks
}

export function createDesk(life: Lifetime): Desk {
  const { running } = life
  const { quitting } = life.quit
  const location = { devUrl: devEnv.ORVANTA_DEV_SERVER_URL || null, rendererDir: RENDERER_DIR }
  // Worked out afresh at each call, so a newly saved locale counts at once. While the services do
  // not exist, or no locale is stored, the system's locale decides.
  const mainLocale = () =>
    resolveLocale(life.services?.repo.getSetting<string | null>('locale', null) ?? app.getLocale())
  const mainT = () => translator(mainLocale())
  // The window and the tracker refer to each other, and `displays` is declared only below. This
  // works because the closures run later: calling `opened` or `moved` from inside the constructor
  // would throw.
  const operator: OperatorWindow = new OperatorWindow({
    location,
    mainT,
    quitting,
    uiTheme: () => running().repo.getAppSettings().uiTheme,
    state: () => running().controller.state(),
    opened: () => displays.operatorWindowOpened(),
    moved: () => displays.operatorWindowMoved(),
  })
  const displays = new DisplayTracker({
    screen,
    operatorBounds: () => operator.window?.getBounds() ?? null,
    // Once a quit has begun the outputs are being taken down, so a display change must not reach
    // them any more.
    displaysChanged: () => quitting() || running().outputs.displaysChanged(),
  })
  const deepLinks = new DeepLinks({ operator, cloud: () => running().cloud })
  return { life, location, mainLocale, mainT, operator, displays, deepLinks }
}

export function listenToDesktop({ deepLinks }: Desk): void {
  // Listening to this event turns off Electron's own quit on the last closed window, so other
  // platforms than macOS have to quit here explicitly.
  app.on('window-all-closed', () => process.platform === 'darwin' || app.quit())
  app.on('second-instance', (_event, argv) => deepLinks.secondLaunch(argv))
  app.on('open-url', (event, url) => {
    event.preventDefault()
    deepLinks.deliverDeepLink(url)
  })
  registerDeepLinkScheme()
  // A link that started the program stands among its arguments. The app is not ready yet, so the
  // link is only stored until `appIsReady` processes it.
  deepLinks.deliverDeepLink(findDeepLink(process.argv))
}

/** Before any page exists: what pages may load, and that only the operator's may ask for anything. */
export function guardPages({ life: { router }, location, operator }: Desk): void {
  registerMediaScheme()
  hardenWebContents(location)
  // A function, because the window may not exist yet or may be another one by the time a request
  // arrives.
  router.configureIpcTrust({ location, senders: () => [operator.window?.webContents] })
  for (const channel of REQUEST_CHANNELS) {
    ipcMain.handle(channel, (event, ...args: unknown[]) => router.answer(channel, event, args))
  }
}

/**
 * Labels are translated while the menu is built, so it has to be built again after the locale
 * changes.
 */
export function buildMenu({ life, operator, mainT }: Desk): void {
  setApplicationMenu(mainT(), function checkForUpdates() {
    operator.openSettings('updates')
    void life.running().updater.check()
  })
}

export function openDesktop(desk: Desk): void {
  const { life, operator, displays, deepLinks } = desk
  const { media, fonts, cloud, updater } = life.running()
  handleMediaProtocol(media, (hash) => fonts.resolve(hash))
  buildMenu(desk)
  nativeTheme.on('updated', operator.refreshTitleBarOverlay)
  showIdentity()

  carryOnAfterErrors()
  operator.open()
  screen.on('display-added', displays.screensChanged)
  screen.on('display-removed', displays.screensChanged)
  screen.on('display-metrics-changed', displays.screensChanged)

  // The cloud starts after the window has been told to open, and only the deep links wait for it,
  // so a slow connection does not hold up the desktop.
  void deepLinks.appIsReady(cloud.start())
  powerMonitor.on('resume', () => life.quit.quitting() || updater.resumed())
  app.on('activate', () => operator.open())
}

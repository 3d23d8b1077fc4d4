// The whole program, in the order in which it comes to life. It holds no rules: each service keeps its own.
import { app, ipcMain, nativeTheme, net, powerMonitor, screen, systemPreferences } from 'electron'
import { REQUEST_CHANNELS } from '#bridge/channel-names.ts'
import { targetOf } from '#core/outputs/config.ts'
import { resolveLocale, translator } from '#i18n/index.ts'
import type { MainContext } from './context.ts'
import { registerCalvestaIpc } from './ipc/calvesta.ts'
import { registerCameraIpc } from './ipc/camera.ts'
import { registerLibraryIpc } from './ipc/library.ts'
import { registerMacrosIpc } from './ipc/macros.ts'
import { registerMediaIpc } from './ipc/media.ts'
import { registerOutputsIpc } from './ipc/outputs.ts'
import { registerPresentationIpc } from './ipc/presentation.ts'
import { RequestRouter } from './ipc/router.ts'
import { registerUpdaterIpc } from './ipc/updater.ts'
import { handleMediaProtocol, registerMediaScheme } from './media/scheme.ts'
import { createOutputSinks } from './outputs/sinks.ts'
import { skipOlderStates } from '#core/show/skip-older-states.ts'
import { hardenWebContents } from './security/harden.ts'
import { RENDERER_DIR, startWorker } from './shell/bundle.ts'
import { DeepLinks, findDeepLink } from './shell/deep-links.ts'
import * as desktop from './shell/desktop.ts'
import { DisplayTracker } from './shell/displays.ts'
import { inLastFolder } from './shell/last-folder.ts'
import { devEnv, registerDeepLinkScheme } from './shell/launch.ts'
import { openLibrary } from './shell/open-library.ts'
import { OperatorWindow } from './shell/operator-window.ts'
import { OPTIONAL_SERVICES as optional } from './shell/optional-services.ts'
import { OrderlyQuit } from './shell/quit.ts'
import { runIntent } from './shell/run-intent.ts'
import { onLiveChange, recordLaunch, runFinalShutdown, type Services } from './shell/services.ts'
import { createShow, standbyOnLaunch, storedOutputs } from './shell/show.ts'
import { TurnMemos } from './shell/turn-memos.ts'

/** The outputs wait for the operator page's first running order, so that it paints first, but no longer than this. */
const OUTPUTS_START_FALLBACK_MS = 2000

export function runProgram(): void {
  const location = { devUrl: devEnv.ORVANTA_DEV_SERVER_URL || null, rendererDir: RENDERER_DIR }
  const storageReady = Promise.withResolvers<void>()
  const outputsStarted = Promise.withResolvers<void>()
  const router = new RequestRouter()
  const memos = new TurnMemos()
  let services: Services | undefined
  let booting: Promise<void> | undefined
  let outputsStarting = false
  let hasRunningOrder = false

  function running(): Services {
    if (!services) throw new Error('The library is not open yet')
    return services
  }

  const mainLocale = () =>
    resolveLocale(services?.repo.getSetting<string | null>('locale', null) ?? app.getLocale())
  const mainT = () => translator(mainLocale())

  const { quitting, finalShutdown } = new OrderlyQuit({
    app,
    async shutDown() {
      // A library that is being opened is finished first and then closed like any other.
      await booting
      if (services) await runFinalShutdown(services, () => router.close())
    },
  })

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
    displaysChanged: () => quitting() || running().outputs.displaysChanged(),
  })

  const deepLinks = new DeepLinks({ operator, cloud: () => services?.cloud })
  app.on('second-instance', (_event, argv) => deepLinks.secondLaunch(argv))
  app.on('open-url', (event, url) => {
    event.preventDefault()
    deepLinks.deliverDeepLink(url)
  })
  registerDeepLinkScheme()
  deepLinks.deliverDeepLink(findDeepLink(process.argv))

  registerMediaScheme()
  hardenWebContents(location)
  router.configureIpcTrust({ location, senders: () => [operator.window?.webContents] })
  for (const channel of REQUEST_CHANNELS) {
    ipcMain.handle(channel, (event, ...args: unknown[]) => router.answer(channel, event, args))
  }

  const ctx: MainContext = {
    get repo() {
      return running().repo
    },
    get media() {
      return running().media
    },
    get fonts() {
      return running().fonts
    },
    get controller() {
      return running().controller
    },
    get outputs() {
      return running().outputs
    },
    storageReady: storageReady.promise,
    outputsStarted: outputsStarted.promise,
    handle: router.handle,
    notify: operator.notify,
    mainWindow: () => operator.window,
    quitting,
    mainLocale,
    mainT,
    runIntent: (intent) => runIntent(ctx, intent),
    runningOrder: () => ctx.controller.items.filter((item) => !item.standby),
    invalidateTurn: memos.invalidateTurn,
    showSave: (options) => desktop.showSave(operator.window, options),
    startWorker,
    userFolder: (name) => app.getPath(name),
    showOpen: (options) =>
      inLastFolder(ctx.repo, (folder) => desktop.showOpen(operator.window, options, folder)),
  }
  const sinks = createOutputSinks({
    location,
    mainT,
    quitting,
    mainWindow: ctx.mainWindow,
    remote: () => remoteControl?.remote ?? null,
  })

  registerLibraryIpc(ctx, {
    settingsSaved(settings) {
      if (settings.updateChannel) running().updater?.channelChanged()
      if ('locale' in settings) {
        buildMenu()
        // Only stage pages carry captions, and a live projection must not flash.
        sinks.reloadStagePages(
          new Set(ctx.outputs.configs.filter(({ kind }) => kind === 'stage').map(({ id }) => id)),
        )
      }
      if (settings.uiTheme) operator.refreshTitleBarOverlay()
    },
  })
  registerMediaIpc(ctx)
  registerCameraIpc(ctx, process.platform === 'darwin' ? systemPreferences : null)
  optional.registerImportIpc?.(ctx)
  const recordUsage = optional.registerUsageIpc?.(ctx)
  const macros = registerMacrosIpc(ctx)
  const remoteControl = optional.registerRemoteIpc?.(ctx, macros)
  if (optional.createUpdater) {
    registerUpdaterIpc(ctx, {
      updater: () => ctx.storageReady.then(() => running().updater!),
      isLive: () => ctx.controller.snapshotState.isLive,
      finalShutdown,
      quit: () => app.quit(),
      openExternal: desktop.openFixedAddress,
    })
  }
  registerPresentationIpc(ctx, {
    published() {
      remoteControl?.remote.broadcast('items', ctx.runningOrder())
      if (!hasRunningOrder) setImmediate(startShow)
      hasRunningOrder = true
    },
  })
  registerOutputsIpc(ctx, displays.listDisplays)
  if (optional.createCalvestaService)
    registerCalvestaIpc(ctx, () => ctx.storageReady.then(() => running().cloud!))
  ctx.handle('calvesta-renderer-ready', () => {
    operator.pageListens()
    deepLinks.processDeepLink()
    return true
  })

  app.on('window-all-closed', () => process.platform === 'darwin' || app.quit())
  void app.whenReady().then(() => {
    if (!quitting()) booting = initStorage().then(openDesktop).catch(desktop.exitForLackOfLibrary)
  })

  async function initStorage(): Promise<void> {
    const storage = await openLibrary(app.getPath('userData'), (url, init) => net.fetch(url, init))
    const show = createShow(storage, {
      memos,
      displays,
      remoteControl,
      createWindow: sinks.create,
      notify: ctx.notify,
      outputsChanged: (snapshot) => outputsStarting && ctx.notify('outputs-changed', snapshot),
    })
    services = { ...storage, ...show, remoteControl }
    if (recordUsage) show.controller.onChange(skipOlderStates(recordUsage))
    show.controller.onChange(macros.runItemMacro)

    services.cloud = optional.createCalvestaService?.(ctx, {
      openExternal: desktop.openCheckedAddress,
      onDataChanged: () => ctx.notify('library-changed'),
      onStatus(status) {
        ctx.notify('calvesta-status', status)
        if (status.state === 'connected') deepLinks.processDeepLink()
      },
    })
    const justUpdatedFrom = recordLaunch(storage.repo, app.getVersion())
    services.updater = optional.createUpdater?.(ctx, { justUpdatedFrom })
    show.controller.onChange(
      skipOlderStates(onLiveChange((isLive) => running().updater?.liveChanged(isLive))),
    )
    storageReady.resolve()
  }

  function openDesktop(): void {
    if (quitting()) return
    const { media, fonts, cloud, updater } = running()
    handleMediaProtocol(media, (hash) => fonts.resolve(hash))
    buildMenu()
    nativeTheme.on('updated', operator.refreshTitleBarOverlay)
    desktop.showIdentity()
    if (storedOutputs(ctx).some((output) => output.enabled && targetOf(output) === 'display'))
      sinks.hideDock()

    operator.open()
    screen.on('display-added', displays.screensChanged)
    screen.on('display-removed', displays.screensChanged)
    screen.on('display-metrics-changed', displays.screensChanged)
    setTimeout(startOutputs, OUTPUTS_START_FALLBACK_MS)

    void deepLinks.appIsReady(cloud?.start())
    powerMonitor.on('resume', () => quitting() || updater?.resumed())
    app.on('activate', () => operator.open())
  }

  function buildMenu(): void {
    const { updater } = running()
    function checkForUpdates(): void {
      operator.openSettings('updates')
      void updater?.check()
    }
    desktop.setApplicationMenu(mainT(), updater && checkForUpdates)
  }

  /** With the first running order. On a slow computer the outputs have given up waiting for it, but standby has not. */
  function startShow(): void {
    startOutputs()
    if (!quitting()) standbyOnLaunch(ctx)
  }

  function startOutputs(): void {
    if (outputsStarting || quitting()) return
    outputsStarting = true
    try {
      running().updater?.start()
      ctx.outputs.setOutputs(storedOutputs(ctx))
    } catch (error) {
      console.error('[outputs] start failed', error)
    }
    outputsStarted.resolve()
  }
}

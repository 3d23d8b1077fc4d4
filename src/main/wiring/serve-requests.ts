/*
 * Registers the handlers for everything the pages may ask, and returns the parts that the services
 * are joined to once they exist. It runs before the library is open, so updater and cloud are
 * handed over as functions that wait for it. Some requests also have effects elsewhere: saved
 * settings refresh the menu, stage pages and title bar, a published running order goes to the
 * remote and starts the outputs, and a listening page releases a waiting deep link.
 */
import { app, systemPreferences } from 'electron'
import type { AppSettings } from '#core/settings/settings.ts'
import { skipOlderStates } from '#core/show/skip-older-states.ts'
import type { MainContext } from '../context.ts'
import { registerCalvestaIpc } from '../ipc/calvesta.ts'
import { registerCameraIpc } from '../ipc/camera.ts'
import { registerImportIpc } from '../ipc/import.ts'
import { registerLibraryIpc } from '../ipc/library.ts'
import { registerMacrosIpc } from '../ipc/macros.ts'
import { registerMediaIpc } from '../ipc/media.ts'
import { registerOutputsIpc } from '../ipc/outputs.ts'
import { registerPresentationIpc } from '../ipc/presentation.ts'
import { registerRemoteIpc, type RemoteControl } from '../ipc/remote.ts'
import { registerUpdaterIpc } from '../ipc/updater.ts'
import { registerUsageIpc } from '../ipc/usage.ts'
import type { StateListener } from '../presentation/controller.ts'
import { LAN_DIR, RENDERER_DIR } from '../shell/bundle.ts'
import { openFixedAddress } from '../shell/desktop.ts'
import { buildMenu, type Desk } from './desk.ts'
import type { OutputsStart } from './outputs-start.ts'

/** What the handlers bring that the services must be joined to. */
export interface Served {
  remoteControl: RemoteControl
  stateListeners: StateListener[]
}

/**
 * `settings` holds just the keys that were saved. The locale is tested with `in` because null is a
 * real choice there, meaning the system's language, and a plain truth test would miss it.
 */
function settingsSaved(desk: Desk, settings: Partial<Record<keyof AppSettings, unknown>>): void {
  const { updater, outputs, sinks } = desk.life.running()
  if (settings.updateChannel) updater.channelChanged()
  if ('locale' in settings) {
    buildMenu(desk)
    // Only stage pages carry captions, and a live projection must not flash.
    sinks.reloadStagePages(
      new Set(outputs.configs.filter(({ kind }) => kind === 'stage').map(({ id }) => id)),
    )
  }
  if (settings.uiTheme) desk.operator.refreshTitleBarOverlay()
}

/** Gives every request its handler. The page may ask before the library is open: each handler waits for that. */
export function serveRequests(ctx: MainContext, desk: Desk, outputsStart: OutputsStart): Served {
  const { life } = desk
  // `storageReady` resolves after the services are set and the sweep has settled, so `running`
  // cannot throw here and no handler writes into a folder that is still being swept.
  const services = () => life.storageReady.then(life.running)

  registerLibraryIpc(ctx, { settingsSaved: (settings) => settingsSaved(desk, settings) })
  registerMediaIpc(ctx)
  registerCameraIpc(ctx, process.platform === 'darwin' ? systemPreferences : null)
  registerImportIpc(ctx)
  const recordUsage = registerUsageIpc(ctx)
  // Registered before the remote, which takes the macros as an argument.
  const macros = registerMacrosIpc(ctx)
  const remoteControl = registerRemoteIpc(ctx, macros, { rendererDir: RENDERER_DIR, lanDir: LAN_DIR })
  registerPresentationIpc(ctx, {
    published() {
      // Sent at every publication, whereas `outputsStart.published` acts on the first one alone.
      remoteControl.remote.broadcast('items', ctx.runningOrder())
      outputsStart.published()
    },
  })
  registerOutputsIpc(ctx, desk.displays.listDisplays)
  registerUpdaterIpc(ctx, {
    updater: async () => (await services()).updater,
    isLive: () => ctx.controller.snapshotState.isLive,
    finalShutdown: life.quit.finalShutdown,
    quit: () => app.quit(),
    openExternal: openFixedAddress,
  })
  registerCalvestaIpc(ctx, async () => (await services()).cloud)
  // The order matters: `processDeepLink` returns without doing anything while the operator's
  // `rendererReady` is false, so the page is reported first.
  ctx.handle('calvesta-renderer-ready', () => {
    desk.operator.pageListens()
    desk.deepLinks.processDeepLink()
    return true
  })

  return { remoteControl, stateListeners: [skipOlderStates(recordUsage), macros.runItemMacro] }
}

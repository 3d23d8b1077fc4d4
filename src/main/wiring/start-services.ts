/*
 * Opens the library, builds the show, the cloud service and the updater on it, and returns them as
 * one object. The handlers registered earlier supply the remote control and the state listeners,
 * which are joined to the new controller here. Cloud, updater and outputs are only created; their
 * starting is left to the desktop and to `OutputsStart`.
 */
import { app, net } from 'electron'
import { skipOlderStates } from '#core/show/skip-older-states.ts'
import { createCalvestaService } from '../calvesta/create.ts'
import type { MainContext } from '../context.ts'
import { createOutputSinks } from '../outputs/sinks.ts'
import { keepScreensOn, openCheckedAddress } from '../shell/desktop.ts'
import { createUpdater } from '../updater/create-updater.ts'
import type { Desk } from './desk.ts'
import { openLibrary } from './open-library.ts'
import type { OutputsStart } from './outputs-start.ts'
import type { Served } from './serve-requests.ts'
import { onLiveChange, recordLaunch, type Services } from './services.ts'
import { createShow } from './show.ts'
import { TurnMemos } from './turn-memos.ts'

/** Opens the library and builds what stands on it. Nothing is on screen or on the network yet. */
export async function startServices(
  ctx: MainContext,
  desk: Desk,
  { remoteControl, stateListeners }: Served,
  outputsStart: OutputsStart,
): Promise<Services> {
  const { mainT, mainLocale, mainWindow, quitting, notify } = ctx
  // Electron's `net.fetch` goes through Chromium's network stack, so the system's proxy settings
  // apply to font downloads too.
  const library = await openLibrary(app.getPath('userData'), (url, init) => net.fetch(url, init))
  const { repo } = library
  const memos = new TurnMemos()
  const sinks = createOutputSinks({
    location: desk.location,
    mainT,
    quitting,
    mainWindow,
    remote: () => remoteControl.remote,
  })
  const { controller, outputs } = createShow(library, {
    memos,
    displays: desk.displays,
    remoteControl,
    createWindow: sinks.create,
    notify,
    // Changes made before the outputs have begun are not reported to the page.
    outputsChanged: (snapshot) => outputsStart.hasBegun && notify('outputs-changed', snapshot),
  })
  const cloud = createCalvestaService(
    { repo, mainT, mainLocale },
    {
      openExternal: openCheckedAddress,
      onDataChanged: () => notify('library-changed'),
      onStatus(status) {
        notify('calvesta-status', status)
        // A link is held back while the state is 'connecting', and put back when the sign-in is
        // missing, so a new connection is the moment to try it again.
        if (status.state === 'connected') desk.deepLinks.processDeepLink()
      },
    },
  )
  // `recordLaunch` also stores the current version, so it may run only once per launch: going from
  // 1.0 to 1.1 it answers 1.0, and a second call would answer undefined.
  const updater = createUpdater(
    { repo, controller, notify },
    { justUpdatedFrom: recordLaunch(repo, app.getVersion()) },
  )

  for (const listener of stateListeners) controller.onChange(listener)
  // Starts from "not live", so an idle first state triggers nothing. The states live, live, idle
  // lead to two calls, one with true and one with false.
  controller.onChange(
    skipOlderStates(
      onLiveChange((isLive) => {
        keepScreensOn(isLive)
        updater.liveChanged(isLive)
      }),
    ),
  )
  // The shutdown calls this as a bare function, so it must work without being called on the
  // operator.
  const { leavePage } = desk.operator
  return { ...library, memos, sinks, controller, outputs, remoteControl, cloud, updater, leavePage }
}

/*
 * Creates the presentation controller and the output manager and ties them together. The
 * controller reads settings, themes and props through memos that last one turn, so resolving a
 * state several times costs one read of each. Its changes flow to the pages, then to the remote
 * and last to the outputs; in the other direction the outputs can take the controller off air or
 * resume it.
 */
import { targetOf } from '#core/outputs/config.ts'
import type { MainContext } from '../context.ts'
import type { RemoteControl } from '../ipc/remote.ts'
import { OutputManager, type OutputManagerDeps } from '../outputs/manager.ts'
import { installedNdi } from '../outputs/ndi/installed.ts'
import { ndiProbeResult } from '../outputs/ndi/module.ts'
import { PresentationController } from '../presentation/controller.ts'
import type { DisplayTracker } from '../shell/displays.ts'
import type { Library } from './open-library.ts'
import type { TurnMemos } from './turn-memos.ts'

export interface ShowDeps extends Pick<MainContext, 'notify'> {
  memos: TurnMemos
  displays: Pick<DisplayTracker, 'listDisplays' | 'operatorDisplayId'>
  createWindow: OutputManagerDeps['createWindow']
  remoteControl: RemoteControl
  outputsChanged: OutputManagerDeps['changed']
}

export interface Show {
  controller: PresentationController
  outputs: OutputManager
}

/** Joins the controller to the library that it reads and to the receivers that it feeds. */
export function createShow({ repo, fonts }: Pick<Library, 'repo' | 'fonts'>, deps: ShowDeps): Show {
  const { memos, displays, remoteControl, notify } = deps
  // The memo is keyed by the function passed in, and a value already read stays for the rest of
  // the turn unless `invalidateTurn` is called after a write.
  const settings = memos.perTurn(repo.getAppSettings)
  const themes = memos.perTurn(() => ({
    themes: repo.listThemes(),
    activeThemeId: repo.getSetting('activeThemeId', '') || null,
  }))

  const controller = new PresentationController(
    {
      themes,
      // These two are asked for at each use, so a saved setting takes effect without a new
      // controller. The transition below is read once, when the controller is built.
      videoOnBlack: () => settings().videoOnBlack,
      crossItems: () => settings().crossItemsOnNext,
      props: memos.perTurn(repo.listProps),
    },
    repo.getAppSettings().transition,
  )

  const outputs = new OutputManager({
    createWindow: deps.createWindow,
    displays: displays.listDisplays,
    operatorDisplayId: displays.operatorDisplayId,
    isLive: () => controller.snapshotState.isLive,
    baseState: () => controller.state(),
    themes: () => themes().themes,
    customFonts: () => fonts.list(),
    // The outputs call this when they end the show themselves, so the operator page is told in
    // addition to the state change.
    goOffAir() {
      controller.goOffAir()
      notify('presentation-window-closed')
    },
    resumeLive: () => controller.resumeLive(),
    changed: deps.outputsChanged,
    now: Date.now,
    // Says why an output cannot work at present. With NDI not installed an NDI output gives
    // 'ndi-unavailable', a browser output gives 'server-off' while the remote is stopped, and
    // other targets give null.
    targetIssue(output) {
      if (targetOf(output) === 'ndi' && !installedNdi()) return 'ndi-unavailable'
      return targetOf(output) === 'browser' && !remoteControl.remote.running ? 'server-off' : null
    },
    ndiAvailable: ndiProbeResult,
    browserBaseUrls: () => remoteControl.browserBaseUrls(),
  })

  controller.onChange(function broadcastState(state) {
    notify('presentation-state', state)
    remoteControl.remote.broadcast('state', state)
    // Last, because it may take the show off air, and this state must not overtake that newer one.
    outputs.update(state)
  })
  return { controller, outputs }
}

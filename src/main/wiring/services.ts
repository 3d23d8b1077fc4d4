import type { PresentationState } from '#core/show/state.ts'
import type { CalvestaService } from '../calvesta/service.ts'
import type { Repository } from '../db/repository.ts'
import type { RemoteControl } from '../ipc/remote.ts'
import type { createOutputSinks } from '../outputs/sinks.ts'
import type { OperatorWindow } from '../shell/operator-window.ts'
import type { Updater } from '../updater/updater.ts'
import type { Library } from './open-library.ts'
import type { Show } from './show.ts'
import type { TurnMemos } from './turn-memos.ts'

/** Everything that lives from the opening of the library to the end of the process. */
export interface Services extends Library, Show {
  memos: TurnMemos
  sinks: ReturnType<typeof createOutputSinks>
  remoteControl: RemoteControl
  cloud: CalvestaService
  updater: Updater
  leavePage: OperatorWindow['leavePage']
}

/** Records this launch's version, and answers the previous launch's when that was another. */
export function recordLaunch(repo: Repository, version: string): string | undefined {
  const previous = repo.getSetting<string | null>('lastRunVersion', null)
  if (previous === version) return undefined
  repo.setSetting('lastRunVersion', version)
  return previous ?? undefined
}

export function onLiveChange(liveChanged: (isLive: boolean) => void): (state: PresentationState) => void {
  let wasLive = false
  return ({ isLive }) => {
    if (isLive === wasLive) return
    wasLive = isLive
    liveChanged(isLive)
  }
}

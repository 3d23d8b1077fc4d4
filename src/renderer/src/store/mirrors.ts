// What the main process owns. The window shows it and never changes it.
import { primaryOutputAspect } from '#core/outputs/primary-output.ts'
import type { OutputsSnapshot } from '#core/outputs/status.ts'
import type { RemoteServerStatus } from '#core/remote/server.ts'
import type { PresentationState } from '#core/show/state.ts'
import { shareStructure } from '../utils/data/structural-share.ts'
import { dismissNoDisplay } from './no-display.ts'
import { getState, setState } from './state.ts'

/** The item that the slide grid turns to. Moving within an item never changes the selection. */
function followedItemId(before: PresentationState, { isLive, program, preview }: PresentationState) {
  if (isLive && program && program.itemId !== before.program?.itemId) return program.itemId
  return preview && preview.itemId !== before.preview?.itemId ? preview.itemId : null
}

export function setPresentationState(received: PresentationState): void {
  const { presentation: before, serviceItems } = getState()
  const presentation = shareStructure(before, received)
  const { isLive, isBlack, timers, stageMessage } = presentation
  const followed = followedItemId(before, presentation)
  setState({
    presentation,
    isLive,
    isBlack,
    timers,
    stageMessage,
    ...(serviceItems.some(({ id }) => id === followed) && { selectedItemId: followed, previewItem: null }),
  })
}

export function setOutputs(snapshot: OutputsSnapshot): void {
  setState({
    outputs: shareStructure(getState().outputs, snapshot),
    outputAspectRatio: primaryOutputAspect(snapshot),
  })
  if (snapshot.canGoLive) dismissNoDisplay()
}

export function setRemoteStatus({
  enabled,
  port,
  urls,
}: Pick<RemoteServerStatus, 'enabled' | 'port' | 'urls'>): void {
  // A stopped server has no port, and the stored one stays.
  setState(({ remotePort }) => ({ remoteEnabled: enabled, remotePort: port || remotePort, remoteUrls: urls }))
}

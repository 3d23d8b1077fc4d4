import { setOutputs } from '../../store/mirrors.ts'
import { getState } from '../../store/state.ts'
import { serialQueue } from '../../utils/data/serial-queue.ts'
import type { ListChange } from './changes.ts'

const inTurn = serialQueue()

/**
 * Every save sends the whole list, so one that set out before the previous answer would undo the previous change.
 * Saves therefore go one after another, each applied to the newest snapshot; the first goes at once.
 */
export const saveOutputs = (change: ListChange): Promise<void> =>
  inTurn(async () => {
    const snapshot = getState().outputs
    const outputs = snapshot && change(snapshot.outputs)
    if (outputs) setOutputs(await window.api.outputsSave(outputs))
  })

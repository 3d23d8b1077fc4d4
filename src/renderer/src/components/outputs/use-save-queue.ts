import { useLayoutEffect, useRef, useState } from 'react'
import type { OutputsSnapshot } from '#core/outputs/status.ts'
import { serialQueue } from '../../utils/data/serial-queue.ts'
import { useLatest } from '../../utils/hooks/use-latest.ts'
import type { ListChange } from './changes.ts'
import type { OutputsEnvironment } from './environment.ts'

/**
 * Every save sends the whole list, so one that set out before the previous answer would undo the previous change.
 * Saves therefore go one after another, each applied to the newest snapshot; the first goes at once.
 */
export function useSaveQueue(
  snapshot: OutputsSnapshot | null,
  { api, setOutputs }: Pick<OutputsEnvironment, 'api' | 'setOutputs'>,
  onFailure: (error: unknown) => void,
): (change: ListChange) => Promise<void> {
  const newest = useRef(snapshot)
  const [inTurn] = useState(serialQueue)
  const fail = useLatest(onFailure)
  useLayoutEffect(() => {
    newest.current = snapshot
  }, [snapshot])

  async function send(change: ListChange): Promise<void> {
    const outputs = newest.current && change(newest.current.outputs)
    if (!outputs) return
    // Kept here too: the next save sets out before the answer has come back as a prop.
    newest.current = await api.outputsSave(outputs)
    setOutputs(newest.current)
  }

  return (change) => inTurn(() => send(change).catch(fail))
}

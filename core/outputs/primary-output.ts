import { CANVAS_HEIGHT, CANVAS_WIDTH } from '../canvas.ts'
import { targetOf, type OutputConfig } from './config.ts'
import type { OutputsSnapshot, OutputStatus } from './status.ts'

/** The output that the operator's monitors mirror. */
export function primaryOutput(snapshot: OutputsSnapshot | null): OutputConfig | null {
  const enabled = snapshot?.outputs.filter((output) => output.enabled) ?? []
  return enabled.find(({ kind }) => kind === 'audience') ?? enabled[0] ?? null
}

export function statusOf(snapshot: OutputsSnapshot | null, id: string): OutputStatus | null {
  return snapshot?.status.find((status) => status.id === id) ?? null
}

/** An output of another target may still remember a display, which says nothing of its shape. */
export function primaryOutputAspect(snapshot: OutputsSnapshot | null): number {
  const output = primaryOutput(snapshot)
  const status = output && targetOf(output) === 'display' ? statusOf(snapshot, output.id) : null
  const bounds = snapshot?.displays.find(({ id }) => id === status?.displayId)?.bounds
  return bounds && bounds.width > 0 && bounds.height > 0
    ? bounds.width / bounds.height
    : CANVAS_WIDTH / CANVAS_HEIGHT
}

import { targetOf, type OutputConfig } from './config.ts'
import type { DisplayInfo, OutputIssue } from './status.ts'

export type PlacementIssue = Exclude<OutputIssue, 'crashed'>

export interface Placement {
  displayId: number | null
  issue: PlacementIssue | null
}

/** Why a window, NDI or browser-source output cannot run now. */
export type TargetCheck = (output: OutputConfig) => PlacementIssue | null

/** Chosen displays are served before automatic outputs; the operator's display is never covered. */
export function placeOutputs(
  outputs: readonly OutputConfig[],
  displays: readonly DisplayInfo[],
  operatorDisplayId: number | null,
  targetIssue: TargetCheck = () => null,
): Map<string, Placement> {
  const taken = new Set<number>()

  function claim(displayId: number): Placement {
    if (!displays.some(({ id }) => id === displayId)) return { displayId, issue: 'display-missing' }
    if (displayId === operatorDisplayId) return { displayId, issue: 'operator-display' }
    if (taken.has(displayId)) return { displayId, issue: 'conflict' }
    taken.add(displayId)
    return { displayId, issue: null }
  }

  function placeAsChosen(output: OutputConfig): Placement | null {
    if (!output.enabled) return { displayId: output.displayId, issue: 'disabled' }
    if (targetOf(output) !== 'display') return { displayId: null, issue: targetIssue(output) }
    return output.displayId === null ? null : claim(output.displayId)
  }

  function placeAutomatically({ kind }: OutputConfig): Placement {
    // A confidence monitor or a key colour must never land on the projector by accident.
    if (kind !== 'audience') return { displayId: null, issue: 'needs-display' }
    const free = displays.find(({ id }) => id !== operatorDisplayId && !taken.has(id))
    return free ? claim(free.id) : { displayId: null, issue: 'no-display' }
  }

  const chosen = outputs.map(placeAsChosen)
  return new Map(outputs.map((output, index) => [output.id, chosen[index] ?? placeAutomatically(output)]))
}

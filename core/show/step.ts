import type { MachineContext, Outcome } from './machine.ts'
import { holdsOtherCue, putOnProgram } from './program.ts'
import { type Direction, findItem, lastRef, navigateRef, refsEqual, validRef } from './refs.ts'
import type { PresentationSnapshot } from './snapshot.ts'

/** Next, previous, first and last move the program while live, and only the cue while off air. */
export function step(
  snapshot: PresentationSnapshot,
  context: MachineContext,
  direction: Direction,
  now?: number,
): Outcome {
  const cue = validRef(context, snapshot.preview)
  const program = validRef(context, snapshot.program)
  // A song can be paginated into fewer pages while its last one is on air: the show is still in that song.
  const endOfItem = lastRef(findItem(context, snapshot.program))
  const base = (snapshot.isLive ? (program ?? cue) : (cue ?? program)) ?? endOfItem
  const target = navigateRef(context, base, direction)
  if (!target) return 'empty-playlist'
  if (!snapshot.isLive) return { ...snapshot, preview: target }
  // Next takes the cue when nothing is on program, and a cue in another item when this one is over.
  const cueIsDue = !program || (refsEqual(target, program) && holdsOtherCue(snapshot, context, program))
  return putOnProgram(snapshot, context, direction === 'next' && cue && cueIsDue ? cue : target, now)
}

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
  // When an item loses its last slide while that is on air, the show stands just behind what is left of it.
  const behind = program ? null : lastRef(findItem(context, snapshot.program))
  const here = program ?? behind
  const base = snapshot.isLive ? (here ?? cue) : (cue ?? here)
  const target =
    behind && base === behind && direction === 'prev' ? behind : navigateRef(context, base, direction)
  if (!target) return 'empty-playlist'
  if (!snapshot.isLive) return { ...snapshot, preview: target }
  // Next takes the cue when nothing is on program, and a cue in another item when this one is over.
  const cueIsDue = !program || (refsEqual(target, program) && holdsOtherCue(snapshot, context, program))
  return putOnProgram(snapshot, context, direction === 'next' && cue && cueIsDue ? cue : target, now)
}

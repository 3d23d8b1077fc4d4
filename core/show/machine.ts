import type { PlaylistItem } from '../running-order/playlist.ts'
import { sameValue } from '../same-value.ts'
import type { PresentError } from './result.ts'
import type { Layers, PresentationSnapshot } from './snapshot.ts'

/** What the rules of the show resolve against. */
export interface MachineContext {
  /** With the standby item, when there is one. */
  playlist: readonly PlaylistItem[]
  activeThemeId: string | null
  /** Next and previous may leave the item on program. */
  crossItems: boolean
}

export interface ReduceResult {
  /** The very snapshot that was given, unless `changed`. */
  state: PresentationSnapshot
  changed: boolean
  error?: PresentError
}

/** What a rule answers: the snapshot it wants, or why it refuses. */
export type Outcome = PresentationSnapshot | PresentError

export function withLayers(snapshot: PresentationSnapshot, layers: Partial<Layers>): PresentationSnapshot {
  return { ...snapshot, layers: { ...snapshot.layers, ...layers } }
}

/** The only place where `rev` rises: what changes nothing is never broadcast. */
export function commitSnapshot(before: PresentationSnapshot, after: PresentationSnapshot): ReduceResult {
  return sameValue(before, after)
    ? { state: before, changed: false }
    : { state: { ...after, rev: before.rev + 1 }, changed: true }
}

/*
 * Works out queue edits without changing the given queue, so that the caller can store the
 * returned rows and index together.
 */
import { isMediaHash } from '#core/ids.ts'
import { clamp } from '#core/numbers.ts'
import { MAX_QUEUE, type RepeatMode } from './prefs.ts'

/** Every edit keeps `index` on the track that is loaded; -1 is none. */
export interface Queue {
  queue: string[]
  index: number
}

export function withInserted({ queue, index }: Queue, hashes: readonly string[], at = queue.length): Queue {
  const added = hashes.filter(isMediaHash)
  const place = clamp(at, 0, queue.length)
  // Inserting at or before the loaded row pushes it down: index 1 with one hash added at 1 becomes
  // 2.
  const moved = index >= place ? index + added.length : index
  return {
    queue: [...queue.slice(0, place), ...added, ...queue.slice(place)].slice(0, MAX_QUEUE),
    index: moved < MAX_QUEUE ? moved : -1,
  }
}

export function withRemoved({ queue, index }: Queue, row: number): Queue {
  return { queue: queue.toSpliced(row, 1), index: row === index ? -1 : index - Number(row < index) }
}

export function withMoved({ queue, index }: Queue, from: number, to: number): Queue {
  // Follows rows by their old numbers, so equal hashes stay distinct: moving 1 to 3 in four rows
  // gives 0, 2, 3, 1, and index 1 becomes 3.
  const rows = [...queue.keys()].toSpliced(from, 1).toSpliced(to, 0, from)
  return { queue: rows.flatMap((row) => queue[row] ?? []), index: rows.indexOf(index) }
}

/** Null when the music ends there. */
export function indexAfterEnd(index: number, length: number, repeat: RepeatMode): number | null {
  if (index + 1 < length) return index + 1
  return repeat === 'all' && length > 0 ? 0 : null
}

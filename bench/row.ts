import { setTimeout as sleep } from 'node:timers/promises'

/** One line of the table that `npm run bench` prints. */
export interface Row {
  what: string
  value: number
  /** Milliseconds when absent. */
  unit?: string
  /** Taken in the same run, because machines differ. */
  baseline?: { what: string; value: number }
  /** The largest value that meets the goal. */
  limit?: number
}

/** The median duration of `work` in milliseconds. */
export async function medianMs(runs: number, work: (run: number) => unknown): Promise<number> {
  const durations: number[] = []
  for (let run = 0; run < runs; run++) {
    const start = performance.now()
    await work(run)
    durations.push(performance.now() - start)
  }
  return median(durations)
}

export function median(values: number[]): number {
  return values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN
}

/** The longest that a show, doing `tick` every millisecond, waits for this thread while `work` runs. */
export async function longestStall(work: () => Promise<unknown>, tick?: () => unknown): Promise<number> {
  const stalls: number[] = []
  for (let run = 0; run < 5; run++) {
    let last = performance.now()
    let longest = 0
    const show = setInterval(() => {
      tick?.()
      const now = performance.now()
      longest = Math.max(longest, now - last)
      last = now
    }, 1)
    await work()
    await sleep(5)
    clearInterval(show)
    stalls.push(longest)
  }
  return median(stalls)
}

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

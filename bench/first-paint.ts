import type { Program } from '../e2e/program.ts'

/** When the operator page made this entry of its timeline, on the clock of `Date.now()`. */
export async function reachedAt({ operator }: Program, name: string): Promise<number> {
  const reached = await operator.waitForFunction(
    (wanted) => {
      const [entry] = performance.getEntriesByName(wanted)
      return entry && performance.timeOrigin + entry.startTime
    },
    name,
    { polling: 100 },
  )
  return Number(await reached.jsonValue())
}

export const firstPaintAt = (program: Program): Promise<number> =>
  reachedAt(program, 'first-contentful-paint')

import type { Program } from '../e2e/program.ts'

/** When the operator page first showed something, on the clock of `Date.now()`. */
export async function firstPaintAt({ operator }: Program): Promise<number> {
  const painted = await operator.waitForFunction(() => {
    const [paint] = performance.getEntriesByName('first-contentful-paint')
    return paint && performance.timeOrigin + paint.startTime
  })
  return Number(await painted.jsonValue())
}

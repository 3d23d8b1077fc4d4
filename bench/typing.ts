import type { Locator } from 'playwright'
import { median } from './row.ts'

/** The median time from a key in a field to the end of the frame that shows its result. "\b" deletes. */
export async function keyToPaintMs(field: Locator, keys: string): Promise<number> {
  await field.focus()
  const durations = await field.page().evaluate(async (text) => {
    const times: number[] = []
    for (const key of text) {
      await new Promise((resolve) => setTimeout(resolve, 150))
      // At the start of a frame, so that the wait for the next one is not counted.
      await new Promise(requestAnimationFrame)
      const start = performance.now()
      // Asked for first, so that it comes before any work that the key puts off.
      const painted = scheduler.postTask(() => performance.now(), { priority: 'user-blocking' })
      document.execCommand(key === '\b' ? 'delete' : 'insertText', false, key)
      times.push((await painted) - start)
    }
    return times
  }, keys)
  return median(durations)
}

/**
 * How often React draws the elements again during `work`, changed or not. It hands an element its new properties
 * at each drawing, and that is what is counted.
 */
export async function drawingsOf(elements: Locator, work: () => Promise<unknown>): Promise<number> {
  const counter = await elements.page().evaluateHandle(() => ({ count: 0 }))
  const watched = await elements.elementHandles()
  if (watched.length === 0) throw new Error('There is nothing to watch')
  for (const handle of watched) {
    await handle.evaluate((element, total) => {
      const key = Object.keys(element).find((name) => name.startsWith('__reactProps$'))
      if (!key) throw new Error('React keeps its properties elsewhere now')
      let props: unknown = Reflect.get(element, key)
      Object.defineProperty(element, key, {
        get: () => props,
        set: (next: unknown) => {
          props = next
          total.count++
        },
      })
    }, counter)
  }
  await counter.evaluate((total) => (total.count = 0))
  await work()
  return counter.evaluate(({ count }) => count)
}

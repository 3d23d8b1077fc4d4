import type { Page } from 'playwright'
import { output } from '#core/outputs/outputs.fixture.ts'
import { prepareSong, VERSES } from '../e2e/hall.ts'
import { intend } from '../e2e/operator.ts'
import type { Program } from '../e2e/program.ts'

/** Runs in the output page: the time after the frame that first shows `text`. */
export function paintedAt(text: string): { time: Promise<number> } {
  const { promise, resolve } = Promise.withResolvers<number>()
  const afterPaint = () => setTimeout(() => resolve(performance.timeOrigin + performance.now()))
  const check = () => (document.body.textContent.includes(text) ? afterPaint() : requestAnimationFrame(check))
  requestAnimationFrame(check)
  return { time: promise }
}

/** Puts a song on air without transitions, and answers the output's page. */
export async function songOnAir(program: Program): Promise<Page> {
  await prepareSong(program, [output('main')])
  await intend(program, { type: 'setTransition', transition: { kind: 'cut', ms: 0 } }, { type: 'goLive' })
  const page = await program.output('main')
  await page.getByText(VERSES[0]).waitFor()
  return page
}

/** From the intent to the painted slide: Next on even runs, and back again on odd ones. */
export async function stepToPaintMs(program: Program, page: Page, run: number): Promise<number> {
  const forward = run % 2 === 0
  const watch = await page.evaluateHandle(paintedAt, VERSES[forward ? 1 : 0])
  const sentAt = await program.operator.evaluate(async (next) => {
    const now = performance.timeOrigin + performance.now()
    await window.api.presentationIntent({ type: next ? 'next' : 'prev' })
    return now
  }, forward)
  return (await watch.evaluate(({ time }) => time)) - sentAt
}

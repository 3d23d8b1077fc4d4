/*
 * Checks that the output pages follow the show through lost screens, crashes, freezes and changed
 * settings. Most tests store outputs and a song with `prepareSong`, steer with `intend`, then poll
 * the text of a page and the bounds of its window, because both follow an intent with a delay.
 * `expectOnProjector` joins these two checks and answers the current page, which matters wherever
 * a page may have been replaced.
 */
import type { Page } from 'playwright'
import { expect } from 'vitest'
import { defaultLook } from '#core/outputs/look.ts'
import { output } from '#core/outputs/outputs.fixture.ts'
import { translator } from '#i18n/index.ts'
import { test } from './fixture.ts'
import { cue, outputStates, prepareSong, saveOutputs, textOf, VERSES } from './hall.ts'
import { intend } from './operator.ts'
import { OPERATOR_SCREEN, PROJECTOR, type Program, type Screen } from './program.ts'

const [FIRST, SECOND, THIRD] = VERSES

/** The snapshot without what changes by itself. */
const showOf = ({ operator }: Program) =>
  operator.evaluate(async () => {
    // Picking the fields by name leaves a plain object that `replug` can compare as a whole,
    // before against after.
    const { isLive, isBlack, program, preview, layers } = await window.api.presentationGetState()
    return { isLive, isBlack, program, preview, layers }
  })

const covering = ({ x, y, width, height }: Screen) => ({ x, y, width, height, state: 'fullscreen' })

/** Runs in an output page. Black is a cover: the text stays in the page beneath it. */
function watchForUncoveredText() {
  // The caller holds this object through a handle while the loop goes on counting in it, so
  // `jsonValue` later reads the total up to that moment.
  const seen = { uncoveredFrames: 0 }
  function look(): void {
    // A frame counts only if there is text and the cover is not fully opaque: an opacity of 0.5 in
    // mid-fade counts, an empty page does not.
    const cover = document.querySelector('[data-layer=black]')
    if (document.body.innerText.trim() && cover && getComputedStyle(cover).opacity !== '1')
      seen.uncoveredFrames++
    // Asks again before each repaint, so that even a single uncovered frame is seen.
    requestAnimationFrame(look)
  }
  look()
  return seen
}

async function goLiveOnProjector(program: Program): Promise<Page> {
  await prepareSong(program, [output('main')])
  await intend(program, { type: 'goLive' })
  return expectOnProjector(program, FIRST)
}

async function expectOnProjector(program: Program, text: string): Promise<Page> {
  // Asked for anew on each call, since after a crash the output has another page than before.
  const page = await program.output('main')
  await expect.poll(() => textOf(page)).toBe(text)
  await expect.poll(() => program.windowOf(page)).toMatchObject(covering(PROJECTOR))
  return page
}

test('a projector that is unplugged and plugged in again gets back exactly what was on air', async ({
  program,
}) => {
  await prepareSong(program, [output('main')])
  const page = await program.output('main')

  // Needs the projector plugged in, and leaves it so. It waits for the show to go off air and the
  // page to empty before plugging in again; otherwise the final comparison could pass on the state
  // from before the loss.
  async function replug(): Promise<void> {
    const before = await showOf(program)
    await program.unplug(PROJECTOR)
    await expect.poll(() => showOf(program)).toMatchObject({ isLive: false })
    await expect.poll(() => textOf(page)).toBe('')
    expect(await outputStates(program)).toEqual(['no-display'])
    await program.plug(PROJECTOR)
    await expect.poll(() => showOf(program)).toEqual(before)
  }

  await intend(program, { type: 'black', on: true })
  await replug()
  await expectOnProjector(program, '')

  // The cue changes what is prepared but not what is on air, so the replug has to bring back both,
  // and the projector still shows the first verse.
  await intend(program, { type: 'goLive' }, cue(2))
  await replug()
  await expectOnProjector(program, FIRST)

  await intend(program, { type: 'black', on: true })
  // The watch may start only once the cover is opaque, or the frames of its fading in would be
  // counted as uncovered.
  await expect
    .poll(() => page.evaluate(() => getComputedStyle(document.querySelector('[data-layer=black]')!).opacity))
    .toBe('1')
  const watch = await page.evaluateHandle(watchForUncoveredText)
  await replug()
  await expectOnProjector(program, FIRST)
  expect(await watch.jsonValue()).toEqual({ uncoveredFrames: 0 })
})

test('a hidden output page holds nothing of the show', async ({ program }) => {
  const page = await goLiveOnProjector(program)
  await intend(program, { type: 'offAir' }, { type: 'setMessage', text: 'Welcome' })
  await expect.poll(() => program.windowOf(page)).toMatchObject({ state: 'minimized' })
  // `textContent` also holds text that styles hide, so this fails if the verse is merely
  // invisible.
  await expect.poll(() => page.locator('body').textContent()).not.toContain(FIRST)
  expect(await textOf(page)).toBe('')

  // The message goes first, because the page must then hold the verse and nothing else.
  await intend(program, { type: 'setMessage', text: null }, { type: 'goLive' })
  await expectOnProjector(program, FIRST)
})

test('a page is black by its own style before its first state', async ({ program }) => {
  await prepareSong(program, [output('main')])
  const page = await program.output('main')
  // An init script runs only in documents loaded after it was added, hence the reload below.
  await page.addInitScript(() =>
    addEventListener('DOMContentLoaded', () => {
      // The colour is kept at this early moment, because a later look could find one that the
      // state has set.
      window.name = getComputedStyle(document.documentElement).backgroundColor
    }),
  )
  await page.reload()
  expect(await page.evaluate(() => window.name)).toBe('rgb(0, 0, 0)')
  expect(await page.locator('head script[blocking=render]').count(), 'a keyed page never shows it').toBe(1)
})

test('the output makes way for the operator window and returns when it has left', async ({ program }) => {
  const [, projector] = await program.operator.evaluate(() => window.api.getDisplays())
  await prepareSong(program, [output('main', { displayId: projector!.id })])
  await intend(program, { type: 'goLive' })
  const page = await expectOnProjector(program, FIRST)

  await program.moveOperatorTo(PROJECTOR)
  await expect.poll(() => program.windowOf(page)).toMatchObject({ state: 'minimized' })
  expect(await outputStates(program)).toEqual(['operator-display'])
  // The only output has given way, so going live is refused, and `intend` turns the refusal into
  // an error with its reason.
  await expect(intend(program, { type: 'goLive' })).rejects.toThrow('no-second-display')

  await program.moveOperatorTo(OPERATOR_SCREEN)
  await expectOnProjector(program, FIRST)
})

test('a page is replaced five times, given up at the sixth crash, and tried again after a save', async ({
  program,
}) => {
  program.allowError(/\[output main\] (renderer gone|too many crashes)/)
  let page = await goLiveOnProjector(program)
  for (let crash = 1; crash <= 5; crash++) {
    await program.crash(page)
    // The replacement becomes the page to crash in the next round. Waiting for its verse makes
    // sure that it is fully up first.
    page = await expectOnProjector(program, FIRST)
  }
  await program.crash(page)
  await expect.poll(() => outputStates(program)).toEqual(['crashed'])
  expect(await showOf(program)).toMatchObject({ isLive: false })

  await saveOutputs(program, [output('main')])
  // Giving up has ended the live state, so the save alone would not bring the verse back.
  await intend(program, { type: 'goLive' })
  await expectOnProjector(program, FIRST)
})

test('a page that has frozen is replaced by one with the slide on air', async ({ program }) => {
  program.allowError('[output main] renderer unresponsive, recreating')
  const frozen = await goLiveOnProjector(program)
  // The timer lets `evaluate` return before the endless loop blocks the page; run directly, the
  // loop would keep the call from ever answering.
  await frozen.evaluate(() =>
    setTimeout(() => {
      for (;;);
    }),
  )
  // Sent while the page is frozen, so the second verse can only be shown by its replacement, which
  // must start from the current slide.
  await intend(program, { type: 'next' })
  await expect.poll(() => frozen.isClosed(), { timeout: 30_000 }).toBe(true)
  await expectOnProjector(program, SECOND)
})

test('a window output has its resolution on a smaller screen too', async ({ program }) => {
  const resolution = { width: 1920, height: 1080 }
  await prepareSong(program, [output('foyer', { target: 'window', resolution })])
  await intend(program, { type: 'goLive' })
  const page = await program.output('foyer')
  await expect
    .poll(() => page.evaluate(() => ({ width: innerWidth, height: innerHeight })))
    .toEqual(resolution)
})

test('screens and windows of every kind follow the one show', async ({ launch }) => {
  const monitor = { label: 'Stage', x: 3520, y: 0, width: 1280, height: 1024 }
  const program = await launch({
    screens: [OPERATOR_SCREEN, PROJECTOR, monitor],
  })
  const displays = await program.operator.evaluate(() => window.api.getDisplays())
  const resolution = { width: 1280, height: 720 }
  const textless = { ...defaultLook(), layers: { ...defaultLook().layers, slide: false } }
  await prepareSong(program, [
    output('main'),
    output('stage', { kind: 'stage', displayId: displays.find(({ label }) => label === monitor.label)!.id }),
    output('foyer', { target: 'window', resolution }),
    output('backdrop', { target: 'window', resolution, look: textless }),
    output('mixer', { target: 'window', resolution, kind: 'lowerThird' }),
    output('web', { target: 'browser' }),
  ])
  // Answers a function, as `expect.poll` needs one to call again, and looks the page up at each
  // call.
  const shows = (id: string) => async () => textOf(await program.output(id))

  await intend(program, { type: 'goLive' }, { type: 'next' })
  // The states come in the order of the outputs: five with a screen or window, then the browser
  // output, whose server is not running.
  expect(await outputStates(program)).toEqual([...Array<string>(5).fill('shown'), 'server-off'])
  await expectOnProjector(program, SECOND)
  await expect.poll(shows('foyer')).toBe(SECOND)
  await expect.poll(shows('mixer')).toContain(SECOND)
  for (const text of [SECOND, THIRD, 'Slowly']) await expect.poll(shows('stage')).toContain(text)
  await expect
    .poll(async () => program.windowOf(await program.output('stage')))
    .toMatchObject(covering(monitor))
  // One look is enough here, as the other pages have already shown the verse by now.
  expect(await shows('backdrop')()).toBe('')

  await intend(program, { type: 'offAir' })
  // Second in the list is the stage output, which stays shown when the show goes off air.
  expect(await outputStates(program)).toEqual([
    'hidden',
    'shown',
    ...Array<string>(3).fill('hidden'),
    'server-off',
  ])

  await saveOutputs(program, [output('main')])
  await expect.poll(() => program.pages().map((page) => page.url())).toHaveLength(2)
})

test('a change of language reloads the stage page and leaves the projection alone', async ({ program }) => {
  await prepareSong(program, [output('main'), output('stage', { kind: 'stage', target: 'window' })])
  await intend(program, { type: 'goLive' })
  const projection = await expectOnProjector(program, FIRST)
  // `timeOrigin` is set when a document starts to load, so an equal value afterwards proves that
  // the projection was not reloaded.
  const loadedAt = () => projection.evaluate(() => performance.timeOrigin)
  const before = await loadedAt()
  const stage = await program.output('stage')

  await program.operator.evaluate(() => window.api.saveSettings({ locale: 'it' }))
  await stage.getByText(translator('it')('stageDisplay.next')).waitFor()
  await expect.poll(() => textOf(stage)).toContain(FIRST)
  expect(await loadedAt()).toBe(before)
})

/*
 * Plays short shows through a `Hall` and checks what reaches the windows and their pages. A test
 * opens outputs, sends intents by name with `do`, changes the displays with `plug`, then reads the
 * calls recorded on a window or the last state sent to it. The recorded calls pile up, so a test
 * empties them before the step that it wants to judge.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { OutputConfig } from '#core/outputs/config.ts'
import { output } from '#core/outputs/outputs.fixture.ts'
import { Hall } from './hall.fixture.ts'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test.each(['native', 'simple'])(
  'a screen window covers its display in %s full screen, and moves only when it must',
  (kind) => {
    const hall = Object.assign(new Hall(), { simpleFullScreen: kind === 'simple' }).open(output('a'))
    const window = hall.window('a')
    const calls = () => window.calls.splice(0)

    hall.do('goLive')
    // The bounds are set again after `show`, which can change the size. Focus goes back to the
    // operator because the window was hidden; the later move to 3840 shows nothing and leaves the
    // focus alone.
    expect(calls()).toEqual(['move to 1920', 'show', 'move to 1920', `enter ${kind}`, 'focus operator'])
    // One pixel less than was set: `#covers` still accepts it, since the bounds asked for equal
    // those projected last and the window's centre is on the display.
    window.bounds = { ...window.bounds, height: 1079 }
    hall.do('next')
    expect(calls()).toEqual([])
    hall.plug(1, 3)
    expect(calls()).toEqual([`leave ${kind}`, 'move to 3840', 'move to 3840', `enter ${kind}`])
    hall.do('offAir')
    expect(calls()).toEqual([`leave ${kind}`, 'hide'])
  },
)

test('a screen window that the system moved away returns, unless its place was never told', () => {
  const hall = new Hall().open(output('a')).do('goLive')
  const window = hall.window('a')
  const elsewhere = { ...window.bounds, x: 0 }
  window.bounds = elsewhere
  hall.plug(1, 2)
  expect(window.bounds.x).toBe(1920)

  // From here the window reports the wrong place even right after a projection. Going off air and
  // live again makes `project` run in full, which records `#seenOnDisplay` as false, so `next`
  // does not take the report as a reason to move.
  window.getBounds = () => elsewhere
  hall.do('offAir').do('goLive')
  window.calls.length = 0
  hall.do('next')
  expect(window.calls).toEqual([])
})

test('a closed ordinary window stays away, and silent, until the show has been off air', () => {
  const hall = new Hall().open(output('a', { target: 'window' })).do('goLive')
  const window = hall.window('a')
  window.close()
  expect(hall.text('a')).toBeUndefined()
  hall.do('next')
  expect([window.isVisible(), hall.text('a')]).toEqual([false, undefined])
  // The state sent off air has `isLive` false, which lifts the dismissal. The same window then
  // shows again.
  hall.do('offAir').do('goLive')
  expect([window.isVisible(), hall.text('a'), hall.opened.length]).toEqual([true, 'two', 1])
})

test.each<Partial<OutputConfig>>([{}, { target: 'window', kind: 'lowerThird' }, { target: 'ndi' }])(
  'the hidden page of %j has nothing to play',
  (patch) => {
    const hall = new Hall().open(output('a', patch), output('stage', { kind: 'stage', displayId: 9 }))
    expect(hall.do('goLive').text('a')).toBe('one')
    hall.manager.windowFor('a')?.hide()
    expect(hall.text('a')).toBeUndefined()
    hall.do('offAir').do('next')
    expect(hall.window('a').states.at(-1)).toMatchObject({ slide: null, output: { id: 'a' } })
    expect(hall.text('stage')).toBeDefined()
    expect(hall.do('goLive').text('a')).toBe('one')
    hall.manager.dispose()
  },
)

test('a page that was empty goes black with a cut, so that the slide under the black never shows', () => {
  const hall = new Hall().open(output('a')).do('goLive').do('black')
  const transition = () => hall.window('a').states.at(-1)?.transition.kind
  hall.manager.update()
  expect(transition()).toBe('crossfade')
  hall.window('a').finishLoading()
  expect(transition()).toBe('cut')
  hall.plug(1)
  hall.plug(1, 2)
  hall.manager.update()
  expect(transition()).toBe('cut')
  hall.do('black')
  expect(transition()).toBe('crossfade')
})

test('a page is replaced after hanging for three seconds, but not for a shorter hang or a clean exit', () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const hall = new Hall().open(output('a'))
  const window = hall.window('a')
  window.endRenderer('clean-exit')
  window.emit('unresponsive')
  vi.advanceTimersByTime(2999)
  window.emit('responsive')
  window.emit('unresponsive')
  vi.advanceTimersByTime(2999)
  // Repeating the event must not restart the count: this hang began 2999 ms ago, so one more
  // millisecond replaces the page.
  window.emit('unresponsive')
  expect(hall.opened).toHaveLength(1)
  vi.advanceTimersByTime(1)
  expect([hall.opened.length, vi.getTimerCount()]).toEqual([2, 0])
})

test('a page is kept when it answers late or is reloaded, and replaced when it stays silent', async () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const hall = new Hall().open(output('a')).do('goLive')
  const window = hall.window('a')
  const silence = new Promise(() => {})
  // Toggles black to have a state sent, then waits 11 seconds in all: longer than the late answer
  // at 5 seconds, and long enough for silence to count as a hang.
  async function pagesAfter(answer: Promise<unknown>, meanwhile?: () => void) {
    window.answer = answer
    hall.do('black')
    await vi.advanceTimersByTimeAsync(1000)
    meanwhile?.()
    await vi.advanceTimersByTimeAsync(10_000)
    return hall.opened.length
  }
  function reload(): void {
    window.answer = Promise.resolve()
    window.finishLoading()
  }
  expect(await pagesAfter(new Promise((resolve) => setTimeout(resolve, 5000)))).toBe(1)
  expect(await pagesAfter(silence, reload)).toBe(1)
  expect(await pagesAfter(silence)).toBe(2)
})

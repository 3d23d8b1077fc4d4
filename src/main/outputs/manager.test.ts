/*
 * Checks how OutputManager decides what is shown, when the show goes off air or returns, and when
 * a window is replaced or kept. Each test gets a fresh Hall, changes displays, windows or
 * configuration, and compares the told status with the controller and the windows. The Hall works
 * synchronously for screen and window outputs, so most results can be read right after the step.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { DEFAULT_NDI_OPTIONS, type OutputConfig } from '#core/outputs/config.ts'
import { defaultLook } from '#core/outputs/look.ts'
import { display, output } from '#core/outputs/outputs.fixture.ts'
import type { CustomFont } from '#core/themes/custom-font.ts'
import { Hall } from './hall.fixture.ts'

let hall: Hall
beforeEach(() => {
  hall = new Hall()
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => {
  hall.manager.dispose()
  vi.restoreAllMocks()
})

const isLive = () => hall.controller.snapshotState.isLive
const stage = output('stage', { kind: 'stage', displayId: 3 })

describe('air state', () => {
  test('audience outputs show while live, a stage output always, a disabled one never', () => {
    hall.open(output('a'), stage, output('off', { enabled: false }))
    // The disabled output gets no window at all, yet it still has a line in the status.
    expect(hall.opened.map(({ id }) => id)).toEqual(['a', 'stage'])
    expect(hall.told()).toEqual(['hidden', 'shown', 'disabled'])
    expect(hall.do('goLive').told()).toEqual(['shown', 'shown', 'disabled'])
    // No display was chosen for it: display 1 is the operator's, so it takes display 2.
    expect(hall.window('a').bounds).toEqual(display(2).bounds)
    expect(hall.do('offAir').told()).toEqual(['hidden', 'shown', 'disabled'])
  })

  // The one display belongs to the operator, so a screen output has no place. Windows, NDI and
  // browser outputs need none, but a stage output is not for the audience and does not count.
  test.each<[Partial<OutputConfig>, boolean]>([
    [{}, false],
    [{ target: 'window', kind: 'stage' }, false],
    [{ target: 'window', kind: 'lowerThird' }, true],
    [{ target: 'ndi' }, true],
    [{ target: 'browser' }, true],
  ])('with one display only, going live on %j is possible: %s', (patch, possible) => {
    // The displays change after opening and without notice, so canGoLive has to look at them
    // itself.
    hall.open(output('a', patch)).displayIds = [1]
    expect(hall.manager.canGoLive()).toBe(possible)
  })

  test('losing one of two displays leaves the show on the other', () => {
    hall.open(output('a', { displayId: 2 }), output('b', { displayId: 3 })).do('goLive')
    hall.plug(1, 2)
    expect([isLive(), ...hall.told()]).toEqual([true, 'shown', 'display-missing'])
    hall.plug(1, 2, 3)
    expect(hall.told()).toEqual(['shown', 'shown'])
  })

  test.each([
    { steps: ['goLive'], shown: { isBlack: false, slide: { id: 'one' } } },
    { steps: ['goLive', 'black'], shown: { isBlack: true, slide: { id: 'one' } } },
    { steps: ['black'], shown: { isBlack: true, slide: null } },
  ] as const)(
    'losing the last one after $steps suspends the show, and it returns as it was',
    ({ steps, shown }) => {
      hall.open(output('a', { displayId: 2 }), stage)
      for (const step of steps) hall.do(step)
      // Moves the preview to "three", apart from the slide on air, so the comparison also proves
      // that the return leaves the preview alone.
      hall.controller.dispatch({ type: 'selectPreview', itemId: 'song', slideIndex: 2 })
      // The revision goes on counting through the interruption, so it is levelled before
      // comparing.
      const before = { ...hall.controller.snapshotState, rev: 0 }

      // Removes display 2 alone; the stage output on display 3 stays and must be told that the
      // show is no longer live.
      hall.plug(1, 3)
      expect([isLive(), ...hall.told()]).toEqual([false, 'display-missing', 'shown'])
      expect(hall.window('stage').states.at(-1)?.isLive).toBe(false)

      hall.plug(1, 2, 3)
      expect({ ...hall.controller.snapshotState, rev: 0 }).toEqual(before)
      expect(hall.window('a').states.at(-1)).toMatchObject(shown)
    },
  )

  test('the older state never follows the one that took the show off air', () => {
    // Output "a" now sits on the operator's display, but the manager is not told.
    hall.open(output('a', { displayId: 2 }), stage).do('goLive').operatorDisplayId = 2
    // This update finds that out and takes the show off air while it is still being handled.
    // Sending its own live state afterwards would leave the stage page believing in a live show.
    hall.do('next')
    expect(hall.window('stage').states.at(-1)?.isLive).toBe(false)
    expect(hall.told()).toEqual(['operator-display', 'shown'])
  })

  test('the show does not return once the operator has decided', () => {
    hall.open(output('a')).do('goLive').plug(1)
    // Forgets the suspended show, so the returning display brings back a hidden output.
    hall.manager.clearSuspended()
    hall.plug(1, 2)
    expect([isLive(), ...hall.told()]).toEqual([false, 'hidden'])
  })

  test('disabling the only audience output leaves the show live', () => {
    hall
      .open(output('a'))
      .do('goLive')
      .open(output('a', { enabled: false }))
    // Going off air is tied to losing a place to show, not to the operator's own choice of
    // outputs.
    expect([isLive(), hall.window('a').isDestroyed()]).toEqual([true, true])
  })

  test('a missing NDI module and a stopped server cost only their own outputs', () => {
    Object.assign(hall, { ndi: null, serverRunning: false })
    hall
      .open(output('ndi', { target: 'ndi' }), output('web', { target: 'browser' }), output('a'))
      .do('goLive')
    expect(hall.told()).toEqual(['ndi-unavailable', 'server-off', 'shown'])
    // The one window is that of "a", as nothing is opened for NDI without its module. The feed is
    // registered even though the server is off.
    expect([hall.opened.length, hall.feeds.size]).toEqual([1, 1])
  })
})

describe('recovery', () => {
  function crash(id: string, times: number): void {
    // Looks the window up again in each round, because every crash puts a new one in its place.
    for (let count = 0; count < times; count++) hall.window(id).endRenderer()
  }

  test('a crashed page is replaced and gets the state once it has loaded', () => {
    const old = hall.open(output('a')).do('goLive').window('a')
    crash('a', 1)
    // The replacement has not loaded yet, so this state is held back. After loading it gets "two"
    // and never sees "one".
    hall.do('next')
    expect([old.isDestroyed(), hall.window('a').isVisible(), hall.window('a').states]).toEqual([
      true,
      true,
      [],
    ])
    hall.window('a').finishLoading()
    // A late event from the replaced window must not disturb its successor.
    old.endRenderer()
    expect(hall.window('a').states).toMatchObject([{ slide: { id: 'two' } }])
  })

  test('the sixth failure in a minute gives the output up until the next save', () => {
    const outputs = [output('a'), output('b')]
    hall.open(...outputs).do('goLive')
    crash('a', 5)
    // Exactly 60,000 ms after the five crashes they still count, so closing the window makes the
    // sixth failure.
    hall.now += 60_000
    expect(hall.told()).toEqual(['shown', 'shown'])
    hall.window('a').close()
    expect([isLive(), ...hall.told(), hall.manager.windowFor('a')]).toEqual([
      true,
      'crashed',
      'shown',
      undefined,
    ])
    // Saving clears the count. The five new crashes are then 60,001 ms old at the next one and no
    // longer count, so the output stays.
    hall.open(...outputs)
    crash('a', 5)
    hall.now += 60_001
    crash('a', 1)
    expect(hall.told()).toEqual(['shown', 'shown'])
  })

  test('when the last audience output is given up, nothing waits to return', () => {
    hall.open(output('a')).do('goLive')
    crash('a', 6)
    expect([isLive(), hall.manager.canGoLive()]).toEqual([false, false])
    // The save makes the output usable again, but it comes back hidden: this loss does not suspend
    // the show as a missing display does.
    expect(hall.open(output('a')).told()).toEqual(['hidden'])
  })

  test('windows that close while the program quits are not replaced, and the show is left alone', () => {
    hall.open(output('a', { target: 'window' })).do('goLive').quitting = true
    // A window closed by the user normally counts as a failure and is replaced; quitting turns
    // that off.
    hall.window('a').close()
    hall.do('next')
    expect([hall.window('a').isDestroyed(), hall.opened.length, isLive()]).toEqual([true, 1, true])
    expect(console.error).not.toHaveBeenCalled()
  })

  test('nothing opens after dispose', () => {
    hall.open(output('a')).do('goLive').manager.dispose()
    // Tries the three ways that could open a window: a state change, a save and a change of
    // displays.
    hall.do('offAir').open(output('a'), output('b')).plug(1, 2)
    expect(hall.opened.map(({ window }) => window.isDestroyed())).toEqual([true])
  })
})

// A sink survives if the new settings can be applied to it as it stands. The same resolution
// change spares a screen output but replaces an ordinary window, and a new id always means a new
// sink.
test.each<[Partial<OutputConfig>, Partial<OutputConfig>, boolean]>([
  [
    {},
    { name: 'New', kind: 'lowerThird', displayId: 3, look: { ...defaultLook(), themeOverrideId: 't' } },
    true,
  ],
  [{}, { resolution: { width: 1280, height: 720 } }, true],
  [{}, { target: 'window' }, false],
  [{}, { id: 'other' }, false],
  [{ target: 'window' }, { resolution: { width: 1280, height: 720 } }, false],
  [{ target: 'ndi' }, { name: 'New' }, false],
  [{ target: 'ndi' }, { ndi: { ...DEFAULT_NDI_OPTIONS, fps: 60 } }, false],
  [{ target: 'browser' }, { browser: { token: 'new', alpha: false } }, false],
])('the sink of %j survives the change %j: %s', (base, change, survives) => {
  const sink = hall.open(output('a', base)).manager.windowFor('a')
  hall.open(output('a', { ...base, ...change }))
  expect(sink?.isDestroyed()).toBe(!survives)
})

test('a slide change reads everything once, moves no window and tells the operator nothing', () => {
  hall.open(output('a'), output('b'), output('c', { target: 'window' })).do('goLive')
  const traces = [hall.reads, hall.reports, ...hall.opened.map(({ window }) => window.calls)]
  // Emptied in place, because the Hall goes on writing to these same arrays.
  for (const trace of traces) trace.length = 0
  hall.fonts = [{ id: 'font-a' } as CustomFont]
  hall.do('next')
  // Three outputs share one reading of each dependency. "state" is absent since the controller
  // passes the state along, and the empty reports and window calls add nothing.
  expect(traces.flat()).toEqual(['displays', 'operator', 'themes'])
  for (const { id, window } of hall.opened) {
    expect(window.states.at(-1)).toMatchObject({ slide: { id: 'two' }, output: { id, fonts: hall.fonts } })
  }
})

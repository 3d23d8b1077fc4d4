/*
 * Drives a `DisplayTracker` with a made-up screen and a movable window, to pin down when it
 * reports a change and which display it protects. The tests move the window by setting `world.x`
 * and make the platform fail through `world.broken`. The drag test runs on a fake clock, which is
 * put back after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { DisplayBounds } from '#core/outputs/status.ts'
import { DisplayTracker } from './displays.ts'

afterEach(() => vi.useRealTimers())

/**
 * Two displays side by side: a window left of x = 1000 is on display 1, any other on display 2.
 * With `x` null there is no window, and the tracker falls back on its memory or the primary
 * display.
 */
function desk() {
  const world = { x: null as number | null, broken: false }
  const displaysChanged = vi.fn()
  const screen = {
    getAllDisplays: vi.fn(() => []),
    getPrimaryDisplay: () => ({ id: 1 }),
    getDisplayMatching({ x }: DisplayBounds) {
      if (world.broken) throw new Error('no answer')
      return { id: x < 1000 ? 1 : 2 }
    },
  }
  const operatorBounds = () => (world.x === null ? null : { x: world.x, y: 0, width: 10, height: 10 })
  return {
    world,
    screen,
    displaysChanged,
    tracker: new DisplayTracker({ screen, operatorBounds, displaysChanged }),
  }
}

test('a drag is reported once, when it has settled on another display', () => {
  vi.useFakeTimers()
  const { world, tracker, displaysChanged } = desk()
  const drag = (...positions: number[]) => {
    for (world.x of positions) {
      tracker.operatorWindowMoved()
      // Stands for an output being placed in mid-drag. It updates the last known display, so a
      // tracker that compared against that one would miss the change at the end.
      tracker.operatorDisplayId()
      vi.advanceTimersByTime(100)
    }
    vi.advanceTimersByTime(50)
  }
  world.x = 0
  tracker.operatorWindowOpened()
  // Moves come 100 ms apart, under the 150 ms settling time, so each restarts the timer and the
  // stop at 1200 goes unnoticed. The last 50 ms let it fire at 300, still display 1.
  drag(500, 1200, 300)
  expect(displaysChanged).not.toHaveBeenCalled()
  drag(900, 1100, 1500)
  expect(displaysChanged).toHaveBeenCalledOnce()
})

test("the operator's display stays protected when the window is closed or the platform fails", () => {
  const { world, tracker } = desk()
  // In turn: no window yet, so the primary display 1; display 2; closed, so 2 is remembered; a
  // failing platform, so 2 again although x = 0 lies on display 1.
  const states = [{ x: null }, { x: 1500 }, { x: null }, { x: 0, broken: true }]
  expect(states.map((state) => Object.assign(world, state) && tracker.operatorDisplayId())).toEqual([
    1, 2, 2, 2,
  ])
})

test('the displays are read once for each change', () => {
  const { tracker, screen } = desk()
  for (const step of [
    tracker.listDisplays,
    tracker.listDisplays,
    tracker.screensChanged,
    tracker.listDisplays,
  ])
    step()
  expect(screen.getAllDisplays).toHaveBeenCalledTimes(2)
})

test.each([null, { x: 0, y: 0, width: 10, height: 10 }])(
  'an id beyond the safe integers is folded, alike in the list and for the operator at %j',
  (operatorAt) => {
    // This id lies above 2 ** 53 and folds to 3,427,577,019,447,632.
    const display = {
      id: 21_441_975_528_929_616,
      label: '',
      bounds: { x: 0, y: 0, width: 1, height: 1 },
      scaleFactor: 1,
    }
    const tracker = new DisplayTracker({
      screen: {
        getAllDisplays: () => [display],
        getPrimaryDisplay: () => display,
        getDisplayMatching: () => display,
      },
      operatorBounds: () => operatorAt,
      displaysChanged() {},
    })
    const id = tracker.operatorDisplayId()
    expect([Number.isSafeInteger(id), tracker.listDisplays()[0]?.id]).toEqual([true, id])
  },
)

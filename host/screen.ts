/*
 * Holds the browser's displays in Electron's shape and tells the program what changed among them.
 * The getters throw or come back empty until refresh has filled the list. Later refreshes compare
 * the new list with the previous one by id and emit removals first, then additions and metric
 * changes.
 */
import { EventEmitter } from 'node:events'
import { isDeepStrictEqual } from 'node:util'
import type * as Electron from 'electron'
import { createEvent, strict } from './contract.ts'
import type { Session } from './devtools.ts'

const METRICS = ['bounds', 'workArea', 'scaleFactor'] as const

type Display = Pick<Electron.Display, 'id' | 'label' | (typeof METRICS)[number]>

/** The shared area; when they lie apart, the gap as a negative number. */
function closeness(a: Electron.Rectangle, b: Electron.Rectangle): number {
  const width = Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x)
  const height = Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y)
  // An axis that overlaps adds nothing to the gap. For an area at x 3600, level with both screens,
  // one that ends at 1600 scores -2000 and one that ends at 3520 scores -80, so the nearer wins.
  return width > 0 && height > 0 ? width * height : Math.min(width, 0) + Math.min(height, 0)
}

class Screen extends EventEmitter {
  /** The primary one first. */
  #displays: Display[] = []

  getAllDisplays = (): Display[] => structuredClone(this.#displays)

  getPrimaryDisplay(): Display {
    const [primary] = this.getAllDisplays()
    if (!primary) throw new Error("The 'screen' module can't be used before the app 'ready' event")
    return primary
  }

  getDisplayMatching(area: Electron.Rectangle): Display {
    // The comparison is strict and starts from the primary display, so a tie with it leaves the
    // primary in place.
    return this.getAllDisplays().reduce(
      (best, display) => (closeness(display.bounds, area) > closeness(best.bounds, area) ? display : best),
      this.getPrimaryDisplay(),
    )
  }

  async refresh(browser: Session): Promise<void> {
    const { screenInfos } = await browser.send('Emulation.getScreenInfos')
    const before = this.#displays
    this.#displays = screenInfos
      .toSorted((a, b) => Number(b.isPrimary) - Number(a.isPrimary))
      .map((info) => ({
        id: Number(info.id),
        label: info.label,
        bounds: { x: info.left, y: info.top, width: info.width, height: info.height },
        workArea: { x: info.availLeft, y: info.availTop, width: info.availWidth, height: info.availHeight },
        scaleFactor: info.devicePixelRatio,
      }))
    // The first fill is silent, since nothing was known before.
    if (before.length > 0) setImmediate(() => this.#announceChangesSince(before))
  }

  #announceChangesSince(before: Display[]): void {
    for (const old of before) {
      if (!this.#displays.some(({ id }) => id === old.id)) this.emit('display-removed', createEvent(), old)
    }
    for (const display of this.getAllDisplays()) {
      const old = before.find(({ id }) => id === display.id)
      // For a new display all three metrics count as changed, so the test for a missing old one
      // has to come first.
      const changed = METRICS.filter((metric) => !isDeepStrictEqual(old?.[metric], display[metric]))
      if (!old) this.emit('display-added', createEvent(), display)
      else if (changed.length > 0) this.emit('display-metrics-changed', createEvent(), display, changed)
    }
  }
}

export const screen = strict('screen', new Screen())

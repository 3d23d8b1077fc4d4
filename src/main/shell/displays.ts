import type { DisplayBounds, DisplayInfo } from '#core/outputs/status.ts'

export interface DisplayTrackerDeps {
  screen: {
    getAllDisplays(): DisplayInfo[]
    getPrimaryDisplay(): { id: number }
    getDisplayMatching(bounds: DisplayBounds): { id: number }
  }
  /** Null while there is no operator window. */
  operatorBounds: () => DisplayBounds | null
  /** The outputs have to be placed anew. */
  displaysChanged: () => void
}

/** A drag reports a move for every pixel, and not every platform reports its end. */
const MOVE_SETTLE_MS = 150

/**
 * On Linux a display's id begins with its maker's code, which for some makers takes it beyond the whole numbers that
 * can be stored. The rest still tells the model and the connector.
 */
const storableId = ({ id }: { id: number }): number => id % 2 ** 53

/** Knows the displays, and the one that no output may cover: the operator's. */
export class DisplayTracker {
  readonly #deps: DisplayTrackerDeps
  #displayCache: DisplayInfo[] | null = null
  #lastOperatorDisplayId: number | null = null
  /** Apart from the last known one, which every placement during a drag brings up to date. */
  #settledDisplayId: number | null = null
  #moveTimer: NodeJS.Timeout | undefined

  constructor(deps: DisplayTrackerDeps) {
    this.#deps = deps
  }

  readonly listDisplays = (): DisplayInfo[] => {
    this.#displayCache ??= this.#deps.screen.getAllDisplays().map(({ id, label, bounds, scaleFactor }) => ({
      id: storableId({ id }),
      label: label || '',
      bounds,
      scaleFactor,
    }))
    return this.#displayCache
  }

  readonly screensChanged = (): void => {
    this.#displayCache = null
    this.#deps.displaysChanged()
  }

  /** While the window is closed its last display stays protected, so that closing it moves no output. */
  readonly operatorDisplayId = (): number | null => {
    const { screen, operatorBounds } = this.#deps
    try {
      const bounds = operatorBounds()
      if (bounds) this.#lastOperatorDisplayId = storableId(screen.getDisplayMatching(bounds))
      return this.#lastOperatorDisplayId ?? storableId(screen.getPrimaryDisplay())
    } catch {
      return this.#lastOperatorDisplayId
    }
  }

  operatorWindowOpened(): void {
    this.#settledDisplayId = this.operatorDisplayId()
  }

  operatorWindowMoved(): void {
    clearTimeout(this.#moveTimer)
    this.#moveTimer = setTimeout(() => {
      const id = this.operatorDisplayId()
      if (id === this.#settledDisplayId) return
      this.#settledDisplayId = id
      this.#deps.displaysChanged()
    }, MOVE_SETTLE_MS)
  }
}

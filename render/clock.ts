import { useContext, useMemo, useSyncExternalStore } from 'react'
import { isFiniteNumber } from '#core/parse.ts'
import { expandMessageTokens, hasMessageTokens } from '#core/timers/message-tokens.ts'
import { msToNextTick, tickPhasesMs, timerPhaseMs } from '#core/timers/phases.ts'
import type { Timer } from '#core/timers/timer.ts'
import { ClockOffsetContext } from './contexts.ts'

type Phases = number | readonly number[]

const MIN_INTERVAL_MS = 50
/** A timer that fired on the boundary itself could still read the old second. */
const TICK_DELAY_MS = 5

/** For a page on another computer. Call it when the state arrives. */
export const clockOffsetFrom = (now: number): number => (isFiniteNumber(now) ? now - Date.now() : 0)

function createTicker(offsetMs: number, intervalMs: number, active: boolean, phases: number[]) {
  const clock = () => Date.now() + offsetMs
  let value = clock()
  return {
    read: () => value,
    subscribe: (redraw: () => void) => {
      let timer: ReturnType<typeof setTimeout> | undefined
      const schedule = () => {
        const boundary = value + msToNextTick(value, phases, Math.max(MIN_INTERVAL_MS, intervalMs))
        timer = setTimeout(tick, boundary + TICK_DELAY_MS - clock())
      }
      const tick = () => {
        value = clock()
        schedule()
        redraw()
      }
      if (active) schedule()
      return () => clearTimeout(timer)
    },
  }
}

/** The page's clock plus an offset; the view is drawn again just after each boundary of each phase. */
export function useTickingClock(
  offsetMs: number,
  intervalMs: number,
  active: boolean,
  phases: Phases,
): number {
  const phaseList = String(phases)
  const ticker = useMemo(
    () => createTicker(offsetMs, intervalMs, active, phaseList.split(',').map(Number)),
    [offsetMs, intervalMs, active, phaseList],
  )
  return useSyncExternalStore(ticker.subscribe, ticker.read)
}

/** The main process's time. */
export const useStageClock = (intervalMs = 1000, active = true, phases: Phases = 0): number =>
  useTickingClock(useContext(ClockOffsetContext), intervalMs, active, phases)

export const isTimerCounting = (timer: Timer): boolean => timer.running || timer.mode === 'toTime'

/** Ticks when the timer's shown second flips, and not at all while it stands. */
export const useTimerClock = (timer: Timer | null): number =>
  useStageClock(1000, timer !== null && isTimerCounting(timer), timer ? timerPhaseMs(timer) : 0)

export function useMessageText(text: string, timers: readonly Timer[] = []): string {
  const hasTokens = hasMessageTokens(text)
  const now = useStageClock(1000, hasTokens, tickPhasesMs(timers))
  return hasTokens ? expandMessageTokens(text, timers, now) : text
}

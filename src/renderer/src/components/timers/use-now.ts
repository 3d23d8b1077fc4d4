import { useTickingClock } from '#render/clock.ts'
import { getState, useStore } from '../../store/state.ts'

/** The main process's time; the view is drawn again just after each boundary of each phase. */
export function useNow(intervalMs = 1000, phases: number | readonly number[] = 0): number {
  const offsetMs = useStore((state) => state.clockOffsetMs)
  return useTickingClock(offsetMs, intervalMs, true, phases)
}

export const serverNow = (): number => Date.now() + getState().clockOffsetMs

// A ring round the monitor that this phone's own command has changed.
import { create } from 'zustand'

const FLASH_WINDOW_MS = 4000

export type MonitorName = 'program' | 'preview'

export const useFlash = create(() => ({ monitor: null as MonitorName | null, count: 0 }))

let windowEndsAt = 0
let flashed = true

export function openFlashWindow(): void {
  windowEndsAt = Date.now() + FLASH_WINDOW_MS
  flashed = false
}

export function flashChange(monitor: MonitorName): void {
  // A slide that is put on air passes through the preview first: the ring follows it.
  const follows = monitor === 'program' && useFlash.getState().monitor === 'preview'
  if (Date.now() >= windowEndsAt || (flashed && !follows)) return
  flashed = true
  useFlash.setState(({ count }) => ({ monitor, count: count + 1 }))
}

export const endFlash = (): void => useFlash.setState({ monitor: null })

/** A ring that fell due while another tab was open is shown only if it still means something. */
export function dropStaleFlash(): void {
  if (Date.now() >= windowEndsAt) endFlash()
}

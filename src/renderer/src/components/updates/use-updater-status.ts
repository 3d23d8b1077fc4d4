import { useSyncExternalStore } from 'react'
import type { UpdaterStatus } from '#core/updates/updater.ts'

const readers = new Set<() => void>()
let status: UpdaterStatus | null = null
let disconnect: (() => void) | undefined

function publish(next: UpdaterStatus): void {
  status = next
  for (const redraw of readers) redraw()
}

function connect(): () => void {
  let connected = true
  const unsubscribe = window.api.onUpdaterStatus(publish)
  window.api.updaterStatus().then(
    // A push that came meanwhile is newer.
    (answer) => connected && !status && publish(answer),
    () => {},
  )
  return () => {
    connected = false
    status = null
    unsubscribe()
  }
}

function subscribe(redraw: () => void): () => void {
  if (readers.size === 0) disconnect = connect()
  readers.add(redraw)
  return () => {
    readers.delete(redraw)
    if (readers.size === 0) disconnect?.()
  }
}

/** The Settings button, which leads to the updates while one is ready. */
export const UPDATES_BUTTON_ID = 'updates-button'

/** Null until the first answer. All views share one subscription. */
export const useUpdaterStatus = (): UpdaterStatus | null => useSyncExternalStore(subscribe, () => status)

import { useState } from 'react'
import { load, store } from '../../shared/storage.ts'
import { L } from '../texts.ts'

const HINT_KEY = 'qp-remote-awake-hint'

/** Browsers offer it to secure pages only, and an address on the LAN is none. */
const hasWakeLock = 'wakeLock' in navigator
let lock: WakeLockSentinel | null = null
let dismissed = load(HINT_KEY) !== null

/** The system takes the lock back whenever the page is hidden. */
export async function keepAwake(): Promise<void> {
  if (!hasWakeLock || document.hidden || lock?.released === false) return
  lock = await navigator.wakeLock.request('screen').catch(() => null)
}

export function KeepAwakeHint() {
  const [shown, setShown] = useState(!hasWakeLock && !dismissed)

  function dismissAwake(): void {
    dismissed = true
    store(HINT_KEY, '1')
    setShown(false)
  }

  if (!shown) return null
  return (
    <aside className="awake">
      <p>{L.keepAwake}</p>
      <button className="button" onClick={dismissAwake}>
        {L.dismiss}
      </button>
    </aside>
  )
}

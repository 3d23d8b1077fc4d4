import { useEffect } from 'react'
import { setWorkspace } from '../../store/panels.ts'
import { storeT, useStore } from '../../store/state.ts'
import { notify } from '../../store/toasts.ts'
import { recall, remember } from '../../utils/remembered.ts'

const LIVE_HINT_KEY = 'orvanta.liveHintShown'
const HINT_MS = 12_000

/** Tells of the Live workspace, once ever, when a show runs in Prepare on a narrow window. */
export function useLiveHint(cramped: boolean): void {
  const applies = useStore((state) => state.isLive && cramped)
  useEffect(() => {
    // Without a storage there is no hint, rather than one at every service.
    if (!applies || recall(LIVE_HINT_KEY) || !remember(LIVE_HINT_KEY, '1')) return
    const t = storeT()
    notify(t('workspace.liveHint'), 'info', {
      duration: HINT_MS,
      action: { label: t('workspace.live'), onClick: () => setWorkspace('live') },
    })
  }, [applies])
}

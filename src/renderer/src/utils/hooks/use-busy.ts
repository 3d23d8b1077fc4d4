import { useCallback, useRef, useState } from 'react'

/** Runs one piece of work at a time: what is asked for meanwhile is dropped. The work reports its own failures. */
export function useBusy(): [busy: boolean, run: (work: () => Promise<unknown>) => void] {
  const [busy, setBusy] = useState(false)
  const running = useRef(false)
  const run = useCallback((work: () => Promise<unknown>) => {
    if (running.current) return
    running.current = true
    setBusy(true)
    void work().finally(() => {
      running.current = false
      setBusy(false)
    })
  }, [])
  return [busy, run]
}

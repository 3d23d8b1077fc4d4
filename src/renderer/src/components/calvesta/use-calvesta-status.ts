import { useEffect, useState } from 'react'
import type { CalvestaStatus } from '#core/calvesta/status.ts'

/** Null until the first answer or push. */
export function useCalvestaStatus(): CalvestaStatus | null {
  const [status, setStatus] = useState<CalvestaStatus | null>(null)
  useEffect(() => {
    window.api.calvestaStatus().then(
      // A push that came first is the newer one.
      (answer) => setStatus((pushed) => pushed ?? answer),
      () => {},
    )
    return window.api.onCalvestaStatus(setStatus)
  }, [])
  return status
}

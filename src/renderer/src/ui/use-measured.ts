import { useCallback, useState } from 'react'

/** A measurement, null before the first. Storing an equal one renders nothing, so size observers cannot loop. */
export function useMeasured<T extends object>(): [T | null, (next: T | null) => void] {
  const [value, setValue] = useState<T | null>(null)
  const store = useCallback((next: T | null) => {
    setValue((old) => (JSON.stringify(old) === JSON.stringify(next) ? old : next))
  }, [])
  return [value, store]
}

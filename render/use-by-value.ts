import { useMemo } from 'react'

/** Every state arrives as a fresh copy. This gives plain data one identity for as long as its content is the same. */
export function useByValue<T extends object | null>(value: T): T {
  const json = JSON.stringify(value)
  return useMemo(() => JSON.parse(json) as T, [json])
}

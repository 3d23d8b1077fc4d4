/*
 * Tells a component whether a CSS media query matches and redraws it when the answer changes.
 */
import { useMemo, useSyncExternalStore } from 'react'

export function useMediaQuery(query: string): boolean {
  // A new `subscribe` at every render would make React subscribe again.
  const source = useMemo(() => {
    const list = matchMedia(query)
    return {
      read: () => list.matches,
      subscribe: (redraw: () => void) => {
        list.addEventListener('change', redraw)
        return () => list.removeEventListener('change', redraw)
      },
    }
  }, [query])
  return useSyncExternalStore(source.subscribe, source.read)
}

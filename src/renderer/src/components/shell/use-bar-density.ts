import { type RefObject, useLayoutEffect, useState } from 'react'
import { flushSync } from 'react-dom'

/** Richest first: with key caps, with words, with glyphs alone. */
export const DENSITY = { full: 0, labels: 1, icons: 2 } as const

/** The richest step at which the row's content fits, settled before each paint. */
export function useBarDensity(rowRef: RefObject<HTMLElement | null>, contentKey: string): number {
  const [room, setRoom] = useState('')
  const key = `${room} ${contentKey}`
  const [tried, setTried] = useState<{ key: string; step: number }>({ key, step: DENSITY.full })
  const step = tried.key === key ? tried.step : DENSITY.full

  useLayoutEffect(() => {
    const row = rowRef.current
    if (!row) return
    const measure = () => setRoom(`${row.clientWidth} ${document.fonts.status}`)
    const observer = new ResizeObserver(() => flushSync(measure))
    observer.observe(row)
    // The first measure may be of a fallback face.
    void document.fonts.ready.then(measure)
    return () => observer.disconnect()
  }, [rowRef])

  useLayoutEffect(() => {
    const row = rowRef.current
    if (row && step < DENSITY.icons && row.scrollWidth > row.clientWidth + 1)
      setTried({ key, step: step + 1 })
  }, [rowRef, key, step])

  return step
}

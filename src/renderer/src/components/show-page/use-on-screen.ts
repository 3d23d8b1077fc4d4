import { type RefObject, useEffect, useState } from 'react'

/** A long service has thousands of slides; only those in view are drawn. */
export function useOnScreen(ref: RefObject<Element | null>, active = true): boolean {
  const [onScreen, setOnScreen] = useState(false)
  useEffect(() => {
    if (!ref.current || !active) return
    const observer = new IntersectionObserver((entries) =>
      setOnScreen(entries.at(-1)?.isIntersecting ?? false),
    )
    observer.observe(ref.current)
    return () => observer.disconnect()
  }, [ref, active])
  return active && onScreen
}

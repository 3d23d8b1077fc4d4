import { useEffect } from 'react'
import { useLatest } from './use-latest.ts'

type EventMap = WindowEventMap & DocumentEventMap

/** Listens while `active`. Renders do not install it again, so it keeps its place among the target's listeners. */
export function useListener<Type extends keyof EventMap>(
  target: EventTarget,
  type: Type,
  listener: (event: EventMap[Type]) => void,
  { active, capture = false }: { active: boolean; capture?: boolean },
): void {
  const handle = useLatest((event: Event) => listener(event as EventMap[Type]))
  useEffect(() => {
    if (!active) return
    target.addEventListener(type, handle, capture)
    return () => target.removeEventListener(type, handle, capture)
  }, [target, type, handle, active, capture])
}

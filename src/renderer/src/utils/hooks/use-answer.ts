import { useEffect, useState } from 'react'
import { useLatest } from './use-latest.ts'

/** What `ask` answered for the current `key`: undefined while it is on its way. An answer for another key is dropped. */
export function useAnswer<T>(key: unknown, ask: () => Promise<T>): T | undefined {
  const [answer, setAnswer] = useState<{ key: unknown; value: T }>()
  const askNow = useLatest(ask)
  useEffect(() => {
    let wanted = true
    void askNow().then((value) => wanted && setAnswer({ key, value }))
    return () => {
      wanted = false
    }
  }, [key, askNow])
  return answer && answer.key === key ? answer.value : undefined
}

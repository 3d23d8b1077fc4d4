import { useCallback, useState } from 'react'

/**
 * For a dialog that starts afresh from what it is opened for. Give it `shown.key` as its key; `shown` outlives the
 * closing, for the exit.
 */
export function useDialogRequest<Request>() {
  const [shown, setShown] = useState<{ request: Request; key: number; open: boolean } | null>(null)
  const show = useCallback(
    (request: Request) => setShown((last) => ({ request, key: (last?.key ?? 0) + 1, open: true })),
    [],
  )
  const close = useCallback(() => setShown((last) => last && { ...last, open: false }), [])
  return { shown, show, close }
}

import { useLayoutEffect, useRef, useState } from 'react'
import { useBusy } from './use-busy.ts'

/**
 * Saves an editor's draft and closes the editor, unless the draft was edited while the save ran. `write` answers
 * whether it stored the draft. `saved` is the draft as it was opened or last stored.
 */
export function useDraftSave<Draft>(draft: Draft, onClose: () => void, write: () => Promise<boolean>) {
  const [saved, setSaved] = useState(draft)
  const [saving, run] = useBusy()
  // Null once the editor has gone: a late answer must not close the one that was opened after it.
  const onScreen = useRef<Draft>(null)
  useLayoutEffect(() => {
    onScreen.current = draft
    return () => {
      onScreen.current = null
    }
  }, [draft])

  const save = () =>
    run(async () => {
      if (!(await write())) return
      setSaved(draft)
      if (onScreen.current === draft) onClose()
    })
  return { saved, saving, save }
}

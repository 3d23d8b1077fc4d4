import { useRef } from 'react'
import { useT } from '../i18n.tsx'
import { useLatest } from '../utils/hooks/use-latest.ts'
import { useConfirm } from './confirm-context.ts'

/** Asks whether unsaved changes may go. While the question is open, asking again gives null. */
export function useDiscardQuestion(): () => Promise<boolean> | null {
  const t = useT()
  const confirm = useConfirm()
  const asking = useRef(false)
  return useLatest(() => {
    if (asking.current) return null
    asking.current = true
    return confirm({
      tone: 'danger',
      title: t('confirm.discardTitle'),
      description: t('confirm.discardBody'),
      confirmLabel: t('confirm.discard'),
      cancelLabel: t('confirm.keepEditing'),
    }).finally(() => (asking.current = false))
  })
}

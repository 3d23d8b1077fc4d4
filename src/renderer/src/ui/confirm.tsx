/*
 * Turns a yes-or-no question into a promise that components below the provider can await. Asking
 * stores the options in state, which opens the modal, and keeps the promise's resolve function in
 * a ref. The modal's onClose and the confirm button both end in answer, which settles the promise
 * and closes the modal.
 */
import { type ReactNode, useCallback, useRef, useState } from 'react'
import { useT } from '../i18n.tsx'
import { Button } from './button.tsx'
import { cn } from './cn.ts'
import { ConfirmContext, type ConfirmFn, type ConfirmOptions } from './confirm-context.ts'
import { Icon } from './icon.tsx'
import { Modal, ModalCloseButton } from './modal.tsx'
import { useRetained } from './presence.ts'
import { TONE_CLASSES } from './tone.ts'

/**
 * The labels are translation keys, used only when the question brings no confirmLabel.
 */
const TONES = {
  danger: { chip: TONE_CLASSES.danger, icon: 'alert', variant: 'destructive', label: 'common.delete' },
  default: { chip: TONE_CLASSES.brand, icon: 'info', variant: 'default', label: 'confirm.confirm' },
} as const

/** Draws the window's one question. A new question answers the one before it with no. */
export function ConfirmProvider({ children }: { children: ReactNode }) {
  const t = useT()
  const [question, setQuestion] = useState<ConfirmOptions | null>(null)
  const resolver = useRef<(confirmed: boolean) => void>(null)

  // Touches nothing but a ref and a state setter, so it keeps one identity and opening a question
  // does not rerender every user of the context.
  const confirm = useCallback<ConfirmFn>((options = {}) => {
    // Without this, the caller of a question that is still open would wait forever.
    resolver.current?.(false)
    setQuestion(options)
    // The executor runs at once, so the resolver is in place before the caller gets the promise.
    return new Promise((resolve) => (resolver.current = resolve))
  }, [])

  function answer(confirmed: boolean) {
    resolver.current?.(confirmed)
    resolver.current = null
    setQuestion(null)
  }

  // Before the first question the empty object lets title and tone fall back to their defaults.
  const shown = useRetained(question) ?? {}
  const title = shown.title ?? t('confirm.title')
  const tone = TONES[shown.tone ?? 'danger']

  return (
    <ConfirmContext value={confirm}>
      {children}
      <Modal
        open={question !== null}
        onClose={() => answer(false)}
        size="sm"
        hideClose
        aria-label={title}
        bodyClassName="flex gap-3"
        footer={
          <>
            {/* Enter pressed by habit must never confirm. */}
            <ModalCloseButton data-autofocus>{shown.cancelLabel}</ModalCloseButton>
            <Button variant={tone.variant} onClick={() => answer(true)}>
              {shown.confirmLabel ?? t(tone.label)}
            </Button>
          </>
        }
      >
        <span className={cn('grid size-10 shrink-0 place-items-center rounded-full', tone.chip)}>
          <Icon name={tone.icon} size={20} />
        </span>
        <div className="flex min-w-0 flex-col justify-center gap-1 wrap-break-word">
          <strong className="font-display text-title font-semibold">{title}</strong>
          {shown.description && <p className="text-ink-3">{shown.description}</p>}
        </div>
      </Modal>
    </ConfirmContext>
  )
}

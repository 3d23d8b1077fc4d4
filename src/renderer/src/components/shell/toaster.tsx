/*
 * Draws the store's toasts as a stack of cards, in a portal on the body. A toast goes in two
 * steps: when its time runs out or it is closed, its row is marked as leaving and folds up, and
 * only after the fold is it removed from the store. A pointer moving over the card, or focus
 * inside it, holds the first step back.
 */
import { useEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { useT } from '../../i18n.tsx'
import { type Toast, type ToastTone, useStore } from '../../store/state.ts'
import { dismissToast } from '../../store/toasts.ts'
import {
  Button,
  cn,
  DURATION,
  Icon,
  IconButton,
  type IconName,
  prefersReducedMotion,
  TONE_CLASSES,
} from '../../ui/index.ts'

/**
 * The `error` tone takes the tint named `danger`. As a full `Record`, the table fails to compile
 * if a new tone is added without an entry.
 */
const TONES: Record<ToastTone, { icon: IconName; tint: string }> = {
  success: { icon: 'checkCircle', tint: TONE_CLASSES.success },
  error: { icon: 'alertCircle', tint: TONE_CLASSES.danger },
  info: { icon: 'info', tint: TONE_CLASSES.info },
}

function ToastCard({ toast, onClose }: { toast: Toast; onClose: () => void }) {
  const t = useT()
  const { message, tone, description, action } = toast
  return (
    <div
      role={tone === 'error' ? 'alert' : 'status'}
      className="flex items-start gap-2.5 rounded-card bg-raised p-2 shadow-float"
    >
      <span className={cn('grid size-7 shrink-0 place-items-center rounded-field', TONES[tone].tint)}>
        <Icon name={TONES[tone].icon} size={17} />
      </span>
      <div className="min-w-0 flex-1 self-center wrap-break-word">
        <p className="font-semibold">{message}</p>
        {description && <p className="text-caption text-ink-3">{description}</p>}
        {action && (
          <Button
            variant="ghost"
            size="sm"
            className="-mb-0.5 -ml-2 h-6 px-2 text-caption text-brand-ink hover:text-brand-ink"
            onClick={() => {
              // The action runs before the card closes, so if it throws, the toast stays.
              // `onClose` does not remove the toast at once but starts the fold.
              action.onClick()
              onClose()
            }}
          >
            {action.label}
          </Button>
        )}
      </div>
      <IconButton
        noTooltip
        icon="x"
        size="iconSm"
        iconSize={15}
        label={t('common.dismiss')}
        onClick={onClose}
      />
    </div>
  )
}

function ToastRow({ toast }: { toast: Toast }) {
  const { id, duration } = toast
  const [pointed, setPointed] = useState(false)
  const [focused, setFocused] = useState(false)
  // Nothing sets this back to false, so a toast that has begun to leave will go. The row is inert
  // from then on, which keeps the action from being pressed a second time during the fold.
  const [leaving, setLeaving] = useState(false)

  const paused = pointed || focused
  // Pausing clears the timer, and resuming starts the full duration again, not the remainder. With
  // a duration of 5000, a pointer that arrives after 4000 and later leaves gives the toast another
  // 5000.
  useEffect(() => {
    if (paused) return
    const timer = setTimeout(() => setLeaving(true), duration)
    return () => clearTimeout(timer)
  }, [paused, duration])

  useEffect(() => {
    if (!leaving) return
    // Removing the toast earlier would unmount the row in the middle of its fold. With reduced
    // motion there is no fold to wait for, so the delay is 0.
    const timer = setTimeout(() => dismissToast(id), prefersReducedMotion() ? 0 : DURATION.collapse)
    return () => clearTimeout(timer)
  }, [leaving, id])

  return (
    <div
      data-toast
      inert={leaving}
      aria-hidden={leaving || undefined}
      className={cn(
        'grid animate-page-in transition-[grid-template-rows,opacity] duration-(--duration-toast-fold) motion-reduce:transition-none',
        leaving ? 'grid-rows-[0fr] opacity-0' : 'grid-rows-[1fr]',
      )}
    >
      <div className="min-h-0 min-w-0">
        <div
          role="presentation"
          className="pointer-events-auto mt-1.5 no-drag"
          // Not on entering: a toast that appears under a resting pointer would stay for good.
          onMouseMove={() => setPointed(true)}
          onMouseLeave={() => setPointed(false)}
          // The Enter that is meant for Undo would otherwise be Take.
          onFocus={() => setFocused(true)}
          onBlur={() => setFocused(false)}
        >
          <ToastCard toast={toast} onClose={() => setLeaving(true)} />
        </div>
      </div>
    </div>
  )
}

/**
 * The container lets presses through to whatever lies beneath, and each card's wrapper takes the
 * pointer again. Rows are keyed by the toast's id, so the timer and pause state of one survive
 * when another goes.
 */
export function Toaster() {
  const toasts = useStore((state) => state.toasts)
  return createPortal(
    <div
      aria-live="polite"
      aria-atomic="false"
      className={cn(
        'pointer-events-none fixed right-4 bottom-[calc(var(--h-show-bar)+var(--shell-gap)+6px)] z-(--z-toast) w-90 max-w-[calc(100vw-32px)]',
        // That corner is where a large dialog or an editor has its Save button.
        'corner-taken:inset-x-0 corner-taken:top-0 corner-taken:bottom-auto corner-taken:mx-auto',
      )}
    >
      {toasts.map((toast) => (
        <ToastRow key={toast.id} toast={toast} />
      ))}
    </div>,
    document.body,
  )
}

import { type MouseEvent, useId, useRef } from 'react'
import { useT } from '../i18n.tsx'
import { useLatest } from '../utils/hooks/use-latest.ts'
import { useListener } from '../utils/hooks/use-listener.ts'
import { isSaveKey } from '../utils/input/keyboard.ts'
import { isTopLayer, ModalLayerContext, useModalLayer } from '../utils/input/modal-stack.ts'
import { Button, type ButtonProps } from './button.tsx'
import { cn } from './cn.ts'
import { ModalContent, type ModalView } from './modal-content.tsx'
import { ModalCloseContext, useModalClose } from './modal-context.ts'
import { OverlayRoot } from './overlay-root.tsx'
import { useFrozenWhileClosed, usePresence } from './presence.ts'
import { useDialogFocus } from './use-dialog-focus.ts'
import { useDiscardQuestion } from './use-discard-question.ts'

const SIZES = {
  sm: 'max-w-(--w-dialog-sm)',
  md: 'max-w-(--w-dialog-md)',
  lg: 'max-w-(--w-dialog-lg)',
  xl: 'max-w-(--w-dialog-xl)',
  full: 'h-full',
}

export interface ModalProps extends ModalView {
  open: boolean
  /** Comes after the question about unsaved changes, if there is one. */
  onClose: () => void
  size?: keyof typeof SIZES | undefined
  /** Unsaved changes: closing asks first. */
  dirty?: boolean | undefined
  /** Nothing closes it before the answer: a failed save would leave no draft behind. */
  saving?: boolean | undefined
  closeOnBackdrop?: boolean | undefined
  /** The footer must then offer a way out. */
  hideClose?: boolean | undefined
  /** For a dialog whose height follows what is typed: its top then stays where it is. */
  atTop?: boolean | undefined
  /** Mod+S, while this dialog is the top layer. */
  onSave?: (() => void) | undefined
  /** The name of a dialog without a title. */
  'aria-label'?: string | undefined
}

function useGuardedClose(dirty: boolean, saving: boolean, onClose: () => void): () => void {
  const askToDiscard = useDiscardQuestion()
  const close = useLatest(onClose)
  return useLatest(() => {
    if (saving) return
    if (dirty) void askToDiscard()?.then((discard) => discard && close())
    else close()
  })
}

export function Modal({
  open,
  onClose,
  dirty = false,
  saving = false,
  closeOnBackdrop = true,
  hideClose = false,
  atTop,
  onSave,
  'aria-label': ariaLabel,
  ...liveView
}: ModalProps) {
  const { size = 'md', ...view } = useFrozenWhileClosed(open, liveView)
  const { mounted, closing } = usePresence(open)
  const backdropRef = useRef<HTMLDivElement>(null)
  const panelRef = useRef<HTMLDivElement>(null)
  const titleId = useId()
  const descriptionId = useId()
  const requestClose = useGuardedClose(dirty, saving, onClose)
  const layer = useModalLayer(open, requestClose)
  useDialogFocus(open, panelRef, layer)

  function saveOnKey(event: KeyboardEvent) {
    if (!onSave || !isSaveKey(event) || !isTopLayer(layer)) return
    event.preventDefault()
    onSave()
  }
  useListener(document, 'keydown', saveOnKey, { active: open })

  function onBackdropPress(event: MouseEvent) {
    if (event.target !== event.currentTarget) return
    // The press would drop the focus on the page's body, after the opener has got it back.
    event.preventDefault()
    if (closeOnBackdrop) requestClose()
  }

  if (!mounted) return null
  return (
    <OverlayRoot
      ref={backdropRef}
      closing={closing}
      onMouseDown={onBackdropPress}
      className={cn(
        // No blur: without a graphics card it takes 300 ms for every frame, and the outputs need that processor.
        'inset-0 z-(--z-dialog) flex items-center justify-center bg-scrim p-6',
        // Clear of the window controls that Windows and Linux draw over the header.
        'pt-[max(1.5rem,calc(env(titlebar-area-height,0px)+0.75rem))]',
        atTop && 'items-start pt-[14vh]',
        closing ? 'animate-fade-out' : 'animate-fade-in',
      )}
    >
      <div
        ref={panelRef}
        role="dialog"
        tabIndex={-1}
        aria-modal={open || undefined}
        aria-label={view.title ? undefined : ariaLabel}
        aria-labelledby={view.title ? titleId : undefined}
        aria-describedby={view.title && view.description ? descriptionId : undefined}
        className={cn(
          'flex max-h-full w-full flex-col overflow-hidden rounded-hero bg-raised shadow-float',
          SIZES[size],
          closing ? 'animate-dialog-out' : 'animate-dialog-in',
        )}
      >
        <ModalLayerContext value={layer}>
          <ModalCloseContext value={requestClose}>
            <ModalContent
              {...view}
              open={open}
              hideClose={hideClose}
              titleId={titleId}
              descriptionId={descriptionId}
            />
          </ModalCloseContext>
        </ModalLayerContext>
      </div>
    </OverlayRoot>
  )
}

/** A footer's Cancel: closes as Escape does. */
export function ModalCloseButton({ variant = 'ghost', children, ...props }: Omit<ButtonProps, 'onClick'>) {
  const t = useT()
  const close = useModalClose()
  return (
    <Button variant={variant} {...props} onClick={close}>
      {children ?? t('common.cancel')}
    </Button>
  )
}

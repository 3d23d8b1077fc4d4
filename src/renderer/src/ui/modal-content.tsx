/*
 * Lays out the inside of a dialog: an optional header, the scrolling body, an error band and a
 * footer. `Modal` hands it a view that is frozen while the dialog closes, together with the live
 * `open`, so the content can stay on screen while the error band already knows that the dialog is
 * closed. The close button takes its action from context and so passes the same guard as Escape.
 * Only the body scrolls; the other parts keep their height.
 */
import { type ReactNode, useEffect, useRef } from 'react'
import { useT } from '../i18n.tsx'
import { cn } from './cn.ts'
import { IconButton } from './icon-button.tsx'
import { Icon, type IconName } from './icon.tsx'
import { useModalClose } from './modal-context.ts'
import { TONE_CLASSES } from './tone.ts'

/** What a dialog shows, and goes on showing during its exit. */
export interface ModalView {
  title?: ReactNode
  description?: ReactNode
  icon?: IconName | undefined
  iconTone?: 'brand' | 'warning' | 'danger' | undefined
  footer?: ReactNode
  footerAlign?: 'end' | 'between' | undefined
  error?: ReactNode
  headerActions?: ReactNode
  bodyClassName?: string | undefined
  children?: ReactNode
}

interface ModalContentProps extends ModalView {
  open: boolean
  hideClose: boolean
  /**
   * `Modal` makes both ids and points `aria-labelledby` and `aria-describedby` at them; the header
   * has to put them on the matching elements, or the dialog loses its name.
   */
  titleId: string
  descriptionId: string
}

export function ModalContent(props: ModalContentProps) {
  const { open, hideClose, title, headerActions, footer, footerAlign, error, bodyClassName, children } = props
  // An icon or a description alone brings no header: with `hideClose` and neither title nor
  // actions, both stay undrawn.
  const hasHeader = !!title || !!headerActions || !hideClose
  return (
    <>
      {hasHeader && <Header {...props} />}
      <div
        data-modal-body
        className={cn(
          'min-h-0 flex-1 scroll-py-4 overflow-y-auto p-4 -outline-offset-2',
          hasHeader && 'pt-1',
          bodyClassName,
        )}
      >
        {children}
      </div>
      {error && <ErrorBand open={open}>{error}</ErrorBand>}
      {footer && (
        <div
          data-modal-footer
          className={cn(
            'flex shrink-0 flex-wrap items-center gap-2 border-t px-4 py-3',
            footerAlign === 'between' ? 'justify-between' : 'justify-end',
          )}
        >
          {footer}
        </div>
      )}
    </>
  )
}

function Header({
  icon,
  iconTone = 'brand',
  title,
  titleId,
  description,
  descriptionId,
  headerActions,
  hideClose,
}: ModalContentProps) {
  const t = useT()
  const close = useModalClose()
  return (
    <div className="flex shrink-0 items-start gap-3 px-4 pt-4 pb-3">
      {icon && (
        <span className={cn('grid size-9 shrink-0 place-items-center rounded-field', TONE_CLASSES[iconTone])}>
          <Icon name={icon} size={20} />
        </span>
      )}
      <div className="flex min-w-0 flex-1 flex-col justify-center gap-0.5 self-stretch wrap-break-word">
        {title && (
          <h2 id={titleId} className="font-display text-title font-semibold">
            {title}
          </h2>
        )}
        {description && (
          <div id={descriptionId} className="text-caption text-ink-3">
            {description}
          </div>
        )}
      </div>
      <div className={cn('-my-1 -mr-1 flex shrink-0 items-center gap-2', !description && 'self-center')}>
        {headerActions}
        {!hideClose && (
          <IconButton icon="x" iconSize={16} size="iconSm" label={t('common.close')} onClick={close} />
        )}
      </div>
    </div>
  )
}

/**
 * Takes the focus when an error appears or its words change while the dialog is open.
 */
function ErrorBand({ open, children }: { open: boolean; children: ReactNode }) {
  const ref = useRef<HTMLDivElement>(null)
  // The text last focused, or null if none was. A ref, because writing it must not cause another
  // render.
  const announced = useRef<string>(null)

  // Compared by its words: an element is new on every render, and would pull the focus out of a field at every key.
  useEffect(() => {
    // Null while closed, so an error that changes during the exit cannot pull the focus back from
    // the opener.
    const band = open ? ref.current : null
    if (band && band.textContent !== announced.current) {
      band.scrollIntoView({ block: 'nearest' })
      band.focus()
    }
    // Runs after every render. "Refused" drawn twice takes the focus once; closing resets it to
    // null, so the same words take it again on reopening.
    announced.current = band?.textContent ?? null
  })

  // `tabIndex` -1 lets the effect focus the band while Tab passes it by.
  return (
    <div
      ref={ref}
      role="alert"
      tabIndex={-1}
      className={cn('flex shrink-0 gap-2.5 border-t px-4 py-2.5 outline-none', TONE_CLASSES.danger)}
    >
      <Icon name="alertCircle" size={16} className="mt-px" />
      <div className="min-w-0 flex-1 wrap-break-word select-text">{children}</div>
    </div>
  )
}

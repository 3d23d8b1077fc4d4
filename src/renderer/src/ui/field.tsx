/*
 * Ties a caption, a note and a control together so that callers need not handle ids. Field clones
 * its child with the id its label points to and with ARIA attributes that refer to the hint or
 * error, then lays the parts out stacked or inline. FieldGroup only puts a heading above several
 * fields and wires nothing.
 */
import {
  type AriaAttributes,
  cloneElement,
  type ComponentProps,
  isValidElement,
  type ReactNode,
  useId,
} from 'react'
import { cn } from './cn.ts'

export function Label({ className, ...props }: ComponentProps<'label'>) {
  // oxlint-disable-next-line jsx-a11y/label-has-associated-control -- the caller passes htmlFor
  return <label className={cn('block text-body font-semibold text-ink-2', className)} {...props} />
}

export interface FieldProps {
  label: ReactNode
  hint?: ReactNode
  /** Replaces the hint and marks the control invalid. */
  error?: ReactNode
  required?: boolean | undefined
  /** inline puts the control at the right, for switches. */
  layout?: 'stack' | 'inline' | undefined
  /** One control, which is given its id and its ARIA attributes. */
  children: ReactNode
  className?: string | undefined
}

/**
 * What Field injects into its child. A component used there has to accept these and pass them to
 * the real control, as ColorInput does by spreading them on its text input and not on the swatch.
 */
export type FieldWiring = Pick<AriaAttributes, 'aria-invalid' | 'aria-describedby' | 'aria-required'> & {
  id?: string | undefined
}

export function Field({ label, hint, error, required, layout = 'stack', children, className }: FieldProps) {
  const baseId = useId()
  // Anything but a single element, such as an array or plain text, is drawn as it is, without id
  // or ARIA attributes.
  const child = isValidElement<FieldWiring>(children) ? children : null
  // A child's own id wins, so other references to it stay valid. The note's id comes from baseId
  // regardless.
  const id = child?.props.id ?? baseId
  // The error goes first, and an empty one counts as none. The two suffixes give hint and error
  // different ids, hence different keys below.
  const noteId = error ? `${baseId}-error` : hint ? `${baseId}-hint` : undefined

  // Cloned props override the child's, even with undefined: its own aria-describedby and
  // aria-required are lost, whereas its aria-invalid survives as long as there is no error.
  const control = child
    ? cloneElement(child, {
        id,
        'aria-invalid': error ? true : child.props['aria-invalid'],
        'aria-describedby': noteId,
        'aria-required': required || undefined,
      })
    : children
  const caption = (
    <Label htmlFor={id} className="w-fit">
      {label}
      {required && (
        <span aria-hidden className="ml-0.5 text-danger-ink">
          *
        </span>
      )}
    </Label>
  )
  // The key makes an error a new element: a screen reader announces an alert when it appears.
  const note = noteId && (
    <p
      key={noteId}
      id={noteId}
      role={error ? 'alert' : undefined}
      className={cn('text-2xs leading-3.75', error ? 'text-danger-ink' : 'text-ink-3')}
    >
      {error || hint}
    </p>
  )

  // The note stays under the caption here, and min-w-0 lets long text wrap instead of pushing the
  // control out.
  if (layout === 'inline') {
    return (
      <div className={cn('flex items-start gap-3', className)}>
        <div className="flex min-w-0 flex-1 flex-col gap-0.5 pt-px">
          {caption}
          {note}
        </div>
        <div className="flex shrink-0">{control}</div>
      </div>
    )
  }
  return (
    <div className={cn('flex min-w-0 flex-col gap-1.5', className)}>
      {caption}
      {control}
      {note}
    </div>
  )
}

interface FieldGroupProps {
  title: ReactNode
  description?: ReactNode
  children: ReactNode
  className?: string | undefined
}

export function FieldGroup({ title, description, children, className }: FieldGroupProps) {
  return (
    <section className={cn('flex flex-col gap-3', className)}>
      <div className="flex flex-col gap-1">
        <h3 className="eyebrow">{title}</h3>
        {description && <p className="text-caption text-ink-3">{description}</p>}
      </div>
      {children}
    </section>
  )
}

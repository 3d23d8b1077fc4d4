/*
 * Holds the common look of text fields and the two native elements that wear it. Both merge the
 * caller's className after their own classes, so the caller wins a clash.
 */
import type { ComponentProps } from 'react'
import { cn } from './cn.ts'

/** The look of inputs, text areas and select triggers. */
export const fieldClass = cn(
  'w-full min-w-0 rounded-field border border-line-strong bg-field px-2.5 text-body text-ink transition outline-none',
  'placeholder:text-ink-4 hover:border-ink-4/60 focus:border-focus focus:shadow-(--focus-ring)',
  'disabled:cursor-not-allowed disabled:border-line-strong disabled:opacity-60',
  'aria-invalid:border-danger aria-invalid:focus:shadow-[0_0_0_2px] aria-invalid:focus:shadow-danger/40',
)

/**
 * The text-title of lg replaces the text-body of fieldClass, because cn keeps the later text size.
 */
export const FIELD_SIZES = { sm: 'h-8', default: 'h-9', lg: 'h-11 text-title' }

export interface InputProps extends ComponentProps<'input'> {
  /**
   * Leaves the native size attribute, a width in characters, free for use.
   */
  inputSize?: keyof typeof FIELD_SIZES | undefined
}

// React's autoFocus leaves no attribute, so a dialog would not find the field without data-autofocus.
export function Input({ inputSize = 'default', type = 'text', className, ...props }: InputProps) {
  // autoFocus is read but stays in props, so React still focuses the field on mounting. When it is
  // false, undefined keeps the data attribute off the element.
  return (
    <input
      type={type}
      data-autofocus={props.autoFocus || undefined}
      className={cn(fieldClass, 'placeholder-shown:text-ellipsis', FIELD_SIZES[inputSize], className)}
      {...props}
    />
  )
}

export type TextareaProps = ComponentProps<'textarea'>

export function Textarea({ className, ...props }: TextareaProps) {
  // A minimum height, not one of FIELD_SIZES, lets more rows make the area taller.
  return (
    <textarea
      data-autofocus={props.autoFocus || undefined}
      className={cn(fieldClass, 'block min-h-20 py-2 leading-relaxed', className)}
      {...props}
    />
  )
}

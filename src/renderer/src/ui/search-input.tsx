/*
 * A controlled search field: the text lives with the owner, and typing, Escape and the clear
 * button all report through onValueChange. Escape clears even where no clear button is drawn.
 */
import type { KeyboardEvent, MouseEvent } from 'react'
import { cn } from './cn.ts'
import { Icon } from './icon.tsx'
import { Input, type InputProps } from './input.tsx'

/**
 * `className` styles the input, `wrapperClassName` the box around it and its icons.
 */
export interface SearchInputProps extends Omit<InputProps, 'type' | 'onChange' | 'value'> {
  value: string
  onValueChange: (value: string) => void
  /** Names the clear button; without it there is none. */
  clearLabel?: string | undefined
  wrapperClassName?: string | undefined
}

/**
 * The paddings keep the text clear of the glyph in front and the button behind, so they must
 * change together with those.
 */
const SIZES = {
  sm: { glyph: 14, beforeText: 'pl-8', afterText: 'pr-8' },
  default: { glyph: 16, beforeText: 'pl-8.5', afterText: 'pr-9' },
  lg: { glyph: 16, beforeText: 'pl-8.5', afterText: 'pr-11' },
}

export function SearchInput({
  value,
  onValueChange,
  clearLabel,
  wrapperClassName,
  inputSize = 'default',
  className,
  onKeyDown,
  ...props
}: SearchInputProps) {
  const { glyph, beforeText, afterText } = SIZES[inputSize]
  // Also decides the padding at the end, so the text gets the full width while there is no button.
  const clearable = value !== '' && !!clearLabel

  /** The first Escape clears; only the next one closes the overlay around the field. */
  function clearOnEscape(event: KeyboardEvent<HTMLInputElement>) {
    // During composition Escape belongs to the input method, and clearing then would lose the
    // whole text. With an empty field the key passes on untouched.
    if (event.key === 'Escape' && !event.shiftKey && value !== '' && !event.nativeEvent.isComposing) {
      event.preventDefault()
      event.stopPropagation()
      onValueChange('')
    }
    // Runs after a clearing too, with the event's default already prevented and the value prop
    // still the old one.
    onKeyDown?.(event)
  }

  /** The button goes with the text, so the field takes the focus: the next letters are no live shortcuts. */
  function clear({ currentTarget }: MouseEvent) {
    onValueChange('')
    // The input is looked up from the button's parent, so both must stay direct or nested children
    // of the same wrapper.
    currentTarget.parentElement?.querySelector('input')?.focus()
  }

  return (
    <div className={cn('relative flex w-full items-center', wrapperClassName)}>
      <Icon name="search" size={glyph} className="pointer-events-none absolute left-2.75 z-1 text-ink-3" />
      <Input
        type="search"
        inputSize={inputSize}
        value={value}
        onChange={(event) => onValueChange(event.target.value)}
        onKeyDown={clearOnEscape}
        className={cn(
          '[&::-webkit-search-cancel-button]:hidden',
          beforeText,
          clearable && afterText,
          className,
        )}
        {...props}
      />
      {clearable && (
        <button
          type="button"
          aria-label={clearLabel}
          disabled={props.disabled}
          onClick={clear}
          className="absolute right-0 grid aspect-square h-full place-items-center rounded-field text-ink-4 -outline-offset-4 transition enabled:hover:text-ink"
        >
          <Icon name="x" size={14} />
        </button>
      )}
    </div>
  )
}

/*
 * A search field that holds its own text and reports it in three ways: at each change, after a
 * pause in typing, and on submit. A single timer carries the pause. Each change restarts it, while
 * a submit, a text shown through the handle and unmounting stop it, so that no outdated text is
 * reported later.
 */
import { type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react'
import { useT } from '../../i18n.tsx'
import { SearchInput } from '../../ui/index.ts'

const LIVE_SEARCH_MS = 250

export interface SearchFieldHandle {
  /** Shows a text that has been looked up already. */
  show: (text: string) => void
}

interface SearchFieldProps {
  ref: Ref<SearchFieldHandle>
  disabled: boolean
  onKey: () => void
  onPause: (text: string) => void
  onSubmit: (text: string) => void
}

/** Keeps the text to itself, so that a key does not redraw the verses. */
export function SearchField({ ref, disabled, onKey, onPause, onSubmit }: SearchFieldProps) {
  const t = useT()
  const [text, setText] = useState('')
  const timer = useRef<number>(undefined)

  function show(next: string) {
    window.clearTimeout(timer.current)
    setText(next)
  }
  function type(next: string) {
    show(next)
    onKey()
    // Blank text skips the wait: when "a" is typed and deleted, onPause('') runs at once and not
    // 250 ms later.
    if (next.trim()) timer.current = window.setTimeout(() => onPause(next), LIVE_SEARCH_MS)
    else onPause('')
  }
  useImperativeHandle(ref, () => ({ show }))
  useEffect(() => () => window.clearTimeout(timer.current), [])

  return (
    <form
      className="min-w-0 flex-1"
      onSubmit={(event) => {
        event.preventDefault()
        // Without this, Enter within 250 ms of a key would be followed by an onPause for the same
        // text.
        window.clearTimeout(timer.current)
        onSubmit(text)
      }}
    >
      <SearchInput
        inputSize="sm"
        value={text}
        onValueChange={type}
        disabled={disabled}
        spellCheck={false}
        placeholder={t('bible.searchPlaceholder')}
        aria-label={t('bible.search')}
        clearLabel={t('ui.clearSearch')}
      />
    </form>
  )
}

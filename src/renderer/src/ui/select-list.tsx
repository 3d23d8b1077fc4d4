/*
 * Draws the options as a listbox, with a search field above it if wanted. The focus stays in the
 * field or on the list, and the highlighted row is only pointed to by aria-activedescendant. The
 * query narrows the options to rows, and the highlight is an index into those rows, set by keys
 * and by pointer movement alike. Enter, a click, or Space when there is no search hands the option
 * to onChoose; changing the value and closing the panel are left to the caller.
 */
import { Fragment, type KeyboardEvent, memo, useEffect, useMemo, useRef, useState } from 'react'
import { useT } from '../i18n.tsx'
import { useLatest } from '../utils/hooks/use-latest.ts'
import { cn } from './cn.ts'
import { Icon } from './icon.tsx'
import { filterOptions, type Option } from './select-options.ts'
import { titleIfCut } from './title-if-cut.ts'

interface SelectListProps {
  /**
   * Prefix for the ids of the listbox and its rows. Select builds the same listbox id for its
   * trigger's aria-controls, so the suffix must stay equal in both places.
   */
  triggerId: string
  options: Option[]
  value: string
  searchable: boolean
  onChoose: (option: Option) => void
  onTab: () => void
}

/** The inside of a Select's panel. It is mounted anew at each opening, with no query and the current value highlighted. */
export function SelectList({ triggerId, options, value, searchable, onChoose, onTab }: SelectListProps) {
  const t = useT()
  const searchRef = useRef<HTMLInputElement>(null)
  const listRef = useRef<HTMLDivElement>(null)
  const [query, setQuery] = useState('')
  // An index into all options fits the rows here because the query starts empty and filters
  // nothing out. It is -1 when no option has the value, and the clamp below turns that into the
  // first row.
  const [wanted, setActive] = useState(() => options.findIndex((option) => option.value === value))
  const rows = useMemo(() => filterOptions(options, query), [options, query])
  // wanted may lie outside the rows. With 300 rows, ArrowDown on the last asks for 300 and gets
  // 299, and ArrowUp on the first asks for -1 and gets 0. With no rows the result is 0 and
  // activeRow is undefined.
  const active = Math.max(0, Math.min(wanted, rows.length - 1))
  const activeRow = rows[active]
  const activeId = activeRow && `${triggerId}-opt-${active}`
  // Select makes a new onChoose at each render; handed straight to the rows, it would redraw them
  // all in spite of the memo.
  const choose = useLatest(onChoose)

  // Waits one frame after mounting before taking the focus, and drops the request if the list is
  // gone by then. Without a search field the list itself is focused.
  useEffect(() => {
    const frame = requestAnimationFrame(() => (searchRef.current ?? listRef.current)?.focus())
    return () => cancelAnimationFrame(frame)
  }, [])

  useEffect(() => {
    if (activeId) document.getElementById(activeId)?.scrollIntoView({ block: 'nearest' })
  }, [activeId])

  function onKeyDown(event: KeyboardEvent) {
    // During text composition Enter and the arrows belong to the input method, not to the list.
    if (event.nativeEvent.isComposing) return
    // Tab is not cancelled: onTab first moves the focus to where the browser should go on from.
    if (event.key === 'Tab') return onTab()
    // Steps count from the clamped index, not from wanted, so one ArrowUp after running past the
    // end moves up at once.
    const row = { ArrowDown: active + 1, ArrowUp: active - 1, Home: 0, End: rows.length - 1 }[event.key]
    // In the search field a space is part of the query.
    const chooses = event.key === 'Enter' || (event.key === ' ' && !searchable)
    if (row === undefined && !chooses) return
    event.preventDefault()
    if (row !== undefined) setActive(row)
    else if (activeRow) onChoose(activeRow)
  }

  return (
    <>
      {searchable && (
        <div className="flex h-9 shrink-0 items-center gap-2 border-b px-3">
          <Icon name="search" size={14} className="text-ink-3" />
          <input
            ref={searchRef}
            role="combobox"
            aria-expanded
            aria-controls={`${triggerId}-listbox`}
            aria-autocomplete="list"
            aria-activedescendant={activeId}
            aria-label={t('ui.searchOptions')}
            placeholder={t('ui.searchOptions')}
            spellCheck={false}
            value={query}
            onChange={(event) => {
              setQuery(event.target.value)
              // The old index would point at some unrelated row among the new matches, so the
              // highlight returns to the first.
              setActive(0)
              // The scroll effect depends on the row's id, which is made from its index. If the
              // first row was highlighted already, the id stays the same and the effect does not
              // run, so the list is scrolled back here.
              listRef.current?.scrollTo(0, 0)
            }}
            onKeyDown={onKeyDown}
            className="h-full w-24 flex-1 outline-none placeholder:text-ink-4"
          />
        </div>
      )}
      <div
        ref={listRef}
        id={`${triggerId}-listbox`}
        role="listbox"
        tabIndex={searchable ? -1 : 0}
        aria-labelledby={triggerId}
        aria-activedescendant={searchable ? undefined : activeId}
        onKeyDown={onKeyDown}
        // A press on a row must not take the focus from the search field.
        onMouseDown={(event) => event.preventDefault()}
        className="max-h-66 scroll-py-1 overflow-y-auto p-1 outline-none"
      >
        {rows.map((option, index) => (
          <Fragment key={index}>
            {option.group && option.group !== rows[index - 1]?.group && (
              <div role="presentation" className="truncate px-2 pt-2 pb-1 eyebrow">
                {option.group}
              </div>
            )}
            <Row
              id={`${triggerId}-opt-${index}`}
              index={index}
              option={option}
              active={index === active}
              selected={option.value === value}
              onHover={setActive}
              onChoose={choose}
            />
          </Fragment>
        ))}
        {rows.length === 0 && <p className="flex h-8 items-center px-2 text-ink-3">{t('ui.noResults')}</p>}
      </div>
    </>
  )
}

interface RowProps {
  id: string
  index: number
  option: Option
  active: boolean
  selected: boolean
  /**
   * Takes the index so that the state setter can be passed as it is, the same function at each
   * render, which the memo needs.
   */
  onHover: (index: number) => void
  /**
   * Called for a disabled option too, by click or by Enter; Select's choose is what refuses it.
   */
  onChoose: (option: Option) => void
}

/** Memoised: moving the highlight through hundreds of fonts draws two rows. */
const Row = memo(function Row({ id, index, option, active, selected, onHover, onChoose }: RowProps) {
  return (
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/interactive-supports-focus -- the list holds the focus and the keys
    <div
      id={id}
      role="option"
      aria-selected={selected}
      aria-disabled={option.disabled || undefined}
      onMouseMove={() => onHover(index)}
      onClick={() => onChoose(option)}
      className={cn(
        'flex h-8 items-center gap-2 rounded-field px-2',
        active && 'bg-surface-3',
        selected && 'font-semibold text-brand-ink',
        option.disabled && 'cursor-not-allowed opacity-40',
      )}
    >
      <span onMouseEnter={titleIfCut} style={option.style} className="flex-1 truncate">
        {option.label}
      </span>
      {selected && <Icon name="check" size={14} strokeWidth={2.2} />}
    </div>
  )
})

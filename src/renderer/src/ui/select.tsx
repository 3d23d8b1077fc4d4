import {
  type KeyboardEvent,
  type ReactNode,
  useId,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { useModalLayer } from '../utils/input/modal-stack.ts'
import { AnchoredPanel } from './anchored-panel.tsx'
import { cn } from './cn.ts'
import { Icon } from './icon.tsx'
import { FIELD_SIZES, fieldClass } from './input.tsx'
import type { NativeSelectProps } from './native-select.tsx'
import { asOpener, focusRestsIn, type Opener, returnFocus, usePassOnOpener } from './opener.ts'
import { SelectList } from './select-list.tsx'
import { type Option, readOptions } from './select-options.ts'
import { titleIfCut } from './title-if-cut.ts'
import { useOutsidePress } from './use-outside-press.ts'

export interface SelectProps extends Omit<NativeSelectProps, 'value'> {
  /** Without a value the select keeps its own. */
  value?: string | number | null | undefined
  icon?: ReactNode
  /** Shown while no option has the value. */
  placeholder?: string | undefined
  /** Unless given: with more than eight options. */
  searchable?: boolean | undefined
  triggerClassName?: string | undefined
}

const MOST_WITHOUT_SEARCH = 8

/** A letter with a modifier is somebody else's shortcut: Mod+S must save, not open the list. */
function opensList({ key, ctrlKey, metaKey, altKey }: KeyboardEvent, searchable: boolean): boolean {
  if (key === 'ArrowDown' || key === 'ArrowUp') return true
  return searchable && key.length === 1 && key !== ' ' && !ctrlKey && !metaKey && !altKey
}

/** Used like a native select. A hidden one carries the value, the form attributes, the ref and the change event. */
export function Select({
  ref,
  id,
  value,
  onChange,
  onValueChange,
  icon,
  placeholder,
  searchable,
  size = 'default',
  className,
  triggerClassName,
  children,
  ...props
}: SelectProps) {
  const ownId = `${useId()}-select`
  const triggerId = id ?? ownId
  const nativeRef = useRef<HTMLSelectElement>(null)
  const triggerRef = useRef<HTMLButtonElement>(null)
  const panelRef = useRef<HTMLDivElement>(null)
  useImperativeHandle(ref, () => nativeRef.current as HTMLSelectElement, [])

  const options = useMemo(() => readOptions(children), [children])
  const hasSearch = searchable ?? options.length > MOST_WITHOUT_SEARCH
  const controlled = value !== null && value !== undefined
  const [ownValue, setOwnValue] = useState('')
  useLayoutEffect(() => {
    if (!controlled && options.length > 0) setOwnValue(nativeRef.current?.value ?? '')
  }, [controlled, options])
  const current = controlled ? String(value) : ownValue
  const selected = options.find((option) => option.value === current)

  const [open, setOpen] = useState(false)
  const [opening, setOpening] = useState<{ opener: Opener | null; count: number }>({ opener: null, count: 0 })
  if (open && props.disabled) setOpen(false)
  useModalLayer(open, closeToTrigger)
  useOutsidePress(open, [triggerRef, panelRef], () => setOpen(false))
  usePassOnOpener(panelRef, opening.opener)

  function show() {
    setOpening({ opener: asOpener(triggerRef.current), count: opening.count + 1 })
    setOpen(true)
  }
  function closeToTrigger() {
    setOpen(false)
    requestAnimationFrame(() => focusRestsIn(panelRef.current) && returnFocus(opening.opener))
  }
  /** The list stands at the end of the page; from the trigger the browser finds the control that really comes next. */
  function leaveByTab() {
    returnFocus(opening.opener)
    setOpen(false)
  }
  function choose(option: Option) {
    const native = nativeRef.current
    if (option.disabled || !native) return
    native.value = option.value
    native.dispatchEvent(new Event('change', { bubbles: true }))
    closeToTrigger()
  }
  function onTriggerKeyDown(event: KeyboardEvent) {
    if (open || !opensList(event, hasSearch)) return
    event.preventDefault()
    show()
  }

  return (
    <div className={cn('relative min-w-0', className)}>
      <select
        {...props}
        ref={nativeRef}
        id={`${triggerId}-native`}
        value={value ?? undefined}
        aria-hidden
        tabIndex={-1}
        className="sr-only"
        onChange={(event) => {
          if (!controlled) setOwnValue(event.target.value)
          onChange?.(event)
          onValueChange?.(event.target.value)
        }}
      >
        {children}
      </select>
      <button
        ref={triggerRef}
        id={triggerId}
        type="button"
        disabled={props.disabled}
        aria-haspopup="listbox"
        aria-expanded={open}
        aria-controls={open ? `${triggerId}-listbox` : undefined}
        // oxlint-disable-next-line jsx-a11y/role-supports-aria-props -- this button is a field, and takes a field's invalid look
        aria-invalid={props['aria-invalid']}
        aria-label={props['aria-label']}
        aria-labelledby={props['aria-labelledby']}
        // A label replaces a button's content as its name, and the chosen option would go unspoken.
        aria-describedby={[`${triggerId}-value`, props['aria-describedby']].filter(Boolean).join(' ')}
        onClick={() => (open ? setOpen(false) : show())}
        onKeyDown={onTriggerKeyDown}
        className={cn(
          fieldClass,
          FIELD_SIZES[size],
          'flex items-center gap-2 text-left aria-expanded:border-focus',
          triggerClassName,
        )}
      >
        {icon && <span className="flex shrink-0 text-ink-3">{icon}</span>}
        <span
          id={`${triggerId}-value`}
          onMouseEnter={titleIfCut}
          style={selected?.style}
          className={cn('flex-1 truncate', !selected && 'text-ink-4')}
        >
          {selected ? selected.label : placeholder}
        </span>
        <Icon name="chevronDown" size={14} className="text-ink-3" />
      </button>
      <AnchoredPanel
        ref={panelRef}
        open={open}
        anchorRef={triggerRef}
        // So high at most that there is room above or below the trigger, wherever that stands.
        className="flex max-h-[calc(50vh-32px)] max-w-[min(max(var(--anchor-width),600px),100vw-16px)] min-w-[min(var(--anchor-width),100vw-16px)] flex-col overflow-hidden"
      >
        <SelectList
          key={opening.count}
          triggerId={triggerId}
          options={options}
          value={current}
          searchable={hasSearch}
          onChoose={choose}
          onTab={leaveByTab}
        />
      </AnchoredPanel>
    </div>
  )
}

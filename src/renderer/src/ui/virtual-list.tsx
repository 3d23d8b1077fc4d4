import { type ComponentProps, type Key, type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { cn } from './cn.ts'
import { PanelBody } from './panel.tsx'

export interface VirtualListProps<Item> extends Omit<ComponentProps<'div'>, 'children' | 'ref'> {
  items: readonly Item[]
  itemKey: (item: Item, index: number) => Key
  /** Pixels; for tiles, from the width of one. */
  itemHeight: number | ((width: number) => number)
  /** Makes it a grid of as many columns as fit. */
  minItemWidth?: number | undefined
  gap?: number | undefined
  label: string
  ordered?: boolean | undefined
  children: (item: Item, index: number) => ReactNode
}

/** Rows beyond each edge of the view, so that neither the wheel nor the arrow keys meet an empty one. */
const SPARE_ROWS = 2

const indices = (from: number, to: number) => Array.from({ length: to - from }, (_, step) => from + step)

/**
 * A panel's scrolling body for thousands of items of one height; only those in view are in the page.
 * The one that had the focus last stays too: removing it would hand the next Enter to Take, or end its drag.
 */
export function VirtualList<Item>({
  items,
  itemKey,
  itemHeight,
  minItemWidth,
  gap = 2,
  label,
  ordered,
  className,
  children,
  ...props
}: VirtualListProps<Item>) {
  const paneRef = useRef<HTMLDivElement>(null)
  const [view, setView] = useState({ width: 0, height: 0 })
  const [topRow, setTopRow] = useState(0)
  const [focused, setFocused] = useState<Key>()

  const columns = minItemWidth ? Math.max(1, Math.floor((view.width + gap) / (minItemWidth + gap))) : 1
  const itemWidth = (view.width + gap) / columns - gap
  const height = typeof itemHeight === 'number' ? itemHeight : Math.round(itemHeight(itemWidth))
  const pitch = height + gap
  const rows = Math.ceil(items.length / columns)

  useLayoutEffect(() => {
    const pane = paneRef.current
    if (!pane) return
    const follow = () => setTopRow(Math.floor(pane.scrollTop / pitch))
    const measure = () => {
      // A hidden section keeps its layout, and with it its scroll position.
      if (pane.clientWidth === 0) return
      setView({ width: pane.firstElementChild?.clientWidth ?? 0, height: pane.clientHeight })
      follow()
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(pane)
    pane.addEventListener('scroll', follow, { passive: true })
    return () => {
      observer.disconnect()
      pane.removeEventListener('scroll', follow)
    }
  }, [pitch])

  const itemsOfRows = (first: number, last: number) =>
    indices(Math.max(0, first) * columns, Math.min(items.length, (last + 1) * columns))
  const rowsInView = Math.ceil(view.height / pitch)
  // A list that has just become shorter has not been scrolled back yet.
  const top = Math.min(topRow, Math.max(0, rows - rowsInView))
  const focusRow = Math.floor(items.findIndex((item, index) => itemKey(item, index) === focused) / columns)
  const drawn = new Set([
    ...(view.width > 0 ? itemsOfRows(top - SPARE_ROWS, top + rowsInView + SPARE_ROWS) : []),
    ...(focusRow >= 0 ? itemsOfRows(focusRow - 1, focusRow + 1) : []),
  ])
  const List = ordered ? 'ol' : 'ul'

  return (
    <PanelBody
      ref={paneRef}
      className={cn('[overflow-anchor:none]', minItemWidth && '[scrollbar-gutter:stable]', className)}
      {...props}
    >
      <List
        aria-label={label}
        data-nav-grid
        className="grid"
        style={{
          gap,
          gridTemplate: `repeat(${rows || 1}, ${height}px) / repeat(${columns}, minmax(0, 1fr))`,
        }}
      >
        {[...drawn]
          .toSorted((a, b) => a - b)
          .map((index) => {
            const item = items[index] as Item
            const key = itemKey(item, index)
            return (
              <li
                key={key}
                aria-posinset={index + 1}
                aria-setsize={items.length}
                onFocusCapture={() => setFocused(key)}
                style={{ gridArea: `${Math.floor(index / columns) + 1} / ${(index % columns) + 1}` }}
              >
                {children(item, index)}
              </li>
            )
          })}
      </List>
    </PanelBody>
  )
}

import type { KeyboardEvent } from 'react'
import { clamp } from '#core/numbers.ts'

function columnsAround(row: Element): number {
  const grid = row.closest('[data-nav-grid]')
  return grid ? getComputedStyle(grid).gridTemplateColumns.split(' ').length : 1
}

/** For a list's container: Up and Down move the focus between its rows and never step the show, not even at the ends. */
export function handleNavKeys(event: KeyboardEvent, selector = '[data-nav]'): void {
  if (event.key !== 'ArrowDown' && event.key !== 'ArrowUp') return
  const rows = [...event.currentTarget.querySelectorAll<HTMLElement>(selector)]
  const index = rows.findIndex((row) => row === event.target)
  const row = rows[index]
  if (!row) return
  event.preventDefault()
  event.stopPropagation()
  const step = columnsAround(row) * (event.key === 'ArrowDown' ? 1 : -1)
  const next = rows[clamp(index + step, 0, rows.length - 1)]
  if (!next || next === row) return
  next.focus({ preventScroll: true })
  next.scrollIntoView({ block: 'nearest' })
}

/** For a row button's key-up: Space stays the key of the next slide and does not click the row. */
export function suppressSpaceClick(event: KeyboardEvent): void {
  if (event.key === ' ') event.preventDefault()
}

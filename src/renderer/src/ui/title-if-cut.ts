import type { MouseEvent } from 'react'

/** For the pointer entering a truncated line: offers the whole text, but only where an ellipsis hides some of it. */
export function titleIfCut({ currentTarget: line }: MouseEvent<HTMLElement>): void {
  line.title = line.scrollWidth > line.clientWidth ? line.textContent : ''
}

/*
 * Holds the layout helpers and sample values shared by the gallery's groups.
 */
import type { ReactNode } from 'react'

export const Row = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-wrap items-center gap-2">{children}</div>
)

/**
 * `min-w-0` lets a grid column become narrower than its content.
 */
export const Column = ({ children }: { children: ReactNode }) => (
  <div className="flex min-w-0 flex-col gap-6">{children}</div>
)

/** Half as long again as the longest English labels. */
export const LONG_LABEL = 'Show this announcement again after the last song of the evening service'

/**
 * Stands in for callbacks whose effect is not shown.
 */
export const doNothing = (): void => {}

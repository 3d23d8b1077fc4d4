export const EASE_SMOOTH = 'cubic-bezier(0.16, 1, 0.3, 1)'

/** Milliseconds; the same as the --duration-… tokens of the style sheet. */
export const DURATION = {
  tooltipOut: 90,
  menuIn: 160,
  menuOut: 120,
  overlayOut: 180,
  drawerOut: 200,
  collapse: 220,
  pageIn: 200,
  tabIn: 180,
  indicator: 260,
} as const

export const prefersReducedMotion = (): boolean =>
  typeof matchMedia === 'function' && matchMedia('(prefers-reduced-motion: reduce)').matches

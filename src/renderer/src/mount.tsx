/*
 * Draws a view into the page's `root` element under StrictMode, and throws if there is none.
 */
import { type ReactNode, StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import '#render/fonts/theme-fonts.css'

export function mount(view: ReactNode): void {
  const root = document.getElementById('root')
  if (!root) throw new Error('The page has no root element')
  createRoot(root).render(<StrictMode>{view}</StrictMode>)
}

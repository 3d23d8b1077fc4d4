import { type ReactNode, StrictMode } from 'react'
import { expect } from 'vitest'
import { render } from 'vitest-browser-react'
import { type Locator, page, userEvent } from 'vitest/browser'
import { Gallery } from './gallery.tsx'
import { KitRoot } from './kit-root.tsx'

const Root = ({ children }: { children: ReactNode }) => (
  <StrictMode>
    <KitRoot>{children}</KitRoot>
  </StrictMode>
)

/** Draws a view with the style sheet and the providers of the operator window; without one, the gallery. */
export const show = (view: ReactNode = <Gallery initialTheme="dark" />) => render(view, { wrapper: Root })

export const byRole = (
  role: string,
  name?: string | RegExp,
  within: Pick<Locator, 'getByRole'> = page,
): Locator => within.getByRole(role, name === undefined ? {} : { name, exact: true })

export const button = (name: string | RegExp, within?: Locator): Locator => byRole('button', name, within)

export const press = (keys: string): Promise<void> => userEvent.keyboard(keys)

export const expectFocusOn = (locator: Locator): Promise<void> => expect.element(locator).toHaveFocus()

export const expectGone = (locator: Locator): Promise<void> => expect.element(locator).not.toBeInTheDocument()

/** Focuses a control as Tab would: after a key press. */
export async function reachByKeyboard(locator: Locator): Promise<void> {
  await press('{Shift}')
  ;(locator.element() as HTMLElement).focus()
}

/** Presses a key on the focused element and tells whether anything cancelled it. */
export function isCancelled(key: KeyboardEventInit): boolean {
  const event = new KeyboardEvent('keydown', { bubbles: true, cancelable: true, ...key })
  document.activeElement?.dispatchEvent(event)
  return event.defaultPrevented
}

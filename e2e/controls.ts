// The operator's controls by the names that a user reads.
import type { Locator, Page } from 'playwright'

type Scope = Page | Locator
type Name = string | RegExp

/** A dialog that has just closed is still in the page for its exit, and the next may have controls of the same names. */
const NOT_LEAVING = ':not(.animate-dialog-out *)'

const byRole =
  (role: Parameters<Page['getByRole']>[0]) =>
  (scope: Scope, name: Name): Locator => {
    const named = scope.getByRole(role, { name, exact: true })
    return named.and(named.page().locator(NOT_LEAVING))
  }

export const button = byRole('button')
export const field = byRole('textbox')
export const radio = byRole('radio')
export const select = byRole('combobox')
export const dialog = byRole('dialog')
export const list = byRole('list')

/** A menu that has just closed is still in the page for its exit, but inert. */
export const choose = (page: Page, entry: Name): Promise<void> =>
  page.getByRole('menuitem', { name: entry }).and(page.locator(':not([inert] *)')).click()

/** Chooses an entry of a library row's own menu. */
export async function rowAction(section: Locator, row: string, entry: string): Promise<void> {
  await button(section, `Actions for «${row}»`).click()
  await choose(section.page(), new RegExp(`^${entry}(?! before)`))
}

export const librarySection = (page: Page, name: string): Locator =>
  page.locator(`section[id*="-panel-"][aria-label="${name}"]`)

export async function openSection(page: Page, name: string): Promise<Locator> {
  await page.locator('[data-rail-item]').and(page.getByRole('button', { name })).click()
  return librarySection(page, name)
}

export async function openSettings(page: Page, name: string): Promise<Locator> {
  await button(page, /^Settings/).click()
  await page.getByRole('tab', { name }).click()
  return page.getByRole('tabpanel', { name })
}

export const openOutputs = (page: Page): Promise<void> => button(page, /^Outputs ·/).click()

export const confirmDelete = (page: Page): Promise<void> =>
  button(page.getByRole('dialog').or(page.getByRole('alertdialog')), 'Delete').click()

/** The pointer on a toast keeps it, however slow the computer is. */
export async function undoAfter(page: Page, meanwhile: () => Promise<unknown>): Promise<void> {
  await button(page, 'Undo').last().hover()
  await meanwhile()
  await button(page, 'Undo').last().click()
}

/** A question and the dialog under it may be on their way out together. */
export const noDialog = (page: Page): Promise<void> =>
  page.getByRole('dialog').first().waitFor({ state: 'detached' })

export const hasFocus = (control: Locator): Promise<void> =>
  control.and(control.page().locator(':focus')).waitFor()

/*
 * Drives the font section in a browser against a stubbed `window.api` whose first catalogue
 * request and first download both fail. One test walks through the offline state, a retry by
 * reopening, a search and a download held open by a promise, so its steps depend on the order of
 * the mocked answers.
 */
import { expect, test, vi } from 'vitest'
import type { CustomFont, FontAddResult, GoogleFontEntry } from '#core/themes/custom-font.ts'
import { button, byRole, expectGone, show } from '../../../../gallery/testing.tsx'
import { getState } from '../../../store/state.ts'
import { FontLibrarySection } from './font-library-section.tsx'

/**
 * 72 families, so an empty search runs past the 60 rows that are shown.
 */
const CATALOG = ['Lora', 'Lobster', ...Array.from({ length: 70 }, (_, n) => `Noto ${n}`)].map(
  (family): GoogleFontEntry => ({ family, category: 'serif', styles: 2 }),
)
/**
 * Upper case on purpose: the row "Lora" must still count as installed.
 */
const LORA: CustomFont = { id: 'font-lora', family: 'LORA', category: 'serif', source: 'google', faces: [] }

test('the catalogue is asked for when it is opened, again after a failure, and never once it is known', async () => {
  const download = Promise.withResolvers<FontAddResult>()
  const api = {
    fontsGoogleCatalog: vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(CATALOG),
    fontsAddGoogle: vi.fn().mockRejectedValueOnce(new Error('offline')).mockReturnValue(download.promise),
  }
  vi.stubGlobal('api', api)
  await show(<FontLibrarySection />)
  const search = byRole('searchbox')
  // Two clicks close the open section and open it again.
  const reopen = () => button('Google Fonts').dblClick()
  const rows = () => byRole('list', 'Google Fonts').getByRole('listitem')
  expect(api.fontsGoogleCatalog).not.toHaveBeenCalled()

  await button('Google Fonts').click()
  await search.fill(' Open Sans ')
  await button('Add').click()
  await expect.poll(() => getState().toasts[0]?.message).toMatch(/^Open Sans: could not download/)
  // The apostrophe makes the text fail the family-name test, so the offline Add button goes away.
  await search.fill("Sans'")
  await expectGone(button('Add'))

  await search.clear()
  await reopen()
  await expect.poll(() => rows().all()).toHaveLength(60)
  await reopen()
  // Folds to "lo", which matches Lora and Lobster but no Noto.
  await search.fill('LÓ')
  await expect.poll(() => rows().all()).toHaveLength(2)
  expect(api.fontsGoogleCatalog).toHaveBeenCalledTimes(2)

  await button('Add').first().click()
  await expect.element(button('Add').last()).toHaveAttribute('aria-disabled', 'true')
  download.resolve({ fonts: [LORA], added: ['LORA'], rejected: [] })
  await expect.element(rows().first().getByText('Added')).toBeVisible()
  await expect.element(byRole('list', 'Your fonts').getByText('LORA')).toBeVisible()
})

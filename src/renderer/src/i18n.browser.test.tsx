/*
 * Tests the language provider through small views that use its hooks, and compares the text they
 * leave on the page.
 */
import { memo } from 'react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import type { Locale } from '#core/locale.ts'
import { loadMessages } from '#i18n/page-catalogues.ts'
import { I18nProvider, useFormatter, useLocale, useT } from './i18n.tsx'

// The provider reads the messages synchronously, so French has to be loaded before the first test
// draws it.
await loadMessages('fr')

/**
 * Without props, `memo` skips it when its parent is drawn again, so a new locale can reach it
 * through the context alone.
 */
const Sample = memo(function Sample() {
  const format = useFormatter()
  const texts = [
    useLocale(),
    useT()('common.seconds', { seconds: 0.5 }),
    format.number(1.25, { maximumFractionDigits: 1 }),
    format.dateTime(new Date(2030, 2, 5), { dateStyle: 'medium' }),
  ]
  return texts.join(' | ')
})

/**
 * Drawn without a provider, it gets the default English, and it passes no value for the message's
 * `name`.
 */
function Incomplete() {
  return useT()('menu.about')
}

function Question() {
  const t = useT()
  return t('confirm.deleteTitle', { name: 'Qui ? Lui' }) + t('outputs.ltBand', { value: 5 })
}

const sampleIn = (locale: Locale) => (
  <I18nProvider locale={locale}>
    <Sample />
  </I18nProvider>
)

test('a new locale reaches every view and the language of the page', async () => {
  const { container, rerender } = await render(sampleIn('en'))
  expect(container.textContent).toBe('en | 0.5 s | 1.3 | Mar 5, 2030')

  await rerender(sampleIn('fr'))
  expect(container.textContent).toBe('fr | 0,5 s | 1,3 | 5 mars 2030')
  expect(document.documentElement.lang).toBe('fr')
})

test('no line can begin with punctuation, and a name stays as it was typed', async () => {
  const { container } = await render(
    <I18nProvider locale="fr">
      <Question />
    </I18nProvider>,
  )
  // The message's own spaces before "»", "?", "·" and "%" become unbreakable, while the one in
  // "Qui ? Lui" stays ordinary: values must not go through the binding.
  expect(container.textContent).toBe(
    'Supprimer «\u00a0Qui ? Lui\u00a0»\u00a0?Opacité du bandeau\u00a0· 5\u00a0%',
  )
})

test('a message that lacks a value shows its key and warns the developer', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  onTestFinished(() => warn.mockRestore())
  const { container } = await render(<Incomplete />)
  expect(container.textContent).toBe('menu.about')
  expect(warn).toHaveBeenCalledWith('[i18n]', expect.stringContaining('"name"'))
})

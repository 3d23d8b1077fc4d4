/*
 * Starts the gallery page from the theme and locale in its address.
 */
import { resolveLocale } from '#core/locale.ts'
import { loadMessages } from '#i18n/page-catalogues.ts'
import { mount } from '../src/mount.tsx'
import { Gallery } from './gallery.tsx'
import { KitRoot } from './kit-root.tsx'

// ?theme=light&locale=fr
const query = new URLSearchParams(location.search)
const locale = resolveLocale(query.get('locale') ?? 'en')
// Awaited before mounting, so the first render does not run ahead of its messages.
await loadMessages(locale)

mount(
  <KitRoot locale={locale}>
    <Gallery initialTheme={query.get('theme') === 'light' ? 'light' : 'dark'} />
  </KitRoot>,
)

import { resolveLocale } from '#core/locale.ts'
import { mount } from '../src/mount.tsx'
import { Gallery } from './gallery.tsx'
import { KitRoot } from './kit-root.tsx'

// ?theme=light&locale=fr
const query = new URLSearchParams(location.search)

mount(
  <KitRoot locale={resolveLocale(query.get('locale') ?? 'en')}>
    <Gallery initialTheme={query.get('theme') === 'light' ? 'light' : 'dark'} />
  </KitRoot>,
)

/*
 * Gathers what the show page needs from the main process and turns it into the playlist that is
 * shown. `loadLibrary` does the asynchronous reading and fills gaps with samples and default
 * themes; `playlistOf` then works on its result alone, without further requests. It can therefore
 * be called again when text measures change.
 */
import { DEFAULT_THEMES } from '#core/default-themes.ts'
import type { PlaylistItem } from '#core/playlist.ts'
import type { ServiceItem } from '#core/service-item.ts'
import { SAMPLE_SONGS } from '#core/songs/sample-songs.ts'
import { standbyPlaylistItem } from '#core/standby.ts'
import { resolveLocale, translator } from '#i18n/index.ts'
import { registerCustomFonts } from '#render/fonts/custom-fonts.ts'
import { domMeasureText } from '#render/text/measure.ts'
import { buildPlaylist } from '../../utils/build-playlist.ts'

export type Library = Awaited<ReturnType<typeof loadLibrary>>

/** Stands in for an empty running order, and is never stored. */
const SAMPLE_SERVICE = SAMPLE_SONGS.map(({ id, title, slides }): ServiceItem => ({
  id,
  type: 'song',
  title,
  slides,
}))

export async function loadLibrary() {
  const { api } = window
  // The five reads run side by side, and one failure rejects the whole load.
  const [items, storedThemes, activeTheme, settings, fonts] = await Promise.all([
    api.getService(),
    api.getThemes(),
    api.getActiveTheme(),
    api.getSettings(),
    api.fontsGet(),
  ])
  // A library that came from the earlier files may have no theme at all.
  if (storedThemes.length === 0) await api.saveThemes(DEFAULT_THEMES)
  registerCustomFonts(fonts)
  // Decks are read only when the standby is a deck. Without a stored locale the browser's language
  // decides.
  return {
    items: items.length > 0 ? items : SAMPLE_SERVICE,
    themes: storedThemes.length > 0 ? storedThemes : DEFAULT_THEMES,
    activeThemeId: activeTheme.id,
    decks: settings.standby?.kind === 'deck' ? await api.decksGet() : [],
    settings,
    locale: resolveLocale(settings.locale ?? navigator.language),
  }
}

export function playlistOf({
  items,
  themes,
  activeThemeId,
  decks,
  settings,
  locale,
}: Library): PlaylistItem[] {
  const playlist = buildPlaylist(items, themes, activeThemeId, domMeasureText, settings)
  const standby = standbyPlaylistItem(settings.standby, decks, translator(locale)('standby.title'))
  // An item with the standby's id is dropped first, so the standby appears once and comes last.
  return standby ? [...playlist.filter(({ id }) => id !== standby.id), standby] : playlist
}

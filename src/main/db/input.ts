// The strict checks of what the operator window sends. The repository itself is lenient:
// it also stores the earlier JSON library and reads back its own rows.
import type { BibleInfoPatch } from '#core/bible/bible.ts'
import { validId } from '#core/ids.ts'
import { PLAYLIST_LIMITS } from '#core/limits.ts'
import { compact, cutText, isList, isObject, isPlainRecord } from '#core/parse.ts'
import {
  isServiceItemType,
  parseServiceItemPlan,
  type ServiceItem,
} from '#core/running-order/service-item.ts'
import { parseSlides } from '#core/slide.ts'
import type { Song } from '#core/songs/song.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { assertId } from '../security/guards.ts'

const MAX_TITLE = 300
const MAX_THEMES = 1000
const MAX_THEME_JSON = 256 * 1024
const MAX_THEME_NAME = 200

const optionalText = (value: unknown) => (typeof value === 'string' ? value : undefined)

/** The metadata passes as it came: the repository cleans it, and writes only the keys that are present. */
export function parseSongInput(raw: unknown): Song {
  if (!isPlainRecord(raw)) throw new Error('Invalid song')
  const { artist, ...song } = raw
  const id = assertId(song.id, 'song id')
  if (typeof song.title !== 'string') throw new Error('Invalid song title')
  return {
    ...song,
    id,
    title: cutText(song.title, MAX_TITLE),
    slides: parseSlides(song.slides),
    ...compact({ artist: optionalText(artist)?.slice(0, MAX_TITLE) }),
  }
}

/** The options that have no column pass untouched: the repository filters them. */
function parseServiceItem(raw: unknown): ServiceItem {
  if (!isPlainRecord(raw)) throw new Error('Invalid service item')
  const { type, songId, themeId, section, durationMin, plannedTime, ...item } = raw
  const id = assertId(item.id, 'service item id')
  if (!isServiceItemType(type)) throw new Error('Invalid service item type')
  return {
    ...item,
    id,
    type,
    title: cutText(item.title, MAX_TITLE),
    slides: parseSlides(item.slides),
    ...compact({ songId: validId(songId), themeId: validId(themeId) }),
    ...parseServiceItemPlan({ section, durationMin, plannedTime }),
  }
}

export function parseServiceItemsInput(raw: unknown): ServiceItem[] {
  if (!isList(raw) || raw.length > PLAYLIST_LIMITS.items) throw new Error('Invalid service items')
  return Array.from(raw, parseServiceItem)
}

function parseTheme(raw: unknown): PresentationTheme {
  if (!isPlainRecord(raw)) throw new Error('Invalid theme')
  assertId(raw.id, 'theme id')
  if (typeof raw.name !== 'string') throw new Error('Invalid theme name')
  if (JSON.stringify(raw).length > MAX_THEME_JSON) throw new Error('Theme too large')
  return { ...raw, name: cutText(raw.name, MAX_THEME_NAME) } as PresentationTheme
}

export function parseThemesInput(raw: unknown): PresentationTheme[] {
  if (!isList(raw) || raw.length > MAX_THEMES) throw new Error('Invalid themes')
  return Array.from(raw, parseTheme)
}

/** The repository trims, bounds and validates the values. */
export function parseBibleInfoPatch(raw: unknown): BibleInfoPatch {
  if (!isObject(raw)) throw new Error('Invalid bible info')
  return compact({
    name: optionalText(raw.name),
    abbreviation: optionalText(raw.abbreviation),
    language: raw.language === null ? null : optionalText(raw.language),
  })
}

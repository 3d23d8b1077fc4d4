// What each earlier JSON file becomes in the library. A file that failed is tried again at every start,
// perhaps after months of work in the library, so none of them replaces a stored list or setting.
import { randomUUID } from 'node:crypto'
import type { BibleData } from '#core/bible/bible.ts'
import { isValidId, validId } from '#core/ids.ts'
import { asList, asRecord, isList, isObject, matches, type UnknownRecord } from '#core/parse.ts'
import { isServiceItemType, type ServiceItem } from '#core/running-order/service-item.ts'
import { parseSlide, type Slide, SLIDE_ID_RE } from '#core/slide.ts'
import { asText } from './cells.ts'
import { parseServiceItemsInput, parseSongInput, parseThemesInput } from './input.ts'
import type { Repository } from './repository.ts'

export const BIBLE_INDEX_FILE = 'bibles.json'

const LATE_SERVICE_NAME = 'Service (service.json)'

/** The earlier releases did not restrict ids. */
const withValidId = (entry: UnknownRecord): UnknownRecord & { id: string } => ({
  ...entry,
  id: validId(entry.id) ?? randomUUID(),
})

const entriesOf = (list: unknown[]) => list.filter(isObject).map(withValidId)

function parseAsKindOrText(slide: UnknownRecord): Slide {
  try {
    return parseSlide(slide)
  } catch {
    return parseSlide({ ...slide, kind: 'text' })
  }
}

/**
 * The pages draw a stored slide unchecked, and one that the checks refuse would make every later save
 * of its song or running order fail. A file path stays, for the media rewrite to turn into a hash.
 */
function savableSlide(raw: UnknownRecord): Slide {
  const slide = parseAsKindOrText({ ...raw, id: matches(SLIDE_ID_RE, raw.id) ? raw.id : randomUUID() })
  if (raw.kind === undefined) delete slide.kind
  return typeof raw.mediaPath === 'string' ? { ...slide, mediaPath: raw.mediaPath } : slide
}

const savableSlides = (raw: unknown): Slide[] => asList(raw).filter(isObject).map(savableSlide)

function storeSongs(repo: Repository, list: unknown[]): void {
  const songs = entriesOf(list).map((song) => ({
    ...song,
    title: typeof song.title === 'string' ? song.title : 'Untitled',
    slides: savableSlides(song.slides),
  }))
  // Over the limits it could never be saved again.
  for (const song of songs) parseSongInput(song)
  repo.importSongs(songs)
}

function storeRunningOrder(repo: Repository, list: unknown[]): void {
  const items = entriesOf(list).map((item): ServiceItem => ({
    ...item,
    type: isServiceItemType(item.type) ? item.type : 'announcement',
    title: asText(item.title),
    slides: savableSlides(item.slides),
  }))
  // Over the limits it could never be saved again.
  parseServiceItemsInput(items)
  if (repo.listServiceItems().length === 0) repo.replaceServiceItems(items)
  else if (items.length > 0) repo.saveService(randomUUID(), LATE_SERVICE_NAME, null, items)
}

function storeThemes(repo: Repository, list: unknown[]): void {
  const stored = repo.listThemes()
  const known = new Set(stored.map(({ id }) => id))
  const added = entriesOf(list)
    .filter(({ id }) => !known.has(id))
    .map((theme) => ({ ...theme, name: asText(theme.name) }))
  repo.replaceThemes(parseThemesInput([...stored, ...added]))
}

const isUnset = (repo: Repository, key: string): boolean =>
  repo.getSetting<unknown>(key, undefined) === undefined

function storeActiveTheme(repo: Repository, { id }: UnknownRecord): void {
  if (isValidId(id) && isUnset(repo, 'activeThemeId')) repo.setSetting('activeThemeId', id)
}

function storeSettings(repo: Repository, settings: UnknownRecord): void {
  for (const key of ['remoteEnabled', 'remotePort']) {
    if (isUnset(repo, key)) repo.saveAppSettings({ [key]: settings[key] })
  }
}

function storeBible(repo: Repository, id: string, bible: UnknownRecord, index: unknown): void {
  const listed = asRecord(asList(index).findLast((entry) => asRecord(entry).id === id))
  repo.saveBible({
    ...bible,
    id,
    name: asText(bible.name) || asText(listed.name) || id,
    abbreviation: asText(bible.abbreviation) || asText(listed.abbreviation),
  } as BibleData)
}

type Store = (repo: Repository, content: unknown) => boolean

function when<T>(
  hasShape: (content: unknown) => content is T,
  store: (repo: Repository, content: T) => void,
): Store {
  return (repo, content) => {
    if (!hasShape(content)) return false
    store(repo, content)
    return true
  }
}

const STORES: Record<string, Store> = {
  'songs.json': when(isList, storeSongs),
  'service.json': when(isList, storeRunningOrder),
  'themes.json': when(isList, storeThemes),
  'active-theme.json': when(isObject, storeActiveTheme),
  'settings.json': when(isObject, storeSettings),
  [BIBLE_INDEX_FILE]: (_, content) => isList(content),
}

export const FIXED_FILES = Object.keys(STORES)

export const bibleIdOf = (file: string): string | undefined => validId(/^bible-(.*)\.json$/.exec(file)?.[1])

/** False, with nothing written, for content of the wrong shape. */
export function storeLegacyFile(
  repo: Repository,
  file: string,
  content: unknown,
  bibleIndex: unknown,
): boolean {
  const bibleId = bibleIdOf(file)
  if (!bibleId) return STORES[file]?.(repo, content) ?? false
  const bible = asRecord(content)
  if (!isList(bible.books)) return false
  storeBible(repo, bibleId, bible, bibleIndex)
  return true
}

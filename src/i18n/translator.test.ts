/*
 * Pins down how messages are looked up, filled in and cached. Most tests go through `translator`,
 * which picks the catalogue of a locale; one calls `withFallback` directly to test the merge
 * itself.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { LOCALES, type MessageKey, MESSAGES, timeZone, translator, type Translator } from './index.ts'
import { withFallback } from './message-tree.ts'

// The stubbed zone and the throwing `resolvedOptions` would otherwise leak into later tests.
afterEach(() => {
  vi.unstubAllEnvs()
  vi.restoreAllMocks()
})

// Values go in verbatim, even when they hold message syntax. The last two rows lack a value that
// the message needs, so the key comes back.
test.each<[MessageKey, Parameters<Translator>[1], string]>([
  ['libraryDrawer.tabs.songs', undefined, 'Songs'],
  ['start.songsCount', { count: 0 }, 'No songs yet'],
  ['start.songsCount', { count: 1 }, '1 song'],
  ['start.songsCount', { count: 1234 }, '1,234 songs'],
  ['migration.done', { songs: 1, bibles: 0, media: 2 }, 'Imported 1 song, 0 Bibles and 2 media files.'],
  ['chords.semitones', { count: 2, sign: '+' }, '+2 semitones'],
  ['remoteControl.runningOn', { port: 7777 }, 'Server running on port 7777'],
  ['song.footerCcliSong', { number: 0 }, 'CCLI Song # 0'],
  ['whatsNew.title', { version: "<b>{count} # '{" }, "What's new in <b>{count} # '{"],
  ['menu.about', undefined, 'menu.about'],
  ['menu.about', { title: 'Another value' }, 'menu.about'],
])('%s with %j reads "%s"', (key, values, text) => {
  expect(translator('en')(key, values)).toBe(text)
})

// A group is found but is no string. `constructor.name` would be one if inherited members were
// followed.
test('a key that names no message does not compile and shows as itself', () => {
  const t = translator('it')
  // @ts-expect-error -- misspelt
  expect(t('menu.fiel')).toBe('menu.fiel')
  // @ts-expect-error -- a group
  expect(t('libraryDrawer.tabs')).toBe('libraryDrawer.tabs')
  // @ts-expect-error -- inherited by every object
  expect(t('menu.constructor.name')).toBe('menu.constructor.name')
})

// The expected texts stand in the order of `LOCALES`, so a new locale needs its entry here.
test('numbers are written as the locale writes them', () => {
  const halfSeconds = LOCALES.map((locale) => translator(locale)('common.seconds', { seconds: 0.5 }))
  expect(halfSeconds).toEqual(['0,5 s', '0.5 s', '0,5 s', '0,5 s', '0,5 s', '0,5 s'])
})

test('a translation is laid over the English keys, in their order', () => {
  const base = { a: { one: 'A1', two: 'A2', three: 'A3', four: 'A4' }, b: { one: 'B1' }, c: { one: 'C1' } }
  const overlay = { c: 'text', b: null, a: { extra: 'x', four: 'a4', two: 2, one: { deep: 'x' } }, d: {} }
  // Only a string over a string counts, so `four` alone changes; `extra` and `d` are dropped.
  // Comparing JSON checks the key order too, which `toEqual` would ignore.
  expect(JSON.stringify(withFallback(base, overlay))).toBe(
    JSON.stringify({ ...base, a: { ...base.a, four: 'a4' } }),
  )
  expect(Object.keys(MESSAGES)).toEqual(LOCALES)
})

test('a translator is kept until the time zone changes', () => {
  vi.stubEnv('TZ', 'Europe/Madrid')
  const first = translator('es')
  expect(translator('es')).toBe(first)
  expect(translator('fr')).not.toBe(first)

  vi.stubEnv('TZ', 'America/Lima')
  expect(timeZone()).toBe('America/Lima')
  expect(translator('es')).not.toBe(first)

  // Stands for a system that cannot tell its zone.
  vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions').mockImplementation(() => {
    throw new RangeError('No zone')
  })
  expect(timeZone()).toBe('UTC')
})

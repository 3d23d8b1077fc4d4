/*
 * Tests the library's request handlers against a real test repository, media registry and
 * presentation controller, without Electron. `serve` builds a fresh set for each case and collects
 * the handlers by channel; a test then sends requests through `ask` and looks at the answers, the
 * stored records or the state of the show. Only the dialog, the translator access and the settings
 * callback are simple substitutes.
 */
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import type { RequestChannel } from '#bridge/channels.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { translator } from '#i18n/index.ts'
import { bible, deck, item, openTestLibrary, slide, song } from '../db/library.fixture.ts'
import { MediaRegistry } from '../media/registry.ts'
import { PresentationController } from '../presentation/controller.ts'
import { registerLibraryIpc } from './library.ts'

function serve(storageReady = Promise.resolve()) {
  const { repo, dir } = openTestLibrary()
  const media = new MediaRegistry(join(dir, 'media'), repo)
  const read = () => ({
    themes: repo.listThemes(),
    activeThemeId: repo.getSetting('activeThemeId', null),
    props: repo.listProps(),
  })
  // A snapshot of what the show needs from the repository. The controller reads it through
  // functions, so replacing the variable is enough for it to find new values.
  let turn = read()
  const controller = new PresentationController({
    themes: () => turn,
    props: () => turn.props,
    videoOnBlack: () => 'pause',
  })
  const handlers = new Map<RequestChannel, (...args: unknown[]) => unknown>()
  // Filled by a test after `serve` has returned; the dialog hands out this same array, so later
  // additions count.
  const picked: string[] = []
  const saved: unknown[] = []
  registerLibraryIpc(
    {
      storageReady,
      repo,
      media,
      controller,
      handle: (channel, handler) => void handlers.set(channel, handler),
      mainT: () => translator('en'),
      // Takes a new snapshot. Without it the controller would go on seeing the themes and props
      // from the start.
      invalidateTurn: () => void (turn = read()),
      showOpen: async () => ({ canceled: false, filePaths: picked }),
    },
    { settingsSaved: (changes) => void saved.push(changes) },
  )
  // Being async, it turns an error that a handler throws at once into a rejection, so tests treat
  // both kinds of handler alike. A channel without a handler gives undefined.
  const ask = async (channel: RequestChannel, ...args: unknown[]) => handlers.get(channel)?.(...args)
  return { repo, dir, media, controller, picked, saved, ask }
}

/**
 * The ids run from n0, so 500 records end at n499.
 */
const many = <T>(length: number, make: (id: string) => T) =>
  Array.from({ length }, (_, index) => make(`n${index}`))

test('a request that comes before the storage waits for it', async () => {
  const ready = Promise.withResolvers<void>()
  const { ask, repo } = serve(ready.promise)
  const answer = ask('get-songs')
  // Gives the handler a full turn in which it could answer too early. The song is added only
  // afterwards, so the answer contains it only if the handler really waited.
  await new Promise(setImmediate)
  repo.upsertSong(song('seeded'))
  ready.resolve()
  expect(await answer).toEqual([song('seeded')])
})

test.each<[RequestChannel, string, ...unknown[]]>([
  ['upsert-song', 'Invalid song', []],
  ['upsert-song', 'Invalid song id', song('../x')],
  ['upsert-song', 'Invalid song title', { ...song('a'), title: 1 }],
  ['upsert-song', 'Invalid slide id', song('a', { slides: [slide({ id: 'a b' })] })],
  ['import-songs', 'Invalid song batch', many(5001, song)],
  ['save-service', 'Invalid service items', {}],
  ['save-service', 'Invalid service items', many(501, item)],
  ['save-service', 'Invalid service item', [item('a'), null]],
  ['save-service', 'Invalid service item type', [{ ...item('a'), type: 'script' }]],
  ['save-themes', 'Invalid themes', many(1001, (id) => ({ id, name: id }))],
  ['save-themes', 'Invalid theme', [[]]],
  ['save-themes', 'Invalid theme name', [{ id: 't' }]],
  ['save-themes', 'Theme too large', [{ id: 't', name: 'T', background: 'x'.repeat(300_000) }]],
  ['save-active-theme', 'Invalid theme id', ''],
  ['save-settings', 'Invalid settings', []],
  ['service-save', 'Invalid service id', null],
  ['service-save', 'Invalid service name', { id: 's', name: '  ' }],
  ['service-save', 'Reserved service id', { id: 'current', name: 'Sunday' }],
  ['deck-save', 'Invalid deck', deck('d', [])],
  ['save-bible', 'Invalid bible', 'text'],
  ['save-bible', 'Invalid bible id', []],
  ['load-bible', 'Invalid bible id', '../x'],
  ['bible-update-info', 'Invalid bible info', 'b', null],
])('%s fails with "%s"', async (channel, message, ...args) => {
  const { ask, repo } = serve()
  // Comparing with a whole error demands the exact message; `toThrow` with a string would let
  // "Invalid song" pass for "Invalid song id".
  await expect(ask(channel, ...args)).rejects.toEqual(new Error(message))
  // A refused request must leave nothing behind, not even the valid part of a batch.
  expect(repo.isEmpty()).toBe(true)
})

test('songs are cleaned on their way in, and a batch loses only its bad ones', async () => {
  const { ask } = serve()
  // The answer counts the songs stored: the one with a path for an id is left out, so 2 of 3.
  expect(await ask('import-songs', [song('a', { copyright: 'Kept' }), song('../x'), song('b')])).toBe(2)
  await ask('upsert-song', { id: 'a', title: 'x'.repeat(500), artist: 5, slides: [{ ...slide(), extra: 1 }] })
  await ask('delete-song', 'b')
  // The strict comparison also fails on keys that are present but undefined, so the extra slide
  // field must be gone entirely.
  expect(await ask('get-songs')).toStrictEqual([song('a', { title: 'x'.repeat(300), copyright: 'Kept' })])
  await ask(
    'import-songs',
    ['b', 'c', 'd'].map((id) => song(id)),
  )
  // Songs come back in the order asked for, and the unknown id and the number are passed over.
  expect(await ask('get-songs', ['c', 'gone', 5, 'b'])).toMatchObject([{ id: 'c' }, { id: 'b' }])
})

test('the running order is cleaned, saved as a service and opened again', async () => {
  const { ask } = serve()
  await ask('save-service', [
    item('a', { songId: '../etc', themeId: 't1', loop: true, section: ' Word \n of God ' }),
  ])
  // The item stays although its song id was bad; only that field is lost, and the line break in
  // the section becomes a single space.
  const stored = [item('a', { themeId: 't1', loop: true, section: 'Word of God' })]
  expect(await ask('get-service')).toEqual(stored)
  // The request carries no items: the count of 1 comes from the running order saved before. The
  // unreadable date becomes null.
  const services = await ask('service-save', { id: 's', name: ' Sunday ', serviceDate: 'soon' })
  expect(services).toMatchObject([{ id: 's', name: 'Sunday', serviceDate: null, itemCount: 1 }])
  // Emptying the running order must not touch the saved service, which the next two checks
  // confirm.
  await ask('save-service', [])
  expect(await ask('services-list')).toEqual(services)
  expect(await ask('service-open', 's')).toEqual(stored)
  expect(await ask('service-delete', 's')).toEqual([])
})

test('a saved theme, transition or prop reaches the show at once', async () => {
  const { ask, controller, saved } = serve()
  const [dark] = DEFAULT_THEMES
  let shown = controller.state()
  // Keeps the latest state that the controller announced, so the checks below fail if a save
  // changes the data without telling the show.
  controller.onChange((state) => void (shown = state))

  await ask('save-themes', [
    { ...dark, name: 'Edited' },
    { ...dark, id: 'mine' },
  ])
  expect(shown.theme?.name).toBe('Edited')
  await ask('save-active-theme', 'mine')
  expect([shown.theme?.id, await ask('get-active-theme')]).toEqual(['mine', { id: 'mine' }])

  const changes = { transition: { kind: 'fade', ms: 99_999 }, locale: null }
  await ask('save-settings', changes)
  // The show gets the transition time limited from 99,999 to 5000 ms, and the callback has run
  // exactly once.
  expect([shown.transition, saved]).toEqual([{ kind: 'fade', ms: 5000 }, [changes]])

  await ask('props-save', [{ id: 'p', kind: 'text', text: 'Old' }])
  // The prop is put on show before its text is edited, so the next save must renew something
  // already visible.
  controller.dispatch({ type: 'propToggle', id: 'p' })
  await ask('props-save', [{ id: 'p', kind: 'text', text: 'New' }])
  expect(shown.props).toMatchObject([{ text: 'New' }])
  // Input that is no list counts as an empty one here instead of being refused.
  expect(await ask('props-save', 'no list')).toEqual([])
})

test('a full deck library takes no new deck, but still saves its own', async () => {
  const { ask, repo } = serve()
  for (const stored of many(500, (id) => deck(id))) repo.upsertDeck(stored)
  await expect(ask('deck-save', deck('new'))).rejects.toThrow('Too many presentations')
  // The deck n0 exists already, so saving it adds none and passes at the limit. The answer must
  // equal the stored deck, with its new time.
  expect(await ask('deck-save', deck('n0'))).toEqual(repo.listDecks()[0])
  expect(repo.getDeck('n0')?.updatedAt).toMatch(/Z$/)
})

test('the pages of a deleted PDF go with it, unless the show or another record needs them', async () => {
  const { ask, repo, dir, media, controller } = serve()
  const register = async (name: string) => {
    // Each file contains its own name, so the three contents differ.
    writeFileSync(join(dir, name), name)
    return (await media.register(join(dir, name))).hash
  }
  const [own, cued, shared] = await Promise.all([register('a.png'), register('b.png'), register('c.png')])
  repo.upsertDeck(deck('pdf', [own, cued, shared]))
  repo.upsertDeck({ ...deck('designed', [shared]), source: 'custom' })
  // Puts the second image into the playlist, which makes it one that the show needs.
  controller.setPlaylist([item('i', { slides: [slide({ kind: 'image', mediaPath: cued })] })])

  // The order matters: the PDF goes while the other deck still names the shared image. Deleting
  // that deck, which is no PDF, then cleans up no images, so the shared one stays.
  for (const id of ['pdf', 'designed']) expect(await ask('deck-delete', id)).toBe(true)
  expect(await ask('deck-delete', 'pdf')).toBe(false)
  expect([own, cued, shared].map((hash) => media.resolve(hash) !== null)).toEqual([false, true, true])
})

test('other requests run while the pages of a deleted PDF are looked for in the library', async () => {
  const { ask, repo } = serve()
  repo.upsertDeck(deck('pdf'))
  const deleted = ask('deck-delete', 'pdf')
  const next = new Promise((resolve) => setImmediate(resolve, 'next'))
  // The race goes to whichever settles first. A deletion that never gave up its turn would settle
  // before the immediate and yield true.
  expect(await Promise.race([deleted, next])).toBe('next')
  expect(await deleted).toBe(true)
})

test('Bible files keep their letters in any encoding, and an unreadable one is skipped', async () => {
  const { ask, dir, picked } = serve()
  picked.push(join(dir, 'missing.xml'))
  expect(await ask('import-bible-file')).toBeNull()
  writeFileSync(join(dir, 'old.txt'), 'Génesis', 'latin1')
  // The missing file is still in the list, so this call has one unreadable and one readable file.
  // In Latin-1 the é is a single byte that is not valid UTF-8 there.
  picked.push(join(dir, 'old.txt'))
  expect(await ask('import-bible-file')).toEqual([{ name: 'old.txt', content: 'Génesis' }])
})

test('a Bible is saved, edited by its text fields only, and deleted', async () => {
  const { ask } = serve()
  await ask('save-bible', bible('b'))
  await ask('bible-update-info', 'b', { name: 5, abbreviation: 'B', language: 7 })
  // The name and language were numbers and are ignored, while the abbreviation from the same patch
  // is taken.
  expect(await ask('load-bible', 'b')).toEqual({ ...bible('b'), abbreviation: 'B' })
  await ask('delete-bible', 'b')
  expect(await ask('get-bible-list')).toEqual([])
})

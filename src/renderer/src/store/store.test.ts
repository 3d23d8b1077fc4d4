/*
 * Drives the real store actions against a window fixture and checks what is stored, published and
 * on air. `openWindow` hands out the store together with `main`, which shows what the main process
 * received, and `answers`, where a test replaces the reply to one request. `load` completes the
 * first load, while tests of the load itself call `loadData` and hold back a promise to act
 * halfway. Many tests start several actions without awaiting them, since the order in which they
 * take effect is the thing under test.
 */
import { afterEach, describe, expect, test, vi } from 'vitest'
import { deckSlides, parseDeck } from '#core/decks/deck.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { emptyPresentationState } from '#core/show/state.ts'
import type { Song } from '#core/songs/song.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { translator } from '#i18n/index.ts'
import { openWindow } from './window.fixture.ts'

afterEach(() => {
  // Some tests fake the clock or replace `navigator` and `requestAnimationFrame`; left in place,
  // these would reach into the next test.
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/**
 * Lets the tables below type their actions before a window has been opened.
 */
type Store = Awaited<ReturnType<typeof openWindow>>['store']

/** Each slide's id, label and only line are its name. */
const song = (id: string, ...names: string[]): Song => ({
  id,
  title: id,
  slides: names.map((name) => ({ id: name, label: name, lines: [name] })),
})
/**
 * Shares the song's slides array. A second `itemId` makes another row of the same song.
 */
const itemOf = ({ id, title, slides }: Song, itemId = `item-${id}`): ServiceItem => ({
  id: itemId,
  type: 'song',
  title,
  slides,
  songId: id,
})
/**
 * Makes a new rejection at each call, so it can replace the answer to a request that is sent
 * repeatedly.
 */
const fail = () => Promise.reject(new Error('The disk is full'))
const ids = (records: readonly { id: string }[]) => records.map(({ id }) => id)

const HYMN = song('hymn', 'Verse', 'Chorus', 'Bridge')
const PSALM = song('psalm', 'Praise', 'Amen')

/**
 * Both songs are in the library but only the hymn has a row, so the psalm serves as the item that
 * is still to be added.
 */
async function withHymn() {
  const window = await openWindow({ songs: [HYMN, PSALM], items: [itemOf(HYMN)] })
  await window.load()
  return window
}

test('an edit of a long running order is saved when the window closes before its next paint', async () => {
  // Orders of fewer than 300 slides are committed at once. The litany's 300 and the hymn's 3 make
  // 303, which takes the path that waits for a paint.
  const litany = itemOf(song('litany', ...Array.from({ length: 300 }, (_, n) => `Petition${n}`)))
  const { store, main, load } = await openWindow({ items: [litany, itemOf(HYMN)] })
  await load()
  vi.useFakeTimers()
  // A frame request that never calls back means no paint is reported in the 10 ms that the faked
  // clock moves on, so the new order has to be saved by the flush on closing.
  vi.stubGlobal('requestAnimationFrame', () => {})
  store.rearrangeServiceItems([itemOf(HYMN), litany])
  window.dispatchEvent(new Event('beforeunload'))
  await vi.advanceTimersByTimeAsync(10)
  expect(ids(main.items)).toEqual(['item-hymn', 'item-litany'])
})

describe('commands that come faster than their answers', () => {
  // Each row names the actions, runs them in one go and gives the slide expected on air. In the
  // last row `setBlack` keeps the queue busy while the hymn is edited: index 1 was Chorus at the
  // click and is Verse afterwards, and Chorus must win.
  test.each<[string, (store: Store) => unknown[], string]>([
    ['a new item and Take', (store) => [store.addAndCue(itemOf(PSALM)), store.take()], 'Praise'],
    [
      'two takes of one slide',
      (store) => [1, 1].map((page) => store.activateSlide('item-hymn', page)),
      'Chorus',
    ],
    [
      'a section key and Next',
      (store) => [store.jumpToGroup({ kind: 'chorus' }), store.navigateSlide('next')],
      'Bridge',
    ],
    [
      'a take whose page is renumbered while it waits',
      (store) => [
        store.setBlack(false),
        store.activateSlide('item-hymn', 1),
        store.updateServiceItem(itemOf(song('hymn', 'Intro', 'Verse', 'Chorus'))),
      ],
      'Chorus',
    ],
  ])('%s', async (_, act, expected) => {
    const { store, onAir } = await withHymn()
    await store.activateSlide('item-hymn', 0)
    void act(store)
    // Some actions, such as `navigateSlide`, return nothing to await. This harmless command is
    // sent last, so its answer shows that those before it are done.
    await store.clearLayer('message')
    expect(onAir()).toBe(expected)
  })

  test('two presses of Black undo each other', async () => {
    const { store, main } = await withHymn()
    // Each toggle reads `isBlack` in its turn: the first sends true, the second sees that and
    // sends false. Read at the press, both would send true and the screen would stay black.
    await Promise.all([store.activateSlide('item-hymn', 0), store.toggleBlack(), store.toggleBlack()])
    expect(main.snapshot).toMatchObject({ isLive: true, isBlack: false })
  })

  test('timers get different default names, and the one too many is refused', async () => {
    const { store, toasts } = await withHymn()
    const spec = { name: ' ', mode: 'countup', durationMs: 0, targetTime: null } as const
    // One more than the limit of 20, all requested before any is answered. The blank name asks for
    // a default one, so names must be given out in turn to reach Timer 20.
    const results = await Promise.all(Array.from({ length: 21 }, () => store.createTimer(spec)))
    expect(store.getState().timers.at(-1)?.name).toBe('Timer 20')
    expect([results.at(-1), toasts()]).toEqual([
      { ok: false, error: 'timer-limit' },
      ['You can have up to 20 timers. Delete one first.'],
    ])
  })
})

test('after a refused publish only the items that the main process knows can be cued', async () => {
  const { store, answers, main, toasts } = await withHymn()
  await store.addAndCue(itemOf(PSALM))
  // Kept so that publishing can be made to work again further down.
  const publish = answers.presentationSetPlaylist!
  answers.presentationSetPlaylist = fail
  store.updateServiceItem(itemOf(song('hymn', 'Intro', 'Verse', 'Chorus')))
  // The edited hymn never reached the main process, so its index 1 could mean another page there.
  // The psalm did not change after the last good publish and can still be cued.
  expect(await store.activateSlide('item-hymn', 1)).toEqual({ ok: false, error: 'unknown-slide' })
  expect(toasts()).toContain('The running order could not be sent to the outputs.')
  expect(await store.cueSlide('item-psalm', 1)).toEqual({ ok: true })

  answers.presentationSetPlaylist = publish
  // The hymn's row exists already, so its stored form of Intro, Verse and Chorus is used instead
  // of the one passed in. Page 99 is clamped to the last of the three, index 2.
  expect(await store.addAndCue(itemOf(HYMN), 99)).toEqual({ ok: true })
  expect(main.snapshot.preview).toEqual({ itemId: 'item-hymn', slideIndex: 2 })
})

describe('the first load', () => {
  test('publishes once, with the footers, and not before the fonts are there', async () => {
    // Only a slide of several lines is measured.
    const sung = { ...HYMN, copyright: 'Us', slides: [{ id: 'v', label: '', lines: ['Glory', 'Amen'] }] }
    const { store, main } = await openWindow({ songs: [sung], items: [itemOf(sung)] })
    // Holds the font load open until the test resolves it, which fixes the moment from which pages
    // may be cut.
    const fonts = Promise.withResolvers<FontFace[]>()
    // A canvas context that gives every text the same width, enough for the measuring code to run.
    const context = { measureText: () => ({ width: 10 }) }
    Object.assign(document, { createElement: () => ({ getContext: () => context }) })
    Object.assign(document.fonts, { check: () => false, load: () => fonts.promise })
    const loading = store.loadData()
    // By now the load is under way, so the cue below arrives in the middle of it.
    await vi.waitUntil(() => main.log.includes('decksGet'))
    const cued = store.addAndCue(itemOf(sung))
    // Gives a publish that comes too early the time to show up in the log; checking at once would
    // pass for the wrong reason.
    await new Promise((resolve) => setTimeout(resolve, 30))
    expect(main.log).not.toContain('presentationSetPlaylist')
    fonts.resolve([])
    await loading
    expect(await cued).toEqual({ ok: true })
    // The cue waited for the load and its item was already in the order, so its own sync finds
    // nothing new to send.
    expect(main.log.filter((name) => name === 'presentationSetPlaylist')).toHaveLength(1)
    expect(main.playlist[0]?.slides.at(-1)?.footer).toBe('© Us')
  })

  test('words the footers in the chosen language, not in that of the system', async () => {
    const songs = [{ ...HYMN, ccliNumber: '7' }]
    const { main, load } = await openWindow({ songs, items: [itemOf(HYMN)], settings: { locale: 'fr' } })
    // The system's Italian differs from both the chosen French and the store's initial English, so
    // a footer in either wrong language would be noticed.
    vi.stubGlobal('navigator', { language: 'it-IT' })
    await load()
    expect(main.playlist[0]?.slides.at(-1)?.footer).toBe('Chant CCLI n° 7')
  })

  // When the running order fails, the settings were still read and their language is used. When
  // the settings themselves fail, only the system's language is left.
  test.each([
    ['getService', 'pt-PT'],
    ['getSettings', 'pt-BR'],
  ] as const)('says that %s failed in %s', async (request, spoken) => {
    const { answers, load, toasts } = await openWindow({ settings: { locale: 'pt-PT' } })
    vi.stubGlobal('navigator', { language: 'pt-BR' })
    answers[request] = fail
    await load()
    // Compares the whole list, so a second toast for the same failure would fail the test too.
    expect(toasts()).toEqual([translator(spoken)('errors.loadFailed')])
  })

  test.each<[string, (store: Store) => unknown[], string]>([
    ['a row and Take', (store) => [store.selectItem('item-psalm'), store.take()], 'Praise'],
    ['a card and Take', (store) => [store.cueSlide('item-psalm', 1), store.take()], 'Amen'],
    ['a double click on a card', (store) => [store.activateSlide('item-hymn', 1)], 'Chorus'],
  ])('keeps %s that come before the pages are cut', async (_, act, expected) => {
    const { store, onAir } = await openWindow({ items: [itemOf(HYMN), itemOf(PSALM)] })
    // Passed to `loadData` and resolved only after the actions, to stretch the time between
    // reading the order and cutting its pages.
    const painted = Promise.withResolvers<void>()
    void store.loadData(painted.promise)
    // The running order is readable from here on although `painted` is still pending.
    await vi.waitUntil(() => !store.getState().isLoading)
    const acted = act(store)
    painted.resolve()
    // `selectItem` returns nothing, which `Promise.all` accepts; the take queued behind it is what
    // gets awaited.
    await Promise.all(acted)
    expect(onAir()).toBe(expected)
  })

  test('a slide goes on air with its footer while the rest of the songs is still being read', async () => {
    const { store, answers, main } = await openWindow({
      songs: [{ ...HYMN, copyright: 'Us' }],
      items: [itemOf(HYMN)],
    })
    // The request for the song ids never settles, so the library never arrives in full and the
    // footer has to be there without it.
    answers.getSongIds = () => new Promise(() => {})
    void store.loadData()
    // Waits for the pages and not for the load, whose song request stays open.
    await vi.waitUntil(() => store.getState().playlist.length)
    expect(await store.activateSlide('item-hymn', 1)).toEqual({ ok: true })
    expect(main.playlist[0]?.slides.at(-1)?.footer).toBe('© Us')
  })

  test('what could not be read is never saved over, and nothing is published', async () => {
    const { store, answers, main, load, toasts } = await openWindow({ items: [itemOf(HYMN)] })
    // With the running order unread, an empty list in the store does not mean that the stored one
    // is empty, and saving it would wipe the user's data.
    answers.getService = fail
    await load()
    store.addServiceItem(itemOf(PSALM))
    const outcomes = await Promise.all([
      store.presentNow(itemOf(PSALM)),
      store.replaceService([]),
      store.addPresentationTheme({ ...DEFAULT_THEMES[0], id: 'mine' }),
      store.saveMacros([]),
    ])
    expect(outcomes).toEqual([{ ok: false, error: 'unknown-slide' }, false, false, false])
    // Matches any request with "save" or "playlist" in its name, in either case, so one check
    // covers services, themes, settings and publishing.
    expect(main.log.filter((name) => /save|playlist/i.test(name))).toEqual([])
    expect(toasts().at(-1)).toMatch(/^The library could not be loaded/)
  })

  test.each(['getServiceSongExtras', 'getSongIds', 'saveThemes'] as const)(
    'the service can be run although %s fails',
    async (request) => {
      const { store, answers, load, onAir, toasts } = await openWindow({ items: [itemOf(HYMN)] })
      // Having no stored themes makes the load save some, without which the `saveThemes` case
      // would have nothing to fail.
      answers.getThemes = () => []
      answers[request] = fail
      await load()
      await store.activateSlide('item-hymn', 1)
      expect([onAir(), toasts()]).toEqual([
        'Chorus',
        [expect.stringMatching(/^The library could not be loaded/)],
      ])
    },
  )

  test('keeps a newer state that was pushed meanwhile, and shows its item', async () => {
    const { store, push, load } = await openWindow({ items: [itemOf(HYMN)] })
    // Arrives before the load has asked for the state. Its revision of 5 marks it as the newer
    // one, and the load's own answer must not replace it.
    push({
      ...emptyPresentationState(),
      rev: 5,
      isLive: true,
      program: { itemId: 'item-hymn', slideIndex: 1 },
    })
    await load()
    expect(store.getState()).toMatchObject({ isLive: true, selectedItemId: 'item-hymn' })
  })

  test.each([
    [false, true],
    [true, false],
  ])('with the remote server running: %s, it is started: %s', async (enabled, isStarted) => {
    const { store, answers, main } = await openWindow({ settings: { remoteEnabled: true, remotePort: 7777 } })
    // A server that already runs is taken over as it is, even on port 8000 instead of the 7777 in
    // the settings; only one that is off is started.
    answers.remoteStatus = () => ({ enabled, port: 8000, urls: [] })
    answers.remoteStart = () => ({ enabled: true, port: 7777, urls: [] })
    await store.loadData()
    expect([main.log.includes('remoteStart'), store.getState().remoteEnabled]).toEqual([isStarted, true])
  })
})

test('of two languages the later choice holds, although its texts are there first', async () => {
  const { store } = await withHymn()
  // English is chosen while Spanish is still loading. When the Spanish texts arrive,
  // `localeSetting` no longer matches and the locale is left alone.
  await Promise.all([store.speak('es'), store.speak('en')])
  expect(store.getState()).toMatchObject({ locale: 'en', localeSetting: 'en' })
})

test('the grid follows the program into another item, else the preview; unchanged parts stay the same objects', async () => {
  const { store, push } = await withHymn()
  store.addServiceItem(itemOf(PSALM))
  // Pushes a live state with these two items and answers which row is selected afterwards.
  const selectedAfter = (program: string, preview: string) => {
    const [on, next] = [program, preview].map((itemId) => ({ itemId, slideIndex: 0 }))
    // Every push builds new objects, so the `toBe` checks below hold only if the store keeps its
    // old ones for parts with equal content.
    push({ ...emptyPresentationState(), rev: 9, isLive: true, program: on!, preview: next!, now: Date.now() })
    return store.getState().selectedItemId
  }
  expect(selectedAfter('item-hymn', 'item-psalm')).toBe('item-hymn')
  const { layers, program } = store.getState().presentation
  expect(selectedAfter('item-hymn', 'item-hymn')).toBe('item-hymn')
  // The program stayed in the hymn and only the preview moved, so the selection follows the
  // preview.
  expect(selectedAfter('item-hymn', 'item-psalm')).toBe('item-psalm')
  expect(store.getState().presentation.layers).toBe(layers)
  expect(store.getState().presentation.program).toBe(program)
  // The standby item has no row of its own, so the program's move there leaves the selection on
  // the psalm.
  expect(selectedAfter('standby', 'item-psalm')).toBe('item-psalm')
})

describe('songs', () => {
  // The hymn's id with other slides: Refrain takes the place of Chorus, and Bridge is gone.
  const EDITED = song('hymn', 'Verse', 'Refrain')

  test('a failed save says so, and the items get their old slides back', async () => {
    const { store, answers, main } = await withHymn()
    answers.upsertSong = fail
    const saved = store.updateSong(EDITED)
    // Checked before awaiting anything: the rows take the new words at once and do not wait for
    // the save.
    expect(ids(store.getState().serviceItems[0]!.slides)).toEqual(['Verse', 'Refrain'])
    expect(await saved).toBe(false)
    // Polled because the restored order is saved without being awaited by `updateSong`.
    await expect.poll(() => [main.items, store.getState().songs]).toEqual([[itemOf(HYMN)], [HYMN, PSALM]])
  })

  test('a library preview follows its song through an edit, a sync and a deletion in the cloud', async () => {
    const { store, main } = await withHymn()
    const previewed = () => store.getState().previewItem?.slides
    // The preview has the song's id as its own, which matches no row, so only its `songId` ties it
    // to the edits.
    store.setPreviewItem(itemOf(HYMN, HYMN.id))
    await store.updateSong(EDITED)
    expect(previewed()).toEqual(EDITED.slides)
    // The first pass brings the old words back and the second empties the library. There both
    // sides are undefined, which means the preview was closed.
    for (const synced of [[HYMN], []]) {
      main.songs = synced
      await store.reloadSongs()
      expect(previewed()).toEqual(synced[0]?.slides)
    }
  })

  // Songs are read 200 at a time: 0 needs no slice, 400 ends exactly on the edge of the second,
  // and 450 leaves a third of 50.
  test.each([0, 400, 450])('a library of %d is read whole', async (length) => {
    const songs = Array.from({ length }, (_, index) => song(`s${index}`))
    const { store, load } = await openWindow({ songs })
    await load()
    expect(store.getState().songs).toEqual(songs)
  })

  test('one that is saved during a reload keeps its new text', async () => {
    const { store } = await withHymn()
    // The reload notes the count of writes before the update raises it. On its answer the counts
    // differ, so it reads again instead of showing the old text.
    await Promise.all([store.reloadSongs(), store.updateSong(EDITED)])
    expect(store.getState().songs).toContainEqual(EDITED)
  })

  test('Undo of a deletion that is still under way brings back the song and its items at their places', async () => {
    const items = [itemOf(HYMN), itemOf(PSALM), itemOf(HYMN, 'again')]
    const { store, main, load } = await openWindow({ songs: [HYMN, PSALM], items })
    await load()
    // Selects a row that the deletion removes, to show that the selection is cleared with it.
    store.selectItem('again')
    const { undo } = store.deleteSongs(['hymn'])
    expect(store.getState()).toMatchObject({
      songs: [PSALM],
      serviceItems: [itemOf(PSALM)],
      selectedItemId: null,
    })
    // Called while the deletion is still waiting for its answer. The song's new save queues behind
    // it, so the deletion cannot come last and remove the song again.
    undo()
    await store.reloadSongs()
    // The song is stored anew and so lands after the psalm, whereas the rows return to their
    // former places.
    expect([ids(main.songs), main.items]).toEqual([['psalm', 'hymn'], items])
  })
})

describe('presentations', () => {
  const deckOf = (name: string, ...seconds: number[]) =>
    parseDeck({
      id: 'news',
      name,
      slides: seconds.map((duration, index) => ({ id: `s${index}`, duration, design: { elements: [] } })),
    })!

  async function withDeck() {
    const deck = deckOf('News', 5, 5)
    // The row's second slide lasts 20 seconds where the deck says 5, which makes it a duration set
    // on the item.
    const slides = deckSlides(deckOf('', 5, 20))
    const item: ServiceItem = { id: 'row', type: 'deck', title: 'News', deckId: deck.id, slides }
    const window = await openWindow({
      decks: [deck],
      items: [item],
      settings: { standby: { kind: 'deck', deckId: deck.id } },
    })
    await window.load()
    return window
  }

  test('an item follows its deck and keeps the seconds that were set on the item', async () => {
    const { store } = await withDeck()
    await store.saveDeck(deckOf('Notices', 8, 8, 8))
    const [item] = store.getState().serviceItems
    // The first slide still had the deck's 5 and follows to 8, the second keeps its own 20, and
    // the third is new and takes the deck's 8.
    expect([item?.title, item?.slides.map(({ duration }) => duration)]).toEqual(['Notices', [8, 20, 8]])
  })

  test('nothing refers to a deck any more when it is deleted', async () => {
    const { store, main, answers } = await withDeck()
    let referrers: unknown
    // Looks at both lists at the moment the deletion is requested, since the row and the standby
    // item must be gone from the main process before the deck is.
    answers.deckDelete = () => (referrers = [...main.items, ...main.playlist])
    // Proves that both referred to the deck beforehand; otherwise the empty list below would show
    // nothing.
    expect(ids(main.playlist)).toEqual(['row', 'standby'])
    expect(await store.deleteDeck('news')).toBe(true)
    expect([referrers, store.getState().standby]).toEqual([[], null])
  })
})

test('a theme whose save failed is not doubled by the next try, and the last one deleted leaves the default active', async () => {
  const { store, answers } = await withHymn()
  const mine = { ...DEFAULT_THEMES[0], id: 'mine' }
  answers.saveThemes = fail
  expect(await store.addPresentationTheme(mine)).toBe(false)
  // Removes the failing answer, so the next save goes through as usual.
  delete answers.saveThemes
  expect(await store.addPresentationTheme(mine)).toBe(true)
  for (const { id } of DEFAULT_THEMES) await store.deletePresentationTheme(id)
  // The list holds `mine` once, so the failed try left no copy behind, and the active theme has
  // moved on from the deleted default.
  expect(store.getState()).toMatchObject({ presentationThemes: [mine], activeThemeId: 'mine' })
  await store.deletePresentationTheme('mine')
  expect(store.getState().activeThemeId).toBe('default-dark')
})

/*
 * Builds a test window whose `api` is answered from memory. Requests read and change `main`; an
 * intent runs through the real `reduce`, and the resolved state is pushed to the store's listener.
 * The globals are stubbed before the store modules are imported, and the store subscribes before
 * the caller gets it. Tests then drive `store`, swap entries in `answers`, and check `main`, its
 * log or the toasts.
 */
import { vi } from 'vitest'
import type { OperatorApi } from '#bridge/operator-api.ts'
import type { SlideDeck } from '#core/decks/deck.ts'
import type { PlaylistItem } from '#core/running-order/playlist.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { AppSettings } from '#core/settings/settings.ts'
import type { Intent } from '#core/show/intent.ts'
import { reduce } from '#core/show/reduce.ts'
import { resolveState } from '#core/show/resolve-state.ts'
import { initialSnapshot } from '#core/show/snapshot.ts'
import type { PresentationState } from '#core/show/state.ts'
import type { Song } from '#core/songs/song.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'

interface Stored {
  songs?: Song[]
  items?: ServiceItem[]
  decks?: SlideDeck[]
  settings?: Partial<AppSettings>
}

/**
 * A timer rather than a resolved promise, so promise callbacks already waiting run first.
 */
const tick = () => new Promise((resolve) => setTimeout(resolve))

/**
 * A fresh store in front of the real state machine. As over the real channel, a request is served in order and
 * answered later; `log` names what was served.
 */
export async function openWindow({ songs = [], items = [], decks = [], settings }: Stored = {}) {
  const main = {
    songs,
    items,
    playlist: [] as PlaylistItem[],
    snapshot: initialSnapshot(),
    log: [] as string[],
  }
  // Does nothing until the store subscribes; `method` then puts the listener here.
  let push = (_state: PresentationState) => {}
  // A function, so that each intent and each resolve sees the playlist as it is then.
  const context = () => ({ playlist: main.playlist, activeThemeId: null, crossItems: false })
  const state = () =>
    resolveState(main.snapshot, {
      ...context(),
      themes: [],
      props: () => [],
      videoOnBlack: 'pause',
      now: Date.now(),
    })

  const handlers = {
    getSongIds: () => main.songs.map(({ id }) => id),
    getSongs: (ids: string[]) => main.songs.filter(({ id }) => ids.includes(id)),
    getServiceSongExtras: () => main.songs,
    // A changed song moves to the end: saving a into [a, b] gives [b, a]. The assignment is also
    // the answer, so the caller gets the whole new list.
    upsertSong: (song: Song) => (main.songs = [...main.songs.filter(({ id }) => id !== song.id), song]),
    deleteSong: (gone: string) => (main.songs = main.songs.filter(({ id }) => id !== gone)),
    getService: () => main.items,
    saveService: (saved: ServiceItem[]) => (main.items = saved),
    getThemes: () => DEFAULT_THEMES,
    getActiveTheme: () => ({ id: 'default-dark' }),
    // The settings of the test are spread last and win over these defaults.
    getSettings: () => ({ standby: null, copyrightSlides: 'last', ccliLicense: '', ...settings }),
    decksGet: () => decks,
    deckSave: (deck: SlideDeck) => deck,
    presetsGet: () => ({ timers: [], messages: [] }),
    remoteStatus: () => ({ enabled: false, port: 0, urls: [] }),
    outputsGet: () => ({ outputs: [], status: [], displays: [], canGoLive: true }),
    presentationGetState: state,
    presentationSetPlaylist: (playlist: PlaylistItem[]) => (main.playlist = playlist),
    // The snapshot is replaced before the push, since `state()` reads it. The push goes out before
    // the answer, which still waits for a tick, so the store hears the new state first. A refused
    // intent pushes too.
    presentationIntent(intent: Intent) {
      const { state: snapshot, error } = reduce(main.snapshot, intent, context())
      main.snapshot = snapshot
      push(structuredClone(state()))
      return error ? { ok: false, error } : { ok: true }
    },
  }
  /** A test puts its own answer to a request here. Whatever has none answers an empty list. */
  const answers: Partial<Record<keyof OperatorApi, (...args: never[]) => unknown>> = { ...handlers }

  function method(name: keyof OperatorApi) {
    // One listener at a time: a later subscription replaces the earlier one.
    if (name === 'onPresentationState') return (listener: typeof push) => (push = listener)
    if (name.startsWith('on')) return () => {}
    // The answer is looked up after the first tick, so a test can still swap it just after the
    // request is made. An answer that throws rejects the request, which is in the log by then.
    return async (...args: never[]) => {
      await tick()
      main.log.push(name)
      // Copied as over a real channel, so the store never shares objects with `main`. An answer
      // that holds a function would throw here.
      const answer = structuredClone(await (answers[name] ?? (() => []))(...args))
      await tick()
      return answer
    }
  }

  // Without this the imports below would return cached modules, with the state that an earlier
  // test left in them.
  vi.resetModules()
  vi.stubGlobal('requestAnimationFrame', setTimeout)
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.stubGlobal('document', { documentElement: { dataset: {} }, fonts: { check: () => true } })
  // Every name gives a function, so the store can call requests that have no handler.
  const api = new Proxy({}, { get: (_, name: keyof OperatorApi) => method(name) })
  vi.stubGlobal('window', Object.assign(new EventTarget(), { api }))
  const store = {
    ...(await import('./state.ts')),
    ...(await import('./load.ts')),
    ...(await import('./running-order.ts')),
    ...(await import('./settings.ts')),
    ...(await import('./show.ts')),
    ...(await import('./songs.ts')),
    ...(await import('./decks.ts')),
    ...(await import('./themes.ts')),
    ...(await import('./macros.ts')),
    ...(await import('./timers.ts')),
  }
  store.subscribeToMain()

  return {
    store,
    main,
    answers,
    // Wrapped so that it calls the listener of the moment, not the one set when this object was
    // made.
    push: (pushed: PresentationState) => push(pushed),
    // Taken from the main side, not from the store; undefined when there is no slide.
    onAir: () => state().slide?.lines[0],
    toasts: () => store.getState().toasts.map(({ message }) => message),
    /** Runs the first load, and forgets the requests that it made. */
    load: async () => {
      await store.loadData()
      // Emptied in place, so a reference to the log that a test already holds stays good.
      main.log.length = 0
    },
  }
}

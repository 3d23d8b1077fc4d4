/*
 * Answers the window's requests about songs, services, themes, settings, presets and props by
 * passing them to the repository. The handlers written here are registered through one wrapper
 * that waits for the storage, so their own code can be plain and synchronous. Input is parsed or
 * checked before the repository is called, so a refusal leaves the stored data as it was. Where a
 * write changes what the show looks like, the controller is told after the write.
 */
import { isDay } from '#core/day.ts'
import { isValidId } from '#core/ids.ts'
import { SERVICE_NAME_MAX } from '#core/limits.ts'
import { asRecord, isList, isPlainRecord, trimmedText, type UnknownRecord } from '#core/parse.ts'
import { parseProps } from '#core/show/prop.ts'
import type { Song } from '#core/songs/song.ts'
import { parseMessagePresets, parseTimerPresets } from '#core/timers/presets.ts'
import type { MainContext } from '../context.ts'
import { parseServiceItemsInput, parseSongInput, parseThemesInput } from '../db/input.ts'
import { assertId } from '../security/guards.ts'
import type { Handle } from '../shell/router.ts'
import { serveBibles } from './library-bibles.ts'
import { serveDecks } from './library-decks.ts'

type Context = Pick<
  MainContext,
  'storageReady' | 'handle' | 'repo' | 'media' | 'controller' | 'mainT' | 'invalidateTurn' | 'showOpen'
>

export interface LibraryHooks {
  /** With the record as the page sent it, so any of its values may have been ignored. */
  settingsSaved: (changes: UnknownRecord) => void
}

const MAX_SONG_BATCH = 5000

export function registerLibraryIpc(ctx: Context, hooks: LibraryHooks): void {
  // Used in place of `ctx.handle` by the functions below: a request that comes before the storage
  // is ready waits for it. As the wrapper is async, a throw in a handler reaches the caller as a
  // rejection.
  const handle: Handle = (channel, handler) => {
    ctx.handle(channel, async (...args) => {
      await ctx.storageReady
      return handler(...args)
    })
  }
  serveSongs(ctx, handle)
  serveServices(ctx, handle)
  serveThemes(ctx, handle)
  serveSettings(ctx, handle, hooks)
  servePresetsAndProps(ctx, handle)
  serveDecks(ctx, handle)
  serveBibles(ctx, handle)
}

/**
 * Refuses the whole batch only when it is no list or too long. A single entry that does not parse
 * is dropped: of three songs with a broken second one, two are imported.
 */
function parseSongBatch(raw: unknown): Song[] {
  if (!isList(raw) || raw.length > MAX_SONG_BATCH) throw new Error('Invalid song batch')
  return raw.flatMap((entry) => {
    try {
      return parseSongInput(entry)
    } catch {
      return []
    }
  })
}

function serveSongs(ctx: Context, handle: Handle): void {
  handle('get-song-ids', () => ctx.repo.listSongIds())
  // A list answers its songs in the order of the ids, leaving out malformed ids and those without
  // a song, so an empty list answers none. Any argument that is not a list answers all songs.
  handle('get-songs', (ids) =>
    isList(ids) ? ids.filter(isValidId).flatMap((id) => ctx.repo.getSong(id) ?? []) : ctx.repo.listSongs(),
  )
  handle('get-service-song-extras', () => ctx.repo.listServiceSongExtras())
  handle('upsert-song', (song) => {
    ctx.repo.upsertSong(parseSongInput(song))
    return true
  })
  handle('delete-song', (id) => {
    ctx.repo.deleteSong(assertId(id, 'song id'))
    return true
  })
  handle('import-songs', (songs) => ctx.repo.importSongs(parseSongBatch(songs)))
}

function serveServices(ctx: Context, handle: Handle): void {
  handle('get-service', () => ctx.repo.listServiceItems())
  handle('save-service', (items) => {
    ctx.repo.replaceServiceItems(parseServiceItemsInput(items))
    return true
  })
  handle('services-list', () => ctx.repo.listSavedServices())
  // Stores the current service items under the id. The items are not part of the request, so the
  // window has to send them with `save-service` first.
  handle('service-save', (raw) => {
    const input = asRecord(raw)
    const id = assertId(input.id, 'service id')
    const name = trimmedText(input.name, SERVICE_NAME_MAX)
    if (!name) throw new Error('Invalid service name')
    // A missing or malformed day is no error, unlike a bad id or an empty name: the service is
    // saved without a day.
    const day = isDay(input.serviceDate) ? input.serviceDate : null
    ctx.repo.saveService(id, name, day, ctx.repo.listServiceItems())
    return ctx.repo.listSavedServices()
  })
  handle('service-open', (id) => ctx.repo.listServiceItems(assertId(id, 'service id')))
  handle('service-delete', (id) => {
    ctx.repo.deleteSavedService(assertId(id, 'service id'))
    return ctx.repo.listSavedServices()
  })
}

function serveThemes(ctx: Context, handle: Handle): void {
  // Call it after the write, so that a refresh that reads the themes finds the new ones.
  const refresh = () => {
    ctx.invalidateTurn()
    ctx.controller.refresh()
  }
  handle('get-themes', () => ctx.repo.listThemes())
  handle('save-themes', (themes) => {
    ctx.repo.replaceThemes(parseThemesInput(themes))
    refresh()
    return true
  })
  handle('get-active-theme', () => ({ id: ctx.repo.getSetting('activeThemeId', '') }))
  handle('save-active-theme', (id) => {
    // Only the id itself is checked here, not whether a theme with that id is stored.
    ctx.repo.setSetting('activeThemeId', assertId(id, 'theme id'))
    refresh()
    return true
  })
}

function serveSettings(ctx: Context, handle: Handle, hooks: LibraryHooks): void {
  handle('get-settings', () => ctx.repo.getAppSettings())
  handle('save-settings', (changes) => {
    if (!isPlainRecord(changes)) throw new Error('Invalid settings')
    ctx.repo.saveAppSettings(changes)
    ctx.invalidateTurn()
    if (changes.transition) {
      // Read back from the repository, because the value in `changes` may have been ignored when
      // it was saved.
      ctx.controller.dispatch({ type: 'setTransition', transition: ctx.repo.getAppSettings().transition })
    }
    if (changes.videoOnBlack) ctx.controller.refresh()
    // Comes last, so the hook finds the settings stored and the controller already told.
    hooks.settingsSaved(changes)
    return true
  })
}

function servePresetsAndProps(ctx: Context, handle: Handle): void {
  handle('presets-get', () => ({
    timers: ctx.repo.listTimerPresets(),
    messages: ctx.repo.listMessagePresets(),
  }))
  handle('timer-presets-save', (presets) => {
    ctx.repo.replaceTimerPresets(parseTimerPresets(presets))
    // Answers the list as stored, not as sent, so the window sees what the parser and the
    // repository made of it.
    return ctx.repo.listTimerPresets()
  })
  handle('message-presets-save', (presets) => {
    ctx.repo.replaceMessagePresets(parseMessagePresets(presets))
    return ctx.repo.listMessagePresets()
  })
  handle('props-get', () => ctx.repo.listProps())
  handle('props-save', (props) => {
    ctx.repo.replaceProps(parseProps(props))
    ctx.invalidateTurn()
    ctx.controller.refreshProps()
    return ctx.repo.listProps()
  })
}

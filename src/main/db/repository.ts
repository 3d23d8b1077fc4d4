/*
 * Gathers the table modules' functions into one object bound to one connection. The modules hold
 * functions that take an `Sql` as their first argument; the class supplies it, so callers pass
 * only the remaining arguments. All the operations share that `Sql`, and with it the prepared
 * statements, and they run on the connection that is also open to callers as `db`. A transaction
 * begun on `db` therefore takes in whatever is called here until it ends.
 */
import type { DatabaseSync } from 'node:sqlite'
import { Sql } from './sql.ts'
import * as bibleText from './tables/bible-text.ts'
import * as bibles from './tables/bibles.ts'
import * as decks from './tables/decks.ts'
import * as devices from './tables/devices.ts'
import * as fonts from './tables/fonts.ts'
import * as lists from './tables/lists.ts'
import * as media from './tables/media.ts'
import * as outputs from './tables/outputs.ts'
import * as services from './tables/services.ts'
import * as settings from './tables/settings.ts'
import * as usage from './tables/song-usage.ts'
import * as songs from './tables/songs.ts'

/** The main process's way to the library. Every operation is synchronous and whole, and no row is cached. */
export class Repository {
  /** Open and migrated. Several operations become one inside `transaction(db, …)`. */
  readonly db: DatabaseSync
  readonly #sql: Sql

  constructor(db: DatabaseSync) {
    this.db = db
    // Wraps the very connection kept in `db`. With a second connection, operations called inside
    // `transaction(db, …)` would run outside that transaction.
    this.#sql = new Sql(db)
  }

  /**
   * Turns a function of a table module into one without its leading `sql`: `repo.deleteSong('b')`
   * calls `songs.deleteSong(sql, 'b')`. Argument and result types are inferred from the operation,
   * so a changed signature there reaches the callers without an edit here.
   */
  #delegate<Args extends unknown[], Result>(operation: (sql: Sql, ...args: Args) => Result) {
    // `#sql` is read at the call and not when the function is made. The fields below are set
    // before the constructor's body runs, when `#sql` is still undefined, so passing its value
    // along at that point would bind them all to undefined. As an arrow function it also keeps its
    // `this` when handed on as a callback.
    return (...args: Args): Result => operation(this.#sql, ...args)
  }

  readonly getSong = this.#delegate(songs.getSong)
  readonly listSongs = this.#delegate(songs.listSongs)
  readonly listSongIds = this.#delegate(songs.listSongIds)
  readonly listServiceSongExtras = this.#delegate(songs.listServiceSongExtras)
  readonly songSlices = this.#delegate(songs.songSlices)
  readonly upsertSong = this.#delegate(songs.upsertSong)
  readonly importSongs = this.#delegate(songs.importSongs)
  readonly deleteSong = this.#delegate(songs.deleteSong)

  readonly listServiceItems = this.#delegate(services.listServiceItems)
  readonly songIdOfItem = this.#delegate(services.songIdOfItem)
  readonly replaceServiceItems = this.#delegate(services.replaceServiceItems)
  readonly listSavedServices = this.#delegate(services.listSavedServices)
  readonly saveService = this.#delegate(services.saveService)
  readonly deleteSavedService = this.#delegate(services.deleteSavedService)

  readonly recordSongUsage = this.#delegate(usage.recordSongUsage)
  readonly listSongUsage = this.#delegate(usage.listSongUsage)

  readonly getSetting = this.#delegate(settings.getSetting)
  readonly setSetting = this.#delegate(settings.setSetting)
  readonly getAppSettings = this.#delegate(settings.getAppSettings)
  readonly saveAppSettings = this.#delegate(settings.saveAppSettings)
  readonly getKv = this.#delegate(settings.getKv)
  readonly setKv = this.#delegate(settings.setKv)

  readonly listThemes = this.#delegate(lists.listThemes)
  readonly replaceThemes = this.#delegate(lists.replaceThemes)
  readonly listTimerPresets = this.#delegate(lists.listTimerPresets)
  readonly replaceTimerPresets = this.#delegate(lists.replaceTimerPresets)
  readonly listMessagePresets = this.#delegate(lists.listMessagePresets)
  readonly replaceMessagePresets = this.#delegate(lists.replaceMessagePresets)
  readonly listMacros = this.#delegate(lists.listMacros)
  readonly replaceMacros = this.#delegate(lists.replaceMacros)
  readonly listProps = this.#delegate(lists.listProps)
  readonly replaceProps = this.#delegate(lists.replaceProps)

  readonly listOutputs = this.#delegate(outputs.listOutputs)
  readonly replaceOutputs = this.#delegate(outputs.replaceOutputs)
  readonly ensureOutputs = this.#delegate(outputs.ensureOutputs)

  readonly listDecks = this.#delegate(decks.listDecks)
  readonly getDeck = this.#delegate(decks.getDeck)
  readonly countDecks = this.#delegate(decks.countDecks)
  readonly upsertDeck = this.#delegate(decks.upsertDeck)
  readonly deleteDeck = this.#delegate(decks.deleteDeck)

  readonly listFonts = this.#delegate(fonts.listFonts)
  readonly upsertFont = this.#delegate(fonts.upsertFont)
  readonly deleteFont = this.#delegate(fonts.deleteFont)

  readonly listBibles = this.#delegate(bibles.listBibles)
  readonly updateBibleInfo = this.#delegate(bibles.updateBibleInfo)
  readonly detectBibleLanguages = this.#delegate(bibles.detectBibleLanguages)

  /**
   * Saving and deleting a Bible open a transaction of their own. Called inside a larger one they
   * become a savepoint, and are kept only if the larger one commits.
   */
  readonly saveBible = this.#delegate(bibleText.saveBible)
  readonly deleteBible = this.#delegate(bibleText.deleteBible)
  readonly loadBible = this.#delegate(bibleText.loadBible)
  readonly getBibleBooks = this.#delegate(bibleText.getBibleBooks)
  readonly getBibleOutline = this.#delegate(bibleText.getBibleOutline)
  readonly getBibleChapter = this.#delegate(bibleText.getBibleChapter)

  readonly getMedia = this.#delegate(media.getMedia)
  readonly listMedia = this.#delegate(media.listMedia)
  readonly isMediaReferenced = this.#delegate(media.isMediaReferenced)
  readonly insertMedia = this.#delegate(media.insertMedia)
  readonly deleteMedia = this.#delegate(media.deleteMedia)

  readonly listDevices = this.#delegate(devices.listDevices)
  readonly addDevice = this.#delegate(devices.addDevice)
  readonly findDeviceByTokenHash = this.#delegate(devices.findDeviceByTokenHash)
  readonly touchDevice = this.#delegate(devices.touchDevice)
  readonly revokeDevice = this.#delegate(devices.revokeDevice)
  readonly revokeAllDevices = this.#delegate(devices.revokeAllDevices)

  /** No song (not even a tombstone), theme, service item or Bible. */
  isEmpty(): boolean {
    // Table names cannot be bound as parameters, so they are written into the text, which is fixed
    // by this list.
    const counts = ['songs', 'themes', 'service_items', 'bibles'].map(
      (table) => `(SELECT COUNT(*) FROM ${table})`,
    )
    // One statement adds up the four counts, so all tables are read in the same state. No count is
    // negative, so the sum is 0 only if each table is empty: two themes and nothing else give 2,
    // and the answer is false.
    return this.#sql.number(`SELECT ${counts.join(' + ')}`) === 0
  }
}

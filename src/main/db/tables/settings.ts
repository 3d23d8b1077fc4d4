/*
 * Keeps the application settings as JSON rows, one per key, and a separate plain-text store beside
 * them. One table pairs each setting with a test for new values and a normaliser. Saving runs the
 * test and then the normaliser, while reading runs the normaliser alone, so missing or damaged
 * rows turn into defaults. The generic getSetting and setSetting skip that table and take any key.
 */
import { normalizeBibleSelection } from '#core/bible/bible.ts'
import { isLocale, type Locale } from '#core/locale.ts'
import { compact, isList, isObject, isOneOf } from '#core/parse.ts'
import { normalizeMidiBindings } from '#core/remote/midi-binding.ts'
import { DEFAULT_OSC_PORT, DEFAULT_REMOTE_PORT, isListenPort } from '#core/remote/server.ts'
import { normalizeStandbySource } from '#core/running-order/standby.ts'
import { type AppSettings, UI_THEMES } from '#core/settings/settings.ts'
import { normalizeUiLayout } from '#core/settings/ui-layout.ts'
import { normalizeTransition } from '#core/show/transition.ts'
import { COPYRIGHT_SLIDES, DEFAULT_COPYRIGHT_SLIDES, normalizeCcliLicense } from '#core/songs/copyright.ts'
import { now, parseJson } from '../cells.ts'
import type { Sql } from '../sql.ts'

interface Setting<T> {
  /** A value that is not accepted is ignored, and the stored one stays. */
  accepts: (value: unknown) => boolean
  /** Applied to what is written and to what is read; of nothing it makes the default. */
  normalize: (value: unknown) => T
}

/**
 * For settings that are either right or wrong as a whole: the same test guards writing and
 * reading.
 */
const checked = <T>(accepts: (value: unknown) => value is T, fallback: T): Setting<T> => ({
  accepts,
  // A stored port of 80, for example, fails isListenPort and reads back as the default port.
  normalize: (value) => (accepts(value) ? value : fallback),
})

const flag = (fallback: boolean) => checked((value) => typeof value === 'boolean', fallback)

/**
 * NoInfer takes the type from the list alone, so a fallback that is not in the list does not
 * compile.
 */
const choice = <const T>(values: readonly T[], fallback: NoInfer<T>) =>
  checked((value) => isOneOf(values, value), fallback)

/**
 * The mapped type demands an entry for each key of AppSettings, so a new setting without one does
 * not compile. Where accepts merely checks the shape, as with isObject, the details are left to
 * normalize.
 */
const SETTINGS: { [K in keyof Required<AppSettings>]: Setting<AppSettings[K]> } = {
  remoteEnabled: flag(false),
  remotePort: checked(isListenPort, DEFAULT_REMOTE_PORT),
  remoteLan: flag(false),
  oscEnabled: flag(false),
  oscPort: checked(isListenPort, DEFAULT_OSC_PORT),
  midiBindings: { accepts: isList, normalize: normalizeMidiBindings },
  clickToLive: flag(false),
  crossItemsOnNext: flag(false),
  transition: { accepts: isObject, normalize: normalizeTransition },
  videoOnBlack: choice(['pause', 'keep-playing'], 'pause'),
  locale: {
    // Null is let through as the way to clear the language: it is normalised to undefined, stored
    // as null, and left out of the settings when read.
    accepts: (value) => value === null || isLocale(value),
    // Any text is read back: another release may have stored a language that this one resolves to a relative.
    normalize: (value) => (typeof value === 'string' && value ? (value as Locale) : undefined),
  },
  updateChannel: choice(['stable', 'beta'], 'stable'),
  ccliLicense: { accepts: (value) => typeof value === 'string', normalize: normalizeCcliLicense },
  copyrightSlides: choice(COPYRIGHT_SLIDES, DEFAULT_COPYRIGHT_SLIDES),
  uiTheme: choice(UI_THEMES, 'system'),
  uiLayout: { accepts: isObject, normalize: normalizeUiLayout },
  bibles: { accepts: isObject, normalize: normalizeBibleSelection },
  scriptureReference: flag(true),
  standby: { accepts: () => true, normalize: normalizeStandbySource },
  standbyOnLaunch: flag(false),
}

const SETTING_KEYS = Object.keys(SETTINGS) as (keyof AppSettings)[]

/** A stored null is null, not the fallback. */
export function getSetting<T>(sql: Sql, key: string, fallback: T): T {
  return parseJson(
    sql.get<{ value: string }>('SELECT value FROM settings WHERE key = ?', key)?.value,
    fallback,
  )
}

export function setSetting(sql: Sql, key: string, value: unknown): void {
  // JSON.stringify gives undefined, not text, for undefined, so that is stored as null.
  sql.run(
    'REPLACE INTO settings (key, value, updated_at) VALUES (?, ?, ?)',
    key,
    JSON.stringify(value ?? null),
    now(),
  )
}

export function getAppSettings(sql: Sql): AppSettings {
  // One query reads all rows. Keys that are not in the table of settings are passed over below.
  const rows = sql.all<{ key: string; value: string }>('SELECT key, value FROM settings')
  const stored = new Map(rows.map(({ key, value }) => [key, value]))
  // A key without a row is normalised from null, which yields its default.
  const entries = SETTING_KEYS.map((key) => [key, SETTINGS[key].normalize(parseJson(stored.get(key), null))])
  return compact(Object.fromEntries(entries) as AppSettings)
}

/**
 * Goes through the known keys, not through the changes, so an unknown key in the changes is not
 * written. All accepted changes land in one transaction.
 */
export function saveAppSettings(sql: Sql, changes: { [K in keyof AppSettings]?: unknown }): void {
  sql.transaction(() => {
    for (const key of SETTING_KEYS) {
      const { accepts, normalize } = SETTINGS[key]
      // Tests for the key's presence, so a setting that is left out keeps its value. One given as
      // undefined still reaches accepts, and standby would take it as a clearing.
      if (key in changes && accepts(changes[key])) setSetting(sql, key, normalize(changes[key]))
    }
  })
}

/** Marks of work that is done once: plain text, no JSON. */
export function getKv(sql: Sql, key: string): string | null {
  return sql.get<{ value: string }>('SELECT value FROM kv WHERE key = ?', key)?.value ?? null
}

export function setKv(sql: Sql, key: string, value: string): void {
  sql.run('REPLACE INTO kv (key, value) VALUES (?, ?)', key, value)
}

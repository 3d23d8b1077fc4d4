/*
 * Runs every application setting through saving and reading back in a test library. One table
 * gives each key a default, a valid value and an ignored one, and the first test saves its columns
 * in turn and compares the whole settings object. The later tests cover values that are accepted
 * but changed on the way in, and the difference between a stored null and a missing key.
 */
import { expect, test } from 'vitest'
import type { AppSettings } from '#core/settings/settings.ts'
import { DEFAULT_UI_LAYOUT } from '#core/settings/ui-layout.ts'
import { openTestLibrary } from '../library.fixture.ts'

/**
 * Channel 15 and number 127 must be kept, while channel 16 is among the bad bindings below.
 */
const BINDING = { id: 'b', kind: 'cc', channel: 15, number: 127, cmd: 'go-live', payload: {} } as const
const PICTURE = { kind: 'media', hash: 'a'.repeat(64), mediaKind: 'image' }

/** For each key: its default, another valid value, and one that is ignored. */
const CASES: Record<keyof AppSettings, [fallback: unknown, valid: unknown, ignored: unknown]> = {
  remoteEnabled: [false, true, 0],
  remotePort: [7777, 1024, 80],
  remoteLan: [false, true, null],
  oscEnabled: [false, true, 'no'],
  oscPort: [8765, 9000, '9001'],
  midiBindings: [[], [BINDING], {}],
  clickToLive: [false, true, 0],
  crossItemsOnNext: [false, true, 0],
  transition: [{ kind: 'crossfade', ms: 400 }, { kind: 'fade', ms: 800 }, null],
  videoOnBlack: ['pause', 'keep-playing', 'stop'],
  locale: [undefined, 'pt-BR', 'xx'],
  updateChannel: ['stable', 'beta', 'nightly'],
  ccliLicense: ['', '12-a', 5],
  copyrightSlides: ['last', 'all', 'sometimes'],
  uiTheme: ['system', 'light', 'neon'],
  uiLayout: [DEFAULT_UI_LAYOUT, { ...DEFAULT_UI_LAYOUT, thumbSize: 300 }, 7],
  bibles: [{ primary: null, secondary: null }, { primary: 'it', secondary: 'en' }, 'it'],
  scriptureReference: [true, false, 1],
  standby: [null, { kind: 'theme' }, undefined],
  standbyOnLaunch: [false, true, 0],
}

/**
 * Undefined entries are left out. The default locale is thus an absent key, as toStrictEqual
 * demands, and standby, which accepts whatever it is given, is not touched by the ignored column.
 */
function column(index: 0 | 1 | 2) {
  const entries = Object.entries(CASES).map(([key, values]) => [key, values[index]] as const)
  return Object.fromEntries(entries.filter(([, value]) => value !== undefined))
}

test('every setting has its default, keeps a valid value and ignores an invalid one', () => {
  const { db, repo } = openTestLibrary()
  expect(repo.getAppSettings()).toStrictEqual(column(0))
  repo.saveAppSettings(column(1))
  repo.saveAppSettings(column(2))
  expect(repo.getAppSettings()).toStrictEqual(column(1))
  // Damages every stored row at once; each setting must then fall back to its own default.
  db.exec("UPDATE settings SET value = '{ damaged'")
  expect(repo.getAppSettings()).toStrictEqual(column(0))
})

/**
 * The same binding repeated: 129 come back as 128, so the list is cut by length and equal entries
 * are not merged.
 */
const bindings = (length: number) => Array.from({ length }, () => BINDING)
/**
 * Each entry spoils one field of the valid binding, and null stands for an entry that is no
 * object. The long payload comes to 1001 characters as JSON: 8 for {"a":""} and 993 for the text.
 */
const badBindings = [
  null,
  { id: 'x/y' },
  { kind: 'pad' },
  { channel: 16 },
  { number: 1.5 },
  { cmd: 'Next' },
  { payload: { a: 'x'.repeat(993) } },
]

test.each<[keyof AppSettings, unknown, unknown]>([
  ['locale', null, undefined],
  ['standby', { kind: 'deck' }, null],
  ['standby', { ...PICTURE, more: 1 }, PICTURE],
  ['ccliLicense', ' 123 456 ', '123456'],
  ['ccliLicense', '<b>', ''],
  ['bibles', { primary: 'it', secondary: 'it' }, { primary: 'it', secondary: null }],
  ['bibles', { primary: '../x', secondary: 'en' }, { primary: null, secondary: 'en' }],
  [
    'midiBindings',
    [...badBindings.map((bad) => bad && { ...BINDING, ...bad }), { ...BINDING, payload: [], more: 1 }],
    [BINDING],
  ],
  ['midiBindings', bindings(129), bindings(128)],
])('%s is normalised (%#)', (key, given, stored) => {
  const { repo } = openTestLibrary()
  // Valid values are stored first, so an ignored change would show. The licence '<b>' must read
  // back as empty text; had it been refused, '12-a' would still be there.
  repo.saveAppSettings(column(1))
  repo.saveAppSettings({ [key]: given })
  expect(repo.getAppSettings()[key]).toEqual(stored)
})

test('a stored null is not a missing setting', () => {
  const { repo } = openTestLibrary()
  repo.setSetting('cleared', undefined)
  expect([repo.getSetting('cleared', 1), repo.getSetting('missing', 1)]).toEqual([null, 1])
})

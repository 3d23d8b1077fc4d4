/*
 * Checks the lists that are saved as a whole, together with fonts and decks. A shared table of
 * cases proves that a replacement is complete or has no effect, and the remaining tests cover
 * repeated ids, the order of fonts and rows damaged on disk.
 */
import { expect, test } from 'vitest'
import type { MacroDef } from '#core/show/macro.ts'
import { DEFAULT_PROP, type PropDef } from '#core/show/prop.ts'
import { type CustomFont, customFontId } from '#core/themes/custom-font.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import type { MessagePreset, TimerPreset } from '#core/timers/presets.ts'
import { deck, idsOf, openTestLibrary } from '../library.fixture.ts'

const [THEME] = DEFAULT_THEMES
const TIMER: TimerPreset = { id: 'a', name: 'Start', mode: 'toTime', durationMs: 0, targetTime: '10:30' }
const MESSAGE: MessagePreset = { id: 'a', text: 'Car 17', kind: 'stage' }
const MACRO: MacroDef = { id: 'a', name: 'Hush', color: 'pink', actions: [{ type: 'audioStop' }] }
const PROP: PropDef = { ...DEFAULT_PROP, id: 'a', name: 'Clock', kind: 'clock' }

test.each([
  ['Themes', THEME, 'theme'],
  ['TimerPresets', TIMER, 'timer preset'],
  ['MessagePresets', MESSAGE, 'message preset'],
  ['Macros', MACRO, 'macro'],
  ['Props', PROP, 'prop'],
] as const)('%s are replaced whole or not at all', (name, record, label) => {
  const { repo } = openTestLibrary()
  // Copies one sample under several ids. The cast to never[] lets the same array suit the
  // parameter of every replace method.
  const withIds = (...ids: string[]) => ids.map((id) => ({ ...record, id })) as never[]
  const replace = repo[`replace${name}`]
  replace(withIds('old'))
  // The ids are deliberately not in alphabetical order, so the final check shows that the saved
  // order is kept and that 'old' is gone.
  replace(withIds('b', 'a'))
  // 'c' is valid and comes first, so the refusal of '../x' strikes after the table was emptied and
  // one row written. Only a rollback can bring back 'b' and 'a'.
  expect(() => replace(withIds('c', '../x'))).toThrow(`Invalid ${label} id`)
  expect(repo[`list${name}`]()).toStrictEqual(withIds('b', 'a'))
})

test('only among themes does a repeated id replace the earlier record', () => {
  const { repo } = openTestLibrary()
  repo.replaceThemes([THEME, { ...THEME, name: 'Later' }])
  expect(repo.listThemes()).toMatchObject([{ name: 'Later' }])
  // Props are written with a plain INSERT, so the message comes from the constraint in SQLite.
  expect(() => repo.replaceProps([PROP, PROP])).toThrow('UNIQUE')
})

function font(family: string): CustomFont {
  const faces = [{ hash: 'f'.repeat(64), ext: 'ttf', weight: 400, italic: false } as const]
  return { id: customFontId(family), family, category: 'sans', source: 'file', faces }
}

test('fonts are listed by family whatever its case', () => {
  const { repo } = openTestLibrary()
  // 'ALPHA' and 'alpha' end as one font, the one saved last. 'Zeta' is saved first and must still
  // be listed after it.
  for (const family of ['Zeta', 'ALPHA', 'alpha', 'Gone']) repo.upsertFont(font(family))
  repo.deleteFont(font('Gone').id)
  expect(repo.listFonts()).toEqual([font('alpha'), font('Zeta')])
})

test('damaged rows are skipped', () => {
  const { db, repo } = openTestLibrary()
  repo.replaceThemes([THEME])
  repo.replaceMacros([MACRO])
  repo.replaceProps([PROP])
  repo.upsertFont(font('Zeta'))
  repo.upsertDeck(deck('a'))
  for (const table of ['themes', 'macros', 'props', 'fonts', 'decks'])
    db.exec(`UPDATE ${table} SET data_json = '{"id'`)
  // Saved after the damage, so it is the one readable record, and 'b' is the only id that the five
  // lists yield together.
  repo.upsertDeck(deck('b'))
  const { listThemes, listMacros, listProps, listFonts, listDecks } = repo
  expect([listThemes, listMacros, listProps, listFonts, listDecks].flatMap((list) => idsOf(list()))).toEqual([
    'b',
  ])
})

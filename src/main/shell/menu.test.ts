/*
 * Builds the menus as plain templates and compares their labels, so no Electron process is needed.
 * `labels` flattens a template into one list, which lets the tests check both the presence and the
 * place of an item. Clicks are tried by calling the item's own handler.
 */
import type { MenuItemConstructorOptions as Item } from 'electron'
import { expect, test, vi } from 'vitest'
import { LOCALES, translator } from '#i18n/index.ts'
import { type EditMenuParams, editMenuTemplate, type MenuOptions, menuTemplate } from './menu.ts'

const t = translator('en')
const options: MenuOptions = { platform: 'win32', productName: 'X', dev: false, openExternal() {} }
/**
 * Goes depth first, each label before those of its submenu; an item without a label, such as a
 * separator, becomes '-'.
 */
const labels = (items: Item[]): string[] =>
  items.flatMap((item) => [item.label ?? '-', ...labels((item.submenu ?? []) as Item[])])

test.each(LOCALES)('no menu shows a raw key in %s', (locale) => {
  for (const platform of ['darwin', 'win32'] as const) {
    const menu = menuTemplate(translator(locale), { ...options, platform, dev: true, checkForUpdates() {} })
    // Catches a key that came back untranslated and a placeholder in braces that was never filled.
    // Developer mode and the update check are on, so that their optional items are covered too.
    expect(labels(menu).filter((label) => /^menu\.|\{/.test(label))).toEqual([])
  }
})

test('developer items and the update check appear only where they belong', () => {
  const menu = (changes: Partial<MenuOptions>) => labels(menuTemplate(t, { ...options, ...changes }))
  expect(menu({}).filter((label) => /Reload|Developer|Updates/.test(label))).toEqual([])
  expect(menu({ dev: true })).toContain('Toggle Developer Tools')
  expect(menu({ checkForUpdates() {} }).slice(-2)).toEqual(['-', 'Check for Updates…'])
  expect(menu({ platform: 'darwin', checkForUpdates() {} }).slice(0, 3)).toEqual([
    'X',
    'About X',
    'Check for Updates…',
  ])
})

test('the menu over text offers what the place allows', () => {
  const replace = vi.fn()
  const editFlags = {
    canUndo: false,
    canRedo: true,
    canCut: true,
    canCopy: true,
    canPaste: true,
    canSelectAll: true,
  }
  // The selection is a single blank by default, which counts as nothing selected: read-only text
  // then gets no menu at all.
  const menu = (params: Partial<EditMenuParams>) =>
    editMenuTemplate(
      t,
      {
        isEditable: true,
        selectionText: ' ',
        misspelledWord: '',
        dictionarySuggestions: [],
        editFlags,
        ...params,
      },
      replace,
    )

  expect(menu({ isEditable: false })).toEqual([])
  expect(labels(menu({ isEditable: false, selectionText: 'Gloria' }))).toEqual(['Copy'])
  expect(menu({ misspelledWord: 'Glria' })[0]).toMatchObject({ role: 'undo', enabled: false })

  const spelling = menu({ misspelledWord: 'Glria', dictionarySuggestions: 'a b c d e f g'.split(' ') })
  // Seven suggestions are cut to five; the separator and Undo follow as the sixth and seventh
  // labels.
  expect(labels(spelling).slice(0, 7)).toEqual(['a', 'b', 'c', 'd', 'e', '-', 'Undo'])
  Reflect.apply(spelling[1]!.click!, undefined, [])
  expect(replace).toHaveBeenCalledExactlyOnceWith('b')
})

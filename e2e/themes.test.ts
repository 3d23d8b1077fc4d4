/*
 * Drives the operator window through the making, changing and deleting of themes and props while a
 * show is on air. What a test does by the controls is compared with what window.api says is stored
 * and with the text or colour on the program output. The theme tests reach their editor through
 * the presentation theme selector, whereas the prop tests first store a library by window.api and
 * reload the window. Database triggers stand in for a failing disk where a save has to go wrong.
 */
import type { Locator, Page } from 'playwright'
import { expect } from 'vitest'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { DEFAULT_PROP, type PropDef } from '#core/show/prop.ts'
import { prose } from '#render/fixtures/show.ts'
import { button, field, hasFocus, noDialog, openSection, radio, rowAction, undoAfter } from './controls.ts'
import { test } from './fixture.ts'
import { loaded, onScreen, putOnAir, reload, showState, tamper } from './operator.ts'
import type { Program } from './program.ts'

/**
 * Two slides, so that a key which slips through to the show is visible as a changed slide index.
 */
const SONG: ServiceItem = {
  id: 'song',
  type: 'song',
  title: 'Song',
  slides: ['First', 'Second'].map((line) => ({ id: line, label: '', lines: [line] })),
}

const press = (scope: Page | Locator, name: string) => button(scope, name).click()
const choose = (page: Page, name: string) => radio(page, name).click()
const storedThemes = (page: Page) => page.evaluate(() => window.api.getThemes())
const editorOf = (page: Page) => page.locator('[data-theme-editor]')

async function fromSelector(page: Page, entry: string) {
  // The button's name goes on with the active theme, as in "Presentation theme: Deep Blue", so
  // only its beginning is matched.
  await page.getByRole('button', { name: /^Presentation theme:/ }).click()
  await press(page.getByRole('dialog', { name: 'Presentation theme' }), entry)
}

/**
 * Works on the editor's preview and on an output alike. The computed colour has one notation,
 * #ffee00 reading as rgb(255, 238, 0), so the two can be compared as strings. Only the block in
 * phase "in" is read.
 */
const colorIn = (scope: Locator) =>
  scope
    .locator('[data-phase="in"] [data-block="primary"] p')
    .first()
    .evaluate((line) => getComputedStyle(line).color)

test("a theme's life", async ({ program }) => {
  const page = program.operator
  const editor = editorOf(page)
  await loaded(program)
  await fromSelector(page, 'New theme')
  await editor.getByLabel('Name').fill('  ')
  await press(editor, 'Save')
  await editor.getByText('Give the theme a name.').waitFor()
  // The trailing space is there to be dropped: the stored name is expected to be "Large".
  await editor.getByLabel('Name').fill('Large ')
  await choose(page, 'Text')
  await editor.getByRole('slider', { name: /^Size/ }).fill('12')
  const color = field(editor, 'Colour')
  await color.fill('#ffee00')
  // Leaves #ffee0, five digits and no colour. The field is marked invalid, but the draft keeps the
  // last valid colour, which is what gets stored below.
  await color.press('Backspace')
  expect(await color.getAttribute('aria-invalid')).toBe('true')
  const previewed = await colorIn(editor)

  program.allowError(/disk is full/)
  // Aborts each insert into themes, so the first save fails in the database itself and the editor
  // has to cope with a real refusal.
  tamper(
    program,
    "CREATE TRIGGER full BEFORE INSERT ON themes BEGIN SELECT RAISE(ABORT, 'disk is full'); END",
  )
  await page.keyboard.press('ControlOrMeta+s')
  await page.getByText('A change could not be saved').waitFor()
  expect(await page.getByText(/Theme (created|saved)/).count()).toBe(0)
  tamper(program, 'DROP TRIGGER full')
  // Nothing is typed again before this second save, so it succeeds only if the failed one left the
  // draft whole.
  await page.keyboard.press('ControlOrMeta+s')
  await page.getByText('Theme created.').waitFor()
  const theme = (await storedThemes(page)).at(-1)!
  expect(theme).toMatchObject({ name: 'Large', fontSize: 12, fontColor: '#ffee00' })

  const slides = [{ id: 'verse', label: 'Psalm 1:1', lines: [prose(45)] }]
  await putOnAir(program, { id: 'passage', type: 'scripture', title: 'Psalm 1', themeId: theme.id, slides })
  const output = (await program.output()).locator('body')
  await expect.poll(() => colorIn(output)).toBe(previewed)
  // The theme's text size decides how much of the long passage fits on a page. The text on screen
  // therefore tells, besides the colour, whether the theme is in force.
  const firstPage = await onScreen(program)

  await fromSelector(page, 'Delete theme')
  await page.getByText('1 item in the running order uses it').waitFor()
  await press(page, 'Delete')
  // Undo waits until the screen has changed. Otherwise the checks after it could pass on a page
  // that had never lost the theme.
  await undoAfter(page, () => expect.poll(() => onScreen(program)).not.toBe(firstPage))
  await expect.poll(() => colorIn(output)).toBe(previewed)
  await expect.poll(() => onScreen(program)).toBe(firstPage)
})

test('the theme editor asks before it drops a draft, and keeps its keys from the show', async ({
  program,
}) => {
  const page = program.operator
  const editor = editorOf(page)
  const card = (name: string) => page.getByRole('button', { name: `Edit theme «${name}»` })
  await putOnAir(program, SONG)
  await fromSelector(page, 'Manage themes…')
  await card('Classic Dark').click()

  await choose(page, 'Languages and references')
  await field(editor, 'Colour').first().fill('gold')
  await press(editor, 'Reset')
  await hasFocus(editor)
  // No Cancel button means no draft is left, so Reset has taken back the colour. The focus went to
  // the editor, and the Space below must stay there too.
  expect(await editor.getByRole('button', { name: 'Cancel' }).count()).toBe(0)
  await page.keyboard.press('Space')
  await choose(page, 'Bottom left')
  // Tab and Shift+Tab leave the radio group and come back, then ArrowDown moves the choice from
  // "Bottom left" to "Top centre". The slide index stays 0 if the show got none of the five keys.
  for (const key of ['Space', 'Enter', 'Tab', 'Shift+Tab', 'ArrowDown']) await page.keyboard.press(key)
  await editor.getByRole('radio', { name: 'Top centre', checked: true }).waitFor()
  expect((await showState(program)).program?.slideIndex).toBe(0)

  // Two ways out of the editor, another theme and another section. Both must ask, and "Keep
  // editing" must bring back the draft with its choice.
  for (const leave of [() => card('Deep Blue').click(), () => openSection(page, 'Songs')]) {
    await leave()
    await press(page, 'Keep editing')
    await editor.getByRole('radio', { name: 'Top centre', checked: true }).waitFor()
  }
  await card('Deep Blue').click()
  await press(page, 'Discard')
  await expect.poll(() => editor.getByLabel('Name').inputValue()).toBe('Deep Blue')
  await hasFocus(editor)
  await editor.getByLabel('Name').click()
  // Takes the focus out of the editor while it is still open. From here the same keys belong to
  // the show again: Space goes to slide 1 and ArrowLeft back to 0.
  await page.getByRole('heading', { name: 'Program' }).click()
  for (const [key, slideIndex] of [
    ['Space', 1],
    ['ArrowLeft', 0],
  ] as const) {
    await page.keyboard.press(key)
    await expect.poll(async () => (await showState(program)).program?.slideIndex).toBe(slideIndex)
  }
  await page.keyboard.press('Escape')
  await hasFocus(card('Deep Blue'))
  // The draft was discarded, so its placement must not have reached the store.
  expect((await storedThemes(page))[0]).not.toHaveProperty('referencePlacement')

  await page.keyboard.press('Tab')
  await hasFocus(button(page, 'Make active').first())
  await page.keyboard.press('Enter')
  await button(page, 'Presentation theme: Deep Blue').waitFor()
  await hasFocus(card('Deep Blue'))
})

async function openProps(program: Program, count: number) {
  const page = program.operator
  const props = Array.from({ length: count }, (_, index): PropDef => {
    // The exclamation mark closes the name, so a search for "Prop-1!" does not find "Prop-11!".
    // The text equals the name, so the screen tells which props are on.
    const name = `Prop-${index + 1}!`
    return { ...DEFAULT_PROP, id: `p${index + 1}`, name, kind: 'text', text: name }
  })
  await loaded(program)
  await page.evaluate((list) => window.api.propsSave(list), props)
  // The props were stored behind the window's back, and the reload makes it read them.
  await reload(program)
  const panel = await openSection(page, 'Props')
  const toggle = (number: number) =>
    panel.getByRole('button', { name: new RegExp(`^(Show|Hide) «Prop-${number}!»`) })
  return { panel, toggle, stored: () => page.evaluate(() => window.api.propsGet()) }
}

test('props during a song', async ({ program }) => {
  const page = program.operator
  const { panel, toggle, stored } = await openProps(program, 11)
  await putOnAir(program, SONG)
  // A double click must count as one switch, since two would hide the prop again. The eleventh
  // prop then pushes out Prop-1!, the oldest, while Prop-2! is still on screen in the check
  // further down.
  for (let number = 1; number <= 11; number++) await toggle(number).dblclick()
  await expect.poll(() => onScreen(program)).toContain('Prop-11!')
  expect(await onScreen(program)).not.toContain('Prop-1!')
  await expect.poll(() => toggle(1).getAttribute('aria-pressed')).toBe('false')

  await rowAction(panel, 'Prop-2!', 'Edit')
  await page.getByRole('dialog').getByRole('textbox', { name: 'Text' }).fill(' Welcome ')
  // The edited text is still only a draft, so the screen keeps the old one until the save.
  expect(await onScreen(program)).toContain('Prop-2!')
  await page.keyboard.press('ControlOrMeta+s')
  await expect.poll(() => onScreen(program)).toContain('Welcome')
  // The screens have the text before the editor has its answer, and until it closes it keeps every key.
  await noDialog(page)

  const before = await stored()
  await toggle(3).press('Delete')
  await press(page, 'Delete')
  await press(page, 'Undo')
  await expect.poll(stored).toEqual(before)
  // Undo restores the prop in its old place in the library but does not put it back on the
  // screens, although it was showing when it was deleted.
  expect(await toggle(3).getAttribute('aria-pressed')).toBe('false')
})

test('Undo puts no prop into a full library', async ({ program }) => {
  const page = program.operator
  const { panel, toggle, stored } = await openProps(program, 50)
  // Fifty props are the limit. Deleting one leaves 49, the new clock makes 50 again, and Undo
  // would make 51, so it is refused and the clock stays last.
  expect(await panel.getByRole('button', { name: 'New prop' }).count()).toBe(0)
  // Holds the notice with the Undo, however long the rest takes.
  await page.evaluate(() => {
    const wait = setTimeout
    // Delays above 2000 ms are dropped and shorter ones run as usual. They go through the saved
    // original, since calling setTimeout here would call this replacement again.
    Object.assign(window, { setTimeout: (run: () => void, ms = 0) => (ms > 2000 ? 0 : wait(run, ms)) })
  })
  await toggle(1).press('Delete')
  await press(page, 'Delete')
  await press(panel, 'New prop')
  await page.getByRole('menuitem', { name: 'Clock' }).click()
  await press(page, 'Save')
  await press(page, 'Undo')
  await page.getByText('The props could not be saved.').waitFor()
  expect((await stored()).at(-1)?.name).toBe('Clock')
})

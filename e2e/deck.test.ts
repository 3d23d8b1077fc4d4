/*
 * Drives the presentation editor with real pointer and keyboard input and checks the outcome on
 * the output, in the show state and in the stored running order. A test either opens the editor on
 * a new deck from the running order or stores a finished deck through the page's bridge and opens
 * it from the library. Both ways then use the same set of locators and shortcuts. Drawings are
 * compared as layout measurements, so the editor's canvas and the projected page can be held
 * against each other although they are shown at different sizes.
 */
import { join } from 'node:path'
import type { Locator, Page } from 'playwright'
import { expect } from 'vitest'
import { ROOT } from '../scripts/lib/paths.ts'
import { newDeck, newElement, newSlide } from '../src/renderer/src/components/deck/defaults.ts'
import {
  button,
  choose,
  confirmDelete,
  field as textbox,
  hasFocus,
  list,
  openSection,
  rowAction,
} from './controls.ts'
import { test } from './fixture.ts'
import { intend, loaded, onScreen, reload, showState } from './operator.ts'
import type { Program } from './program.ts'
import { storedItems } from './service.ts'

const NOTICE =
  'Welcome to our gathering, dear friends. Coffee is served after the service,\nin the hall by the garden.'

/**
 * Nothing is looked up until a locator is used, so this may be called before the editor is open,
 * and the result stays valid when the page reloads.
 */
function editorOf(page: Page) {
  // The canvas has the role "application", which tells the editor apart from a question that opens
  // over it.
  const dialog = page.getByRole('dialog').filter({ has: page.getByRole('application') })
  const canvas = dialog.getByRole('application')
  return {
    dialog,
    canvas,
    boxes: canvas.locator('[data-design-element]'),
    name: dialog.getByLabel('Presentation name'),
    slides: dialog.getByRole('option', { name: /^Slide \d/ }),
    field: (name: string) => textbox(dialog, name).last(),
    press: (name: string) => button(dialog, name).click(),
    save: async () => {
      await page.keyboard.press('ControlOrMeta+s')
      // The dialog leaves the page after its exit, so whatever follows a save cannot hit the
      // closing editor.
      await dialog.waitFor({ state: 'detached' })
    },
  }
}

async function newFromRunningOrder(program: Program) {
  await loaded(program)
  await program.operator
    .getByRole('region', { name: 'Running order' })
    .getByRole('button', { name: /^Add/ })
    .first()
    .click()
  await choose(program.operator, 'New slide…')
  return editorOf(program.operator)
}

/** Leaves the button held. */
async function pull(grip: Locator, dx: number, dy: number) {
  // Hovering scrolls the grip into view and puts the pointer on its centre, so the box has to be
  // measured afterwards. A grip of 10 by 10 at (500, 300), pulled by (-60, -120), ends with the
  // pointer at (445, 185).
  await grip.hover()
  const { x, y, width, height } = (await grip.boundingBox())!
  await grip.page().mouse.down()
  await grip.page().mouse.move(x + width / 2 + dx, y + height / 2 + dy, { steps: 3 })
}

async function drag(grip: Locator, dx: number, dy: number) {
  await pull(grip, dx, dy)
  await grip.page().mouse.up()
}

/** Where each element and what it holds lies on the canvas, and at which scale its text is. */
const drawnIn = (scope: Locator) =>
  scope
    .locator('[data-phase="in"] [data-element]:not([data-element="shape"])')
    .evaluateAll((elements: HTMLElement[]) =>
      elements.map((element) => ({
        boxes: [element, ...element.querySelectorAll<HTMLElement>('img, p, span')].map((node) => [
          node.offsetLeft,
          node.offsetTop,
          node.offsetWidth,
          node.offsetHeight,
        ]),
        fit: element.querySelector<HTMLElement>('[data-fit]')?.dataset.fit,
      })),
    )

/**
 * The deck is written behind the page's back, and the reload makes the page read it. The returned
 * locator matches all entries of the list, so it also counts copies made later.
 */
async function seedDeck(program: Program, texts: string[]) {
  const slides = texts.map((text) => newSlide('', [newElement('text', text)]))
  await loaded(program)
  await program.operator.evaluate((deck) => window.api.deckSave(deck), { ...newDeck('Notices', ''), slides })
  await reload(program)
  return list(await openSection(program.operator, 'Presentations'), 'Presentations').getByRole('listitem')
}

test('what was designed is projected, also after a restart', { timeout: 180_000 }, async ({ launch }) => {
  const program = await launch()
  const { keyboard } = program.operator
  const { dialog, canvas, boxes, field, press, save } = await newFromRunningOrder(program)

  await boxes.first().click()
  await dialog.getByRole('button', { name: 'Font' }).click()
  await program.operator.getByRole('option', { name: 'Open Sans' }).click()
  await boxes.first().dblclick()
  await keyboard.press('ControlOrMeta+a')
  await keyboard.insertText(NOTICE)
  // Line breaks depend on the chosen font, so it must be there before the text is measured. The
  // empty callback keeps the font set itself from being sent back to the test.
  await program.operator.evaluate(() => document.fonts.ready.then(() => {}))
  // With its height at zero, the area's scroll height is that of the text alone. Divided by the
  // line height it gives the number of lines: 260 over 86.4 rounds to 3.
  const typed = await canvas.locator('textarea').evaluate((area: HTMLElement) => {
    const { fontSize, lineHeight } = getComputedStyle(area)
    area.style.height = '0'
    area.style.overflow = 'hidden'
    return {
      size: Number.parseFloat(fontSize),
      lines: Math.round(area.scrollHeight / Number.parseFloat(lineHeight)),
    }
  })
  await keyboard.press('Escape')

  // The answer must be waiting before the button opens the file dialog, because a dialog without
  // one is cancelled.
  program.answerDialog(join(ROOT, 'build/icon.png'))
  await press('Image')
  // The natural width is 0 until the picture has loaded, and the crop below needs a loaded
  // picture.
  await expect
    .poll(() => canvas.locator('img').evaluate((it: HTMLImageElement) => it.naturalWidth))
    .toBeGreaterThan(0)
  await keyboard.down('Alt')
  // With Alt held, the side handle crops, which the appearance of "Reset crop" confirms.
  await drag(canvas.locator('[data-handle="e"]'), -150, 0)
  await keyboard.up('Alt')
  await dialog.getByRole('button', { name: 'Reset crop' }).waitFor()

  await press('More')
  await choose(program.operator, 'QR code')
  // Inserted text goes to whatever has the focus, so the new element's field must have it first.
  await hasFocus(field('Content'))
  await keyboard.insertText('Giving')
  expect(await field('Content').inputValue()).toBe('Giving')
  await field('X').fill('1500')
  // Far enough for the code to leave the canvas altogether, which no stored box may.
  await boxes.nth(1).click({ modifiers: ['Shift'] })
  // Dragging the image takes the code along, since both are selected.
  await drag(boxes.nth(1), 330, 120)

  await press('More')
  await choose(program.operator, 'Clock')
  await dialog.getByRole('radio', { name: 'Align top' }).click()
  await field('Height').fill('600')

  const designed = await drawnIn(canvas)
  // The elements come in the order in which they were added. The second, the image, is skipped.
  const [text, , code, clock] = designed
  // Index 0 is the element's own box, and its first number is the left edge. From 1500 the code
  // stops at 1912, still on the canvas.
  expect(code?.boxes[0]?.[0]).toBe(1912)
  expect(clock?.boxes[1]?.[1]).toBe(0)
  expect(Number(text?.fit)).toBeLessThan(1)
  // The text being typed and the text as drawn must have the same size to within half a pixel. A
  // fit of 0.75 would mean 72.
  expect(typed.size).toBeCloseTo(96 * Number(text?.fit), 0)
  // Adds up the heights of what the element holds, without the element itself. At a size of 72 a
  // line is 86.4 high, so a sum of 259.2 makes 3 lines, the number counted while typing.
  const textHeight = text!.boxes.slice(1).reduce((sum, [, , , height]) => sum + height!, 0)
  expect(typed.lines).toBe(Math.round(textHeight / (1.2 * typed.size)))
  await save()

  async function expectProjected(running: Program) {
    await running.operator.getByRole('button', { name: /^Take/i }).click()
    await expect.poll(async () => drawnIn((await running.output()).locator('body'))).toEqual(designed)
  }
  await expectProjected(program)
  // The id is read while the program still runs, to cue the same item after the restart.
  const itemId = (await showState(program)).program!.itemId
  await program.quit()
  const again = await launch()
  await loaded(again)
  await intend(again, { type: 'selectPreview', itemId, slideIndex: 0 })
  await expectProjected(again)
})

test('everything can be undone, from wherever the focus is', async ({ program }) => {
  const { keyboard, mouse } = program.operator
  const { dialog, canvas, boxes, name, slides, field, press } = await newFromRunningOrder(program)
  await name.selectText()
  await keyboard.type('Harvest')
  await keyboard.press('Escape')
  await pull(boxes.first(), 70, 90)
  // Undo comes while the button is still held, and the drag has to survive it.
  await keyboard.press('ControlOrMeta+z')
  await mouse.up()
  const dragged = await field('X').inputValue()
  expect(dragged).not.toBe('360')
  await press('Align left')
  expect(await field('X').inputValue()).toBe('0')
  await keyboard.press('ControlOrMeta+z')
  // One undo takes back the alignment alone. The drag and the name before it stay.
  expect([await field('X').inputValue(), await name.inputValue()]).toEqual([dragged, 'Harvest'])

  await pull(canvas.locator('[data-handle="nw"]'), -60, -120)
  // Escape ends the pull although the button is still down. What is drawn at this moment must
  // outlast the later moves and the release.
  await keyboard.press('Escape')
  const resized = await drawnIn(canvas)
  const { x, y } = (await canvas.boundingBox())!
  await mouse.move(x + 40, y + 40)
  await mouse.up()
  await boxes.first().hover()
  expect(await drawnIn(canvas)).toEqual(resized)

  await press('Add slide')
  await slides.first().click({ button: 'right' })
  await choose(program.operator, 'Delete slide')
  await expect.poll(() => boxes.count()).toBe(0)
  // One slide is left, and it must take the focus from the deleted one, so that the next undo is
  // pressed from the slide list.
  await hasFocus(slides)
  await keyboard.press('ControlOrMeta+z')
  expect(await slides.count()).toBe(2)

  // The added slide, the resize, the drag and the name.
  for (let step = 0; step < 4; step++) await keyboard.press('ControlOrMeta+z')
  expect(await name.inputValue()).toBe('New presentation')
  // With everything undone there is nothing to lose, so the editor closes without the question
  // that unsaved changes raise.
  await press('Cancel')
  await dialog.waitFor({ state: 'detached' })
})

test('a deck on air keeps its slide through an edit, and cannot be deleted', async ({ program }) => {
  const page = program.operator
  const { slides, press, save } = editorOf(page)
  const card = await seedDeck(program, ['One', 'Two', 'Three'])
  await card.dblclick()
  await expect.poll(() => onScreen(program)).toBe('One')
  await intend(program, { type: 'next' })

  await rowAction(card, 'Notices', 'Edit')
  await press('Add slide')
  // The new slide lands second and is moved to the front: new, One, Two, Three. "Two" thereby goes
  // from index 1 to 2 while it stays on the screen.
  await slides.nth(1).press('Alt+ArrowUp')
  await save()
  await expect.poll(async () => (await showState(program)).program?.slideIndex).toBe(2)
  await expect.poll(() => onScreen(program)).toBe('Two')
  await intend(program, { type: 'next' })
  await expect.poll(() => onScreen(program)).toBe('Three')

  await card.getByRole('button').first().press('Delete')
  await page.getByText('It is on air').waitFor()
  await rowAction(card, 'Notices', 'Duplicate')
  // The copy is not on air, so the same key leads to the question here and not to a refusal.
  await card.filter({ hasText: 'Notices (copy)' }).getByRole('button').first().press('Delete')
  await confirmDelete(page)
  await page.getByText('Presentation deleted').waitFor()
  expect(await card.count()).toBe(1)
})

test('what is typed while a save runs is kept, and the deck joins the running order once', async ({
  program,
}) => {
  const page = program.operator
  const { dialog, name, save } = await newFromRunningOrder(program)
  await name.fill('Harvest')
  // In one task, so that no answer can come in between.
  await dialog.getByRole('button', { name: 'Save' }).evaluate((control: HTMLElement) => {
    control.click()
    document.execCommand('insertText', false, ' supper')
  })
  await page.getByText('Presentation saved').waitFor()
  expect(await name.inputValue()).toBe('Harvest supper')
  // The save covered the older name, so the editor is still open and asks before it drops the
  // rest.
  await dialog.getByRole('button', { name: 'Cancel' }).click()
  await page.getByRole('button', { name: 'Keep editing' }).click()
  await save()
  // The match includes the length of the list, so a second entry from the second save would fail.
  await expect.poll(() => storedItems(page)).toMatchObject([{ title: 'Harvest supper' }])
})

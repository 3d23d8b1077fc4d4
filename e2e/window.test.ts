/*
 * Drives the operator's window with keyboard and mouse and checks what that does to the show, the
 * projector and the stored data. Most tests seed songs and a running order, run an entry from the
 * palette, and then compare the text on screen or the show's state. Answers arrive asynchronously,
 * so expected changes are polled, while a remembered rev serves to prove that nothing changed.
 * Several tests send keys or reload, crash or restart the program at awkward moments, which makes
 * the order of their steps part of what they test.
 */
import { join } from 'node:path'
import { expect } from 'vitest'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { Song } from '#core/songs/song.ts'
import { customFontStack } from '#core/themes/custom-font.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { generateBible } from '../bench/big-library.ts'
import { ROOT } from '../scripts/lib/paths.ts'
import { button, field, hasFocus, librarySection, noDialog, openSettings, rowAction } from './controls.ts'
import { test } from './fixture.ts'
import { intend, loaded, onScreen, reload, runFromPalette, seed, showState, tamper } from './operator.ts'
import { OPERATOR_SCREEN, type Program, PROJECTOR } from './program.ts'
import { chooseFrom, storedItems } from './service.ts'

/**
 * The title makes both the id and the text, so a screen can be told by its words: Morning gives
 * the slides "Morning Verse 1", "Morning Chorus" and "Morning Bridge", with the indexes 0, 1 and
 * 2.
 */
const song = (title: string): Song => ({
  id: title.replaceAll(' ', '-'),
  title,
  slides: ['Verse 1', 'Chorus', 'Bridge'].map((label, index) => ({
    id: `s${index}`,
    label,
    lines: [`${title} ${label}`],
  })),
})
/**
 * The item takes over the song's id, which lets the tests use MORNING.id both to cue the item and
 * to find it among the stored ones.
 */
const itemOf = ({ id, title, slides }: Song): ServiceItem => ({ id, type: 'song', title, slides, songId: id })

const MORNING = song('Morning')
const HARBOUR = song('Harbour')

/**
 * Leaves Morning on its first slide. Running the palette entry only cues the song; the Enter after
 * it takes it. Harbour is in the library but not in the running order.
 */
async function morningOnAir(program: Program): Promise<void> {
  await seed(program, { songs: [MORNING, HARBOUR], items: [itemOf(MORNING)] })
  await runFromPalette(program, 'morning')
  await program.operator.keyboard.press('Enter')
  await expect.poll(() => onScreen(program)).toBe('Morning Verse 1')
}

test('a service by keyboard: keys that come faster than the answers do what was meant', async ({
  program,
}) => {
  const { operator } = program
  const { keyboard } = operator
  await morningOnAir(program)
  await runFromPalette(program, 'harbour')
  await keyboard.press('Enter')
  await expect.poll(() => onScreen(program)).toBe('Harbour Verse 1')

  // The second click comes before the first has been answered. Together they must cancel out,
  // which isBlack confirms below.
  await button(program.operator, 'Black').dblclick()
  // Alt+Tab away and back: the button stays the active element, and hears that it lost and got the focus.
  await keyboard.press('Alt')
  await button(program.operator, 'Black').evaluate((black) => {
    for (const type of ['focusout', 'focusin']) black.dispatchEvent(new FocusEvent(type, { bubbles: true }))
  })
  // Black is still the active element, but Enter has to move the show on to the chorus and not
  // press the button again.
  await keyboard.press('Enter')
  await expect.poll(() => onScreen(program)).toBe('Harbour Chorus')
  // Kept as the baseline: a key that slips through to the show below would raise it.
  const { rev, isBlack } = await showState(program)
  expect(isBlack).toBe(false)

  // In one turn, so that the editor's code cannot have arrived in between.
  await operator.evaluate(async () => {
    // After Ctrl+N come b, space, c, space and 1. Elsewhere b blacks the screen, the space bar
    // moves on and c jumps to the chorus, so they would disturb the show if the editor did not
    // claim them while it is still loading.
    for (const key of ['n', ...'b c 1'.split('')]) {
      document.body.dispatchEvent(new KeyboardEvent('keydown', { key, ctrlKey: key === 'n', bubbles: true }))
      // Lets pending promise callbacks run between two keys, as they would between real ones,
      // without ending the turn.
      await Promise.resolve()
    }
  })
  await operator.getByRole('dialog', { name: 'New song' }).waitFor()
  // The same rev as before the typing: none of the keys reached the show.
  expect(await showState(program)).toMatchObject({ rev })
})

/** The keys come in the same turn as the text, so before any answer of the Bible. */
async function inPaletteAtOnce(
  { operator }: Program,
  text: string,
  presses: { key: string; repeat?: boolean }[],
) {
  await operator.keyboard.press('ControlOrMeta+k')
  await operator.getByRole('combobox', { name: /^Search songs/ }).evaluate(
    async (input, typed) => {
      // Goes through the browser's own editing, so the field gets an input event as it does from
      // typing. Setting the value from a script would send none.
      document.execCommand('insertText', false, typed.text)
      for (const press of typed.presses) {
        await Promise.resolve()
        // Cancelable, so that the palette can prevent the default action as it could for a real
        // key.
        input.dispatchEvent(new KeyboardEvent('keydown', { ...press, bubbles: true, cancelable: true }))
      }
    },
    { text, presses },
  )
}

test('Enter, Enter in the palette waits for the passage, and a picked entry stays picked when verses arrive', async ({
  program,
}) => {
  const { operator } = program
  await operator.evaluate((bible) => window.api.saveBible(bible), generateBible('kjv'))
  await morningOnAir(program)
  // The first Enter picks a passage that has not arrived yet and the second takes it. Both have to
  // be kept until the answer is there, and then act in that order.
  await inPaletteAtOnce(program, 'John 3:16', [{ key: 'Enter' }, { key: 'Enter' }])
  await expect
    .poll(() => showState(program))
    .toMatchObject({ isBlack: false, itemTitle: 'John 3:16', program: { slideIndex: 0 } })

  // The repeated Enter, as a held key sends it, must pick nothing: the palette is still open
  // afterwards. The arrow then picks the entry whose id is checked at the end.
  await inPaletteAtOnce(program, 'morning', [{ key: 'Enter', repeat: true }, { key: 'ArrowDown' }])
  const palette = operator.getByRole('dialog', { name: 'Quick search' })
  // Waits for the verses first, since it is their arrival that could move the selection.
  await palette
    .getByRole('option', { name: /^Genesis/ })
    .first()
    .waitFor()
  expect(await palette.getByRole('option', { selected: true }).getAttribute('id')).toBe('palette-g-Morning')
})

test('the chorus stays on air while a verse is written above it and a larger theme is chosen', async ({
  program,
}) => {
  const { operator } = program
  const { keyboard } = operator
  const chorusPage = async () => (await showState(program)).program?.slideIndex
  await loaded(program)
  // The same theme in two sizes. At 3 the added verse fits on one page; at 9 it needs more, which
  // pushes the chorus further back.
  const themes = [
    { ...DEFAULT_THEMES[0], fontSize: 3 },
    { ...DEFAULT_THEMES[0], id: 'large', name: 'Large', fontSize: 9 },
  ]
  await operator.evaluate((own) => window.api.saveThemes(own), themes)
  await morningOnAir(program)
  await keyboard.press('c')
  await expect.poll(() => onScreen(program)).toBe('Morning Chorus')

  await rowAction(librarySection(operator, 'Songs'), 'Morning', 'Edit')
  await hasFocus(field(operator, 'Lyrics'))
  // Puts the cursor at the very top, so that the new verse goes in before the slide that is on
  // air.
  await keyboard.press('ControlOrMeta+Home')
  await keyboard.insertText(`[Verse 2]\n${'You kept the watch all night\n'.repeat(4)}\n`)
  await keyboard.press('ControlOrMeta+s')
  await noDialog(operator)
  // Verse 2 and Verse 1 now come first, so the chorus moves from index 1 to 2 although its text on
  // the projector stays.
  await expect.poll(chorusPage).toBe(2)
  await expect.poll(() => onScreen(program)).toBe('Morning Chorus')

  await operator.getByRole('button', { name: /^Presentation theme:/ }).click()
  await button(program.operator, 'Large').click()
  // The larger type splits the verses into more pages, so the index grows again without the
  // operator having moved.
  await expect.poll(chorusPage).toBeGreaterThan(2)
  await expect.poll(() => onScreen(program)).toBe('Morning Chorus')
  await noDialog(operator)
  // Moving on leads to the bridge, which shows that the place in the song was carried over and not
  // just the picture.
  await keyboard.press('Space')
  await expect.poll(() => onScreen(program)).toBe('Morning Bridge')
})

test('in a low window the program comes back after a message, and a toast shields what lies under it', async ({
  program,
}) => {
  const { operator } = program
  const { keyboard, mouse } = operator
  const take = button(program.operator, 'Take')
  await operator.setViewportSize({ width: 1024, height: 600 })
  await morningOnAir(program)
  const place = await take.boundingBox()
  await keyboard.press('m')
  // A hidden element has no box and yields null, so this holds whether Take was moved or hidden by
  // the message.
  await expect.poll(() => take.boundingBox()).not.toEqual(place)
  await keyboard.press('Tab')
  await keyboard.press('Space')
  await expect.poll(() => take.boundingBox()).toEqual(place)

  await chooseFrom(operator, 'Running order actions', 'Clear the running order')
  await operator.locator('[aria-modal]').getByRole('button', { name: 'Clear' }).click()
  await noDialog(operator)
  // Listens in the capture phase, before a handler further down can stop the event. The handle
  // keeps the live array in the page, so it can be read after the clicks.
  const clicked = await operator.evaluateHandle(() => {
    const names: string[] = []
    document.addEventListener('click', ({ target }) => names.push((target as Element).textContent), true)
    return names
  })
  await button(program.operator, 'Undo').click()
  // Presses once more at the same spot, as the second half of a double click. The toast is going
  // away by then, and whatever lies beneath must not get this click.
  await mouse.down({ clickCount: 2 })
  await mouse.up({ clickCount: 2 })
  expect(await clicked.jsonValue()).toEqual(['Undo'])
})

test('after a crash the projected text never jumps, although a custom font cuts the pages', async ({
  program,
}) => {
  program.allowError('operator page gone')
  // Prepared in advance, because adding a font opens a file dialog that nobody in the test could
  // answer.
  program.answerDialog(
    join(ROOT, 'node_modules/@fontsource-variable/oswald/files/oswald-latin-wght-normal.woff2'),
  )
  const family = await program.operator.evaluate(
    async () => (await window.api.fontsAddFiles())?.added[0] ?? '',
  )
  const theme = { ...DEFAULT_THEMES[0], id: 'narrow', fontFamily: customFontStack(family, 'sans') }
  await loaded(program)
  await program.operator.evaluate((own) => window.api.saveThemes([own]), theme)
  // One long line of 200 different words has to be cut into pages, and the first word of a page is
  // enough to tell which page it is.
  const words = Array.from({ length: 200 }, (_, index) => `word${index}`).join(' ')
  const slides = [{ id: 'verse', label: 'Psalm 119:1', lines: [words], duration: 600 }]
  await seed(program, {
    items: [{ id: 'psalm', type: 'scripture', title: 'Psalm', slides }],
    settings: { transition: { kind: 'cut', ms: 0 } },
  })
  await runFromPalette(program, 'psalm')
  // Enter takes the first page and two spaces lead to index 2. That far in, a different cut of the
  // earlier pages would change the text.
  for (const key of ['Enter', 'Space', 'Space']) await program.operator.keyboard.press(key)
  await expect.poll(() => showState(program)).toMatchObject({ program: { slideIndex: 2 } })
  const { rev, slide } = await showState(program)
  // A driver that attaches anew stalls a page until its drawing is done, and on a busy computer that counts as a hang.
  const projector = await program.output()
  await projector.getByText(slide!.lines[0]!.split(' ')[0]!).waitFor()
  await projector.screenshot()

  await program.crash(program.operator)
  await program.reconnect()
  await loaded(program)
  // The reloaded window has to arrive at the same pages with the custom font. Had it measured with
  // a fallback font, the text on air would have moved.
  expect(await showState(program), 'any other cut of the pages would have raised rev').toMatchObject({
    rev,
    slide,
  })
  const monitors = program.operator.getByRole('complementary', { name: 'Preview and program' })
  await monitors.getByText(slide!.lines[0]!.split(' ')[0]!).first().waitFor()
})

test('a dragged divider and a licence that is still being typed are there after a restart', async ({
  launch,
}) => {
  const first = await launch()
  const { mouse, keyboard } = first.operator
  const divider = ({ operator }: Program) => operator.getByRole('separator', { name: 'Resize library' })
  await loaded(first)
  const { x, y } = (await divider(first).boundingBox())!
  await mouse.move(x, y + 50)
  await mouse.down()
  await mouse.move(x - 40, y + 50, { steps: 4 })
  await mouse.up()
  await openSettings(first.operator, 'CCLI')
  await first.operator.getByLabel('CCLI licence number').click()
  // Typed with a space but expected as 12345 below. The field is not left before the program
  // quits, so saving cannot depend on losing the focus.
  await keyboard.type('12 345')
  // Waits for both values to reach the settings; quitting earlier would test the speed of saving
  // as well.
  await expect
    .poll(() => first.operator.evaluate(() => window.api.getSettings()))
    .toMatchObject({ ccliLicense: '12345', uiLayout: { libraryWidth: 300 } })
  await first.quit()

  const program = await launch()
  await expect.poll(() => divider(program).getAttribute('aria-valuenow')).toBe('300')
})

test('a running order that could not be read is not saved over', async ({ program }) => {
  program.allowError(/service_items/)
  await morningOnAir(program)
  // Hides the table during the reload, so that reading the running order fails, and puts it back
  // afterwards. A wrong save would then succeed and show up in the last check.
  tamper(program, 'ALTER TABLE service_items RENAME TO hidden')
  await reload(program)
  tamper(program, 'ALTER TABLE hidden RENAME TO service_items')
  // Clearing the order and adding a test image are both edits that would normally be saved, and
  // either would replace the stored item.
  await runFromPalette(program, 'clear all')
  await program.operator.getByRole('alert').getByText('The library could not be loaded').waitFor()
  await button(program.operator, 'Show a test image').click()
  await expect.poll(() => program.operator.getByRole('alert').count()).toBeGreaterThan(1)
  // Arrays must match in length too, so this also rules out an added item.
  expect(await storedItems(program.operator)).toMatchObject([{ id: MORNING.id }])
})

test('without a screen one toast leads to the outputs, and goes when the projector is plugged in', async ({
  launch,
}) => {
  const program = await launch({ screens: [OPERATOR_SCREEN] })
  const { operator } = program
  await operator.setViewportSize({ width: 1024, height: 600 })
  await seed(program, { items: [itemOf(MORNING)], settings: { locale: 'fr' } })
  await runFromPalette(program, 'morning')
  for (const key of ['Enter', 'Enter']) await operator.keyboard.press(key)
  // Without an output the show is not live, yet Enter still takes the first slide and then the
  // second, so the index is 1.
  await expect.poll(() => showState(program)).toMatchObject({ isLive: false, program: { slideIndex: 1 } })
  await operator.getByRole('alert').getByRole('button').first().click()
  await operator.getByRole('dialog', { name: 'Sorties' }).waitFor()
  await operator.keyboard.press('Escape')

  await operator.keyboard.press('b')
  // Another attempt must not pile up a second toast.
  await expect.poll(() => operator.getByRole('alert').count()).toBe(1)
  // The toast has to go once the projector is there, even with the pointer resting on it.
  await operator.getByRole('alert').hover()
  await program.plug(PROJECTOR)
  await operator.getByRole('alert').waitFor({ state: 'detached' })
  const bar = operator
    .getByRole('region')
    .filter({ has: operator.getByRole('group', { name: /navigation/i }) })
  // The difference is the width that sticks out. Zero means that the French labels fit into a
  // window 1024 pixels wide.
  expect(await bar.evaluate((row) => row.scrollWidth - row.clientWidth), 'the bar fits').toBe(0)
})

test('a new language reaches the window and the footer on the projector', async ({ program }) => {
  const { operator } = program
  // The number is given to the song and not to the item, so the footer has to find it through the
  // item's songId.
  const songs = [{ ...MORNING, ccliNumber: '7' }]
  await seed(program, { songs, items: [itemOf(MORNING)], settings: { copyrightSlides: 'all' } })
  await runFromPalette(program, 'morning')
  await operator.keyboard.press('Enter')
  const projector = await program.output()
  await projector.getByText('CCLI Song # 7').waitFor()
  await (await openSettings(operator, 'Language')).getByRole('button').click()
  await operator.getByRole('option', { name: 'Français' }).click()
  await operator.getByRole('tab', { name: 'Langue' }).waitFor()
  // The slide is not taken again: the footer already on the projector is put into the new
  // language.
  await projector.getByText('Chant CCLI n° 7').waitFor()
})

test('removing the test image leaves a show alone that has moved on', async ({ program }) => {
  const { operator } = program
  await seed(program, { songs: [HARBOUR] })
  await button(program.operator, 'Show a test image').click()
  await expect.poll(() => onScreen(program)).toMatch(/round circle/)
  // Harbour replaces the test image on air, so removing the image must delete its item without
  // taking down the show.
  await runFromPalette(program, 'harbour')
  await operator.keyboard.press('Enter')
  await button(program.operator, 'Remove it').click()
  await expect.poll(() => storedItems(operator)).toMatchObject([{ title: 'Harbour' }])
  await expect.poll(() => onScreen(program)).toBe('Harbour Verse 1')
  expect(await showState(program)).toMatchObject({ isLive: true })
})

test('in Live the library floats and closes like a menu, and controls keep only the keys that Tab gave them', async ({
  program,
}) => {
  const { operator } = program
  const { keyboard } = operator
  const library = operator.getByRole('complementary', { name: 'Library' })
  await morningOnAir(program)
  await operator.getByRole('radio', { name: 'Live' }).click()
  await library.waitFor({ state: 'hidden' })
  await button(program.operator, 'Timers').click()
  // Timers got its focus from a mouse click, so the arrow still belongs to the show and moves it
  // to the chorus.
  await keyboard.press('ArrowDown')
  await expect.poll(() => onScreen(program)).toBe('Morning Chorus')
  await keyboard.press('Tab')
  // After Tab the arrow belongs to the controls: it moves the focus back to Timers and leaves the
  // slide alone.
  await keyboard.press('ArrowUp')
  expect(await button(program.operator, 'Timers').evaluate((it) => it === document.activeElement)).toBe(true)
  await keyboard.press('Escape')
  await library.waitFor({ state: 'hidden' })
  // For the same reason Enter presses Timers and opens the library again, instead of taking the
  // next slide.
  await keyboard.press('Enter')
  await library.waitFor()
  await operator.getByRole('banner').getByRole('status').click()
  await library.waitFor({ state: 'hidden' })

  await keyboard.press('F8')
  await operator.getByRole('tab', { name: 'Projection', selected: true }).waitFor()
  await keyboard.press('Space')
  // Still index 1, so neither the ArrowUp and Enter above nor the space bar in the settings has
  // moved the show.
  expect(await showState(program)).toMatchObject({ program: { slideIndex: 1 } })
})

test('after Go live or Remove black by keyboard, Enter is Take only once the show is steered again', async ({
  program,
}) => {
  const { operator } = program
  const { keyboard } = operator
  const [cueFirst, cueLast] = [0, 2].map(
    (slideIndex) => ({ type: 'selectPreview', itemId: MORNING.id, slideIndex }) as const,
  )
  await seed(program, { items: [itemOf(MORNING)] })
  // Puts the first slide in the program and cues the last one, without going live. A stray Take
  // would therefore show up as the bridge.
  await intend(program, cueFirst!, { type: 'take' }, cueLast!)
  await keyboard.press('Tab')
  await button(operator.getByRole('status'), 'Go live').press('Enter')
  await hasFocus(operator.getByRole('complementary', { name: 'Preview and program' }))
  // The pressed button is gone and the focus was moved for the operator, so a second Enter must do
  // nothing.
  await keyboard.press('Enter')
  await keyboard.press('Tab')
  await hasFocus(button(operator, 'Clear text'))

  await keyboard.press('b')
  await button(operator, 'Remove black').press('Enter')
  await hasFocus(operator.getByRole('region', { name: 'Show controls' }))
  await keyboard.press('Enter')
  // Steers the show from index 0 to 1. Had one of the stray Enters taken the bridge, the chorus
  // could not follow here. From now on Enter is Take again.
  await keyboard.press('Space')
  await expect.poll(() => onScreen(program)).toBe('Morning Chorus')
  await keyboard.press('Enter')
  await expect.poll(() => onScreen(program)).toBe('Morning Bridge')
})

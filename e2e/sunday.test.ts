// One Sunday from an empty library, by the window's own controls alone.
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Locator, Page } from 'playwright'
import { expect } from 'vitest'
import { ROOT } from '../scripts/lib/paths.ts'
import { freePort } from '../src/main/remote/lan.fixture.ts'
import { bibleSection, chooseOption, importFiles, lookUp } from './bible.ts'
import {
  button,
  choose,
  dialog,
  field,
  hasFocus,
  librarySection,
  noDialog,
  openSection,
  radio,
  select,
} from './controls.ts'
import { test } from './lan.ts'
import { choosePdf } from './media-desk.ts'
import { fileIn, pdfOf, textPages } from './media-files.ts'
import { loaded, runFromPalette } from './operator.ts'
import { enterPin } from './phone.ts'
import { OPERATOR_SCREEN, type Program, PROJECTOR, type Screen } from './program.ts'
import { chooseFrom, row, rows, showWorkspace } from './service.ts'

/**
 * pageOn tells outputs apart by the x of their window and addOutputs picks this screen by its
 * label, so both must differ from those of the other two screens.
 */
const STAGE: Screen = { label: 'Band', x: 3520, y: 0, width: 1280, height: 720 }
const SCREENS = [OPERATOR_SCREEN, PROJECTOR, STAGE]
/**
 * Eight minutes for the whole test, which launches the program, quits it and launches it again.
 */
const WHOLE_SUNDAY_MS = 480_000

/**
 * The blank line parts the two verses into two slides, which the phone's Next steps through. The
 * number comes back in the exported usage.
 */
const HYMN = '{title: Morning Hymn}\n{ccli: 4711}\n\nMorning has come\n\nEvening will follow\n'
/**
 * Rows of book, chapter, verse and text. The psalm is here alone, while John 1:1 is in the second
 * translation too and can be shown in both.
 */
const BIBLE = 'Psalms,23,1,The Lord is my shepherd.\nJohn,1,1,In the beginning was the Word.\n'
const SECOND_BIBLE =
  '{"name":"Segond","books":[{"name":"Jean","chapters":[["Au commencement était la Parole."]]}]}'
/**
 * The order in which addSongs, addReading, addPresentation and addMedia run. Moving one of those
 * calls means moving its title here.
 */
const ORDER = ['Morning Hymn', 'Our Song', 'John 1:1', 'Welcome', 'Notices', 'one-minute.webm']

/**
 * Waits until the first match is visible and rejects when it never is, so a bare call serves as an
 * assertion.
 */
const shows = (page: Page, text: string | RegExp) => page.getByText(text).first().waitFor()
const openOutputs = (operator: Page) => button(operator, /^Outputs ·/).click()

async function expectOrder(operator: Page, titles: string[]): Promise<void> {
  await expect
    .poll(() => rows(operator).allInnerTexts())
    .toEqual(titles.map((title) => expect.stringContaining(title)))
}

/** The pointer holds the toast, so that it is there to be measured. */
async function expectToastAbove(control: Locator, text: string): Promise<void> {
  const toast = control.page().getByRole('status').filter({ hasText: text })
  await toast.hover()
  const [toastBox, controlBox] = [await toast.boundingBox(), await control.boundingBox()]
  // Lets go of the toast once both boxes are taken, so that it does not stay over what the next
  // step clicks.
  await control.page().mouse.move(0, 0)
  // y grows downwards. A toast at 500 with a height of 40 ends at 540, which passes above a
  // control at 541 and fails for one at 540.
  expect(toastBox!.y + toastBox!.height, `the foot of "${text}"`).toBeLessThan(controlBox!.y)
}

async function addTheme(operator: Page): Promise<void> {
  await openSection(operator, 'Themes')
  await button(operator, 'New theme').click()
  await field(operator, /^Name/).fill('Autumn')
  await button(operator, 'Save').click()
  await expectToastAbove(button(operator, 'Save'), 'Theme created.')
}

async function addSongs(program: Program): Promise<void> {
  const { operator, userDataDir } = program
  const songs = librarySection(operator, 'Songs')
  // The answer for the file dialog is laid ready before the click that asks for it.
  program.answerDialog(fileIn(userDataDir, 'hymn.cho', HYMN))
  await button(songs, 'Import').click()
  await button(songs, 'Add · Morning Hymn').click()

  await button(songs, 'New song').click()
  const editor = dialog(operator, 'New song')
  await field(editor, /^Title/).fill('Our Song')
  // Two verses again, so that "Sing again" is a second slide to move on to while the projector is
  // unplugged.
  await field(editor, 'Lyrics').fill('Sing together\n\nSing again')
  await radio(editor, 'Chords').click()
  // The chord is what later tells the stage from the projector: the stage must show F#m and the
  // projector must not.
  await field(editor, /^Chord sheet/).fill('[F#m]Sing together')
  await button(editor, 'Save').click()
  await button(songs, 'Add · Our Song').click()
}

async function addReading(program: Program): Promise<void> {
  const { operator, userDataDir } = program
  await openSection(operator, 'Bible')
  await importFiles(program, [fileIn(userDataDir, 'segond.json', SECOND_BIBLE)])
  // The lookup prompt marks the end of the first import, and only then does the second begin.
  await shows(operator, 'Look up a passage or words')
  await importFiles(program, [fileIn(userDataDir, 'Pew Bible.csv', BIBLE)])
  await chooseOption(program, 'Second translation', 'Segond')
  // The result names the book in both languages, which shows that the two translations are paired
  // before the verse is added.
  await lookUp(program, 'john 1:1', 'John 1:1 · Jean 1:1')
  await button(bibleSection(program), /^Add/).first().click()
}

async function addPresentation(operator: Page): Promise<void> {
  await chooseFrom(operator, 'Add to the running order', 'New slide')
  const editor = operator.getByRole('dialog')
  await editor.getByLabel('Presentation name').fill('Welcome')
  // The locator is strict, so this click also fails if a new slide holds more than one design
  // element. The Text field is filled after the element is picked.
  await editor.locator('[data-design-element]').click()
  await field(editor, 'Text').fill('Glad you are here')
  await button(editor, 'Save').click()
  await noDialog(operator)
  await row(operator, 'Welcome').waitFor()
}

async function startCountdown(operator: Page): Promise<void> {
  const timers = await openSection(operator, 'Timers')
  await button(timers, 'New timer').first().click()
  // The test later looks for a time from 39:59 down to 30:00. That window lasts ten minutes,
  // longer than the eight the test may take, so a slow run cannot count past it.
  await field(dialog(operator, 'New timer'), 'Duration').fill('40:00')
  await button(operator, 'Create and start').click()
  await button(timers, 'Show on screen').click()
}

async function addMedia(program: Program): Promise<void> {
  const { operator, userDataDir } = program
  const pdf = await choosePdf(program, fileIn(userDataDir, 'scan.pdf', pdfOf(textPages(1))))
  await pdf.getByText('1 page ready').waitFor()
  await pdf.getByRole('textbox').fill('Notices')
  await operator.keyboard.press('Enter')
  await row(operator, 'Notices').waitFor()
  program.answerDialog(join(ROOT, 'render/fixtures/one-minute.webm'))
  await chooseFrom(operator, 'Add to the running order', 'Add videos')
  // The video comes last, so this waits for it and checks the five earlier items at the same time.
  await expectOrder(operator, ORDER)
}

async function addMacro(operator: Page): Promise<void> {
  await button(await openSection(operator, 'Macros'), 'New macro')
    .first()
    .click()
  await field(operator, 'Name').fill('Hurry')
  await button(operator, 'Add an action').click()
  await choose(operator, 'Stage message')
  // keyboard.type goes to whatever has the focus, so the text would land elsewhere if the new
  // action's field did not have it yet.
  await hasFocus(operator.getByPlaceholder('Empty clears the message'))
  await operator.keyboard.type('Last verse')
  await button(operator, 'Save').click()
  await noDialog(operator)
}

/** Answers the remote's address and its PIN. */
async function startRemote(operator: Page): Promise<[url: string, pin: string]> {
  // Asked for at run time, so that the remote does not depend on one fixed port being unused on
  // the machine.
  const port = await freePort()
  await button(operator, /^Phone remote · /).click()
  await button(operator, 'Advanced').click()
  await operator.getByLabel('Port', { exact: true }).fill(String(port))
  await button(operator, 'Connect a phone').click()
  // The anchors accept a text of exactly six digits, so no longer number in the window is taken
  // for the PIN.
  const pin = await operator.getByText(/^\d{6}$/).innerText()
  await operator.keyboard.press('Escape')
  return [`http://127.0.0.1:${port}`, pin]
}

/** Adds a stage screen and a browser source, and answers the address of that. */
async function addOutputs(operator: Page): Promise<string> {
  await openOutputs(operator)
  // The names are those the program gives: the outputs added here come up as Main 2 and Main 3. A
  // locator is looked up anew at each use, so a card can be described before it exists.
  const card = (name: string) => operator.getByRole('region', { name, exact: true })
  await button(operator, 'Add output').click()
  await select(card('Main 2'), 'Type').selectOption('Stage')
  await button(card('Main 2'), 'Screen').click()
  await operator.getByRole('option', { name: STAGE.label }).click()
  // Without this switch the stage would have no F#m to show for "Our Song".
  await card('Main 2').getByRole('switch', { name: 'Chords over the words' }).click()
  await button(operator, 'Add output').click()
  await radio(card('Main 3'), 'Browser source').click()
  // Read while the dialog is open, since Done takes the card away.
  const address = await card('Main 3').getByText('http://127.0.0.1').innerText()
  await button(operator, 'Done').click()
  await noDialog(operator)
  return address
}

/**
 * Finds an output by where its window stands, not by the order in which pages opened. Asking for
 * fullscreen as well passes over a window that is minimized, as the projector's is after it is
 * unplugged.
 */
const pageOn = (program: Program, { label, x }: Screen) =>
  program.waitFor(`an output on "${label}"`, async () => {
    for (const page of program.pages()) {
      const window = await program.windowOf(page)
      if (window.x === x && window.state === 'fullscreen') return page
    }
  })

/** On the smallest window, where the toast's usual corner is that of the dialog's last button. */
async function exportUsage(program: Program): Promise<string> {
  const { operator, userDataDir } = program
  await operator.setViewportSize({ width: 1024, height: 600 })
  await button(operator, /^Settings/).click()
  await operator.getByRole('dialog').getByText('CCLI', { exact: true }).click()
  program.answerDialog(join(userDataDir, 'usage.csv'))
  await button(operator, 'Export CSV').click()
  await expectToastAbove(button(operator, 'Done'), 'Saved usage.csv')
  // The toast has been seen by now, and it is the sign that the file is written. Reading before it
  // could find no file.
  return readFileSync(join(userDataDir, 'usage.csv'), 'utf8')
}

test(
  'a service is built, run from window and phone, and there again after a restart',
  { timeout: WHOLE_SUNDAY_MS },
  async ({ launch, device }) => {
    const program = await launch({ screens: SCREENS })
    const { operator } = program
    const { keyboard } = operator
    await loaded(program)
    await shows(operator, 'Getting started')
    await addSongs(program)
    await addReading(program)
    await addPresentation(operator)
    await addMedia(program)
    // Saved while the running order holds six items. The psalm added later is not part of it,
    // which is why the restarted program must list "6 items".
    await chooseFrom(operator, 'Running order actions', 'Saved services')
    await field(operator, 'Name').fill('Harvest')
    await keyboard.press('Enter')
    await button(operator, 'Done').click()
    await noDialog(operator)
    await addTheme(operator)
    await addMacro(operator)
    await startCountdown(operator)
    const [remoteUrl, pin] = await startRemote(operator)
    const stream = await device({ viewport: { width: 640, height: 360 } })
    // The argument is awaited first, so the browser source exists before the page asks for its
    // address.
    await stream.goto(await addOutputs(operator))
    const phone = await device()
    await phone.goto(remoteUrl)
    await enterPin(phone, pin)

    await showWorkspace(operator, 'Live')
    await row(operator, 'Welcome').click()
    await keyboard.press('Enter')
    const [projector, stage] = [await pageOn(program, PROJECTOR), await pageOn(program, STAGE)]
    for (const page of [projector, stream]) await shows(page, 'Glad you are here')
    // One countdown must be on projector, stage and stream alike, each reading from 30:00 to
    // 39:59.
    for (const page of [projector, stage, stream]) await shows(page, /^3\d:\d\d$/)

    await row(operator, 'John 1:1').click()
    await keyboard.press('Enter')
    for (const text of ['In the beginning', 'Au commencement']) await shows(projector, text)

    await row(operator, 'Morning Hymn').click()
    await keyboard.press('Enter')
    for (const page of [projector, stage, stream, phone]) await shows(page, 'Morning has come')
    // The phone steers the show here: its Next must move the projector to the second verse.
    await button(phone, 'Next').click()
    await shows(projector, 'Evening will follow')

    await row(operator, 'Our Song').click()
    await keyboard.press('Enter')
    await button(operator, 'Run «Hurry»').click()
    await keyboard.press('m')
    await keyboard.type('Lights left on')
    await keyboard.press('Enter')
    for (const text of ['F#m', 'Last verse']) await shows(stage, text)
    for (const text of ['Sing together', 'Lights left on']) await shows(projector, text)
    // Checked after the stage has shown both texts. Any earlier, it could pass just because
    // nothing had arrived yet.
    expect(await projector.locator('body').innerText()).not.toMatch(/F#m|Last verse/)

    await program.unplug(PROJECTOR)
    // The same page is asked for its window, so unplugging must minimize the output and not close
    // it.
    await expect.poll(async () => (await program.windowOf(projector)).state).toBe('minimized')
    await keyboard.press('Escape')
    // The show goes on without the projector. The stream proves the step, and after plugging in,
    // the projector must show the slide reached in its absence.
    await keyboard.press('Space')
    await shows(stream, 'Sing again')
    await program.plug(PROJECTOR)
    await shows(await pageOn(program, PROJECTOR), 'Sing again')

    await runFromPalette(program, 'psalm 23:1')
    await noDialog(operator)
    // Enter acts on the new row, so the row has to be there first.
    await row(operator, '23:1').waitFor()
    await keyboard.press('Enter')
    await shows(projector, 'The Lord is my shepherd.')
    await row(operator, 'one-minute.webm').click()
    await keyboard.press('Enter')
    // A time above zero means that the video is playing, not merely that its element exists.
    await projector.waitForFunction(() => (document.querySelector('video')?.currentTime ?? 0) > 0)

    // A dot matches no line break, so "Our Song" must stand on the row right after the hymn. The
    // hymn's row carries the 4711 from its file.
    expect(await exportUsage(program)).toMatch(/"Morning Hymn","","4711".*\r\n.*"Our Song"/)
    await program.quit()

    const restarted = await launch({ screens: SCREENS })
    // The running order itself outlives the restart, with the psalm from the palette as its
    // seventh item.
    await expectOrder(restarted.operator, [...ORDER, '23:1'])
    await chooseFrom(restarted.operator, 'Running order actions', 'Saved services')
    await restarted.operator
      .getByRole('listitem')
      .filter({ hasText: /Harvest.*6 items/ })
      .waitFor()
    await restarted.operator.keyboard.press('Escape')
    await noDialog(restarted.operator)
    await row(restarted.operator, 'John 1:1').click()
    await restarted.operator.keyboard.press('Enter')
    // Stream and phone were not opened again. They must find the restarted program by themselves,
    // the phone without a second PIN.
    for (const page of [await pageOn(restarted, PROJECTOR), stream, phone])
      await shows(page, 'In the beginning')
  },
)

/*
 * Runs timers, messages and macros from the operator window and checks what they put on the
 * screens, what they store, and where the keyboard focus ends up. Most tests seed a running order
 * or store macros and messages by window.api, work the library sections by their controls, and
 * then read the show state or the text of an output. Macros tie the parts together: taking an item
 * runs its macro, which can start a timer or set the black. Database triggers make chosen writes
 * fail, and a second launch shows what outlives a restart.
 */
import type { Locator } from 'playwright'
import { expect } from 'vitest'
import { output } from '#core/outputs/outputs.fixture.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { MacroAction } from '#core/show/macro.ts'
import {
  button,
  choose,
  confirmDelete,
  dialog,
  field,
  hasFocus,
  librarySection,
  list,
  noDialog,
  openSection,
  radio,
  rowAction,
  select,
} from './controls.ts'
import { test } from './fixture.ts'
import { saveOutputs } from './hall.ts'
import { intend, loaded, onScreen, seed, showState, tamper } from './operator.ts'
import type { Program } from './program.ts'

const ITEM: ServiceItem = {
  id: 'welcome',
  type: 'announcement',
  title: 'Welcome',
  slides: ['Good morning', 'Please sit'].map((line, index) => ({
    id: `s${index}`,
    label: '',
    lines: [line],
  })),
}

/**
 * Needs ITEM in the running order already, so seed comes first. The preview is set directly, but
 * Take is clicked, so that the item goes on air the way an operator does it.
 */
async function takeItem(program: Program): Promise<void> {
  await intend(program, { type: 'selectPreview', itemId: ITEM.id, slideIndex: 0 })
  await button(program.operator, /^Take/).click()
}

test('a countdown runs over on panel and projector together, and F7 hides it', async ({ program }) => {
  const { operator } = program
  await loaded(program)
  const panel = await openSection(operator, 'Timers')
  await button(panel, 'New timer').first().click()
  const editor = dialog(operator, 'New timer')
  await field(editor, 'Name').fill('Sermon')
  // Not a duration, so Enter must leave the editor open with a message. The next value, two
  // seconds, is short enough to run out during the test.
  await field(editor, 'Duration').fill('soon')
  await operator.keyboard.press('Enter')
  await editor.getByText('Enter a duration between 0:01 and 24:00:00.').waitFor()
  await field(editor, 'Duration').fill('0:02')
  await button(editor, 'Create and start').click()
  await button(panel, 'Show on screen').click()

  await panel.getByText('Over time').waitFor()
  // Reads panel and projector at the same moment and answers the panel's time only if the screen
  // ends with it. With -0:03 here and -0:02 there it answers false, and the poll tries again, so a
  // tick between the two readings does no harm.
  const agreed = async () => {
    const [here, there] = await Promise.all([panel.getByRole('timer').innerText(), onScreen(program)])
    return there.endsWith(here) && here
  }
  await expect.poll(agreed).toMatch(/^-0:\d\d$/)
  await button(panel, 'Pause').click()
  await hasFocus(button(panel, 'Resume'))
  await button(panel, 'Reset').click()
  await expect.poll(agreed).toBe('0:02')
  await hasFocus(button(panel, 'Reset'))
  await operator.keyboard.press('F7')
  // The timer is all that is on the screen in this test, so hiding it leaves no text.
  await expect.poll(() => onScreen(program)).toBe('')

  await rowAction(panel, 'Sermon', 'Edit')
  await radio(operator, 'Count up').click()
  await operator.getByText('Changing the type resets the timer to zero.').waitFor()
  await operator.keyboard.press('Control+S')
  await noDialog(operator)
  await button(panel, 'Until…').click()
  await operator.getByLabel('Ends at').fill('12:15')
  await button(operator, 'Add timer').click()
  // The lists must be equally long, so there are exactly two timers: the edited one, now counting
  // up, and the new one, which takes its name from its end time and does not start by itself.
  await expect
    .poll(async () => (await showState(program)).timers)
    .toMatchObject([{ mode: 'countup' }, { name: 'Until 12:15', targetTime: '12:15', running: false }])
})

test('a stage message with a timer never reaches the hall, and is saved for any timer', async ({
  launch,
}) => {
  const program = await launch()
  const { operator } = program
  await seed(program, { items: [ITEM] })
  // One ordinary output and one for the stage, so that a message meant for the band can be looked
  // for in both places.
  await saveOutputs(program, [output('hall'), output('band', { kind: 'stage', target: 'window' })])
  await takeItem(program)
  await button(await openSection(operator, 'Timers'), 'Add a 5-minute countdown').click()

  const panel = await openSection(operator, 'Messages')
  await radio(panel, 'Stage').click()
  const typed = field(panel, 'Stage message')
  // The double space is deliberate: the message is expected with a single one. ArrowLeft then puts
  // the caret before the exclamation mark, and the live value goes in there.
  await typed.fill('Ends  in !')
  await operator.keyboard.press('ArrowLeft')
  await button(panel, 'Insert a live value').click()
  await choose(operator, 'Timer: 5 min')
  await hasFocus(typed)
  await button(panel, 'Save message').click()
  await operator.getByText('timer links do not survive a restart').waitFor()
  // Saving the same text again must add nothing and say so.
  await button(panel, 'Save message').click()
  await operator.getByText('This message is already saved.').waitFor()
  await button(panel, 'Show').click()
  // The countdown was added but not started, so it stands at 5:00 and the text can be compared
  // without a race.
  await expect.poll(() => onScreen(program, 'band')).toContain('Ends in 5:00!')
  expect(await onScreen(program, 'hall')).toBe('Good morning')
  expect(await typed.inputValue()).toBe('')
  await hasFocus(button(panel, 'Show'))

  await radio(panel, 'Screen').click()
  await button(panel, 'Show again').click()
  await expect.poll(() => onScreen(program, 'hall')).toContain('Ends in 5:00!')
  // The message has gone out twice, to the stage and to the screen, but is listed once.
  expect(await list(panel, 'Recent').getByRole('listitem').count()).toBe(1)
  await program.quit()

  const restarted = await launch()
  const again = librarySection(restarted.operator, 'Messages')
  // The saved text holds a plain {timer} in place of the link to the 5-minute countdown. No timer
  // fills it after the restart, so the stage shows --:--.
  await button(again, 'Send «Ends in {timer}!»').click()
  await again.getByRole('status').filter({ hasText: 'On stage' }).getByText('Ends in --:--!').waitFor()
  await rowAction(again, 'Ends in {timer}!', 'Edit')
  const editor = dialog(restarted.operator, 'Edit saved message')
  await field(editor, 'Message').fill('Two\nlines')
  await radio(editor, 'Screen').click()
  await button(editor, 'Save').click()
  // The line break reads as a space in the button's name, and the changed kind has moved the
  // message to the other list.
  await button(list(again, 'For the screen'), 'Send «Two lines»').waitFor()
})

test('an item starts its timer through a macro, which later says that its preset is gone', async ({
  program,
}) => {
  const { operator } = program
  await seed(program, { items: [ITEM] })
  const timers = await openSection(operator, 'Timers')
  await button(timers, 'New preset').click()
  await button(operator, 'Create').click()
  await operator.getByText('Give the preset a name.').waitFor()
  await field(operator, 'Name').fill('Sermon')
  program.allowError(/refused by the test/)
  // Makes the database refuse new presets until the trigger is dropped, so that the form can be
  // seen after a failed save.
  tamper(
    program,
    "CREATE TRIGGER refuse BEFORE INSERT ON timer_presets BEGIN SELECT RAISE(ABORT, 'refused by the test'); END",
  )
  // In one task, so that Escape comes before the answer.
  await button(operator, 'Create').evaluate(async (create: HTMLElement) => {
    create.click()
    // Lets the page's pending promise callbacks run without ending the task. The click is thus
    // under way when Escape arrives, but no answer from outside the page can have been handled.
    await Promise.resolve()
    create.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  })
  await operator.getByText('could not be updated').waitFor()
  await button(operator, 'Dismiss').click()
  tamper(program, 'DROP TRIGGER refuse')
  // The name is not typed again, so this works only if neither Escape nor the refusal has closed
  // or emptied the form.
  await button(operator, 'Create').click()

  const macros = await openSection(operator, 'Macros')
  await button(macros, 'New macro').click()
  await field(operator, 'Name').fill(' Preach ')
  await button(operator, 'Add an action').click()
  // These two kinds of action have nothing in the library to point to, so they are listed but
  // cannot be chosen.
  expect(await operator.getByRole('menuitem', { disabled: true }).allInnerTexts()).toEqual([
    'Prop',
    'Play audio',
  ])
  await choose(operator, /^Timer/)
  await button(operator, 'Save').click()
  await noDialog(operator)
  await operator.locator('[data-nav]', { hasText: ITEM.title }).click()
  await button(operator, /^Timing/).click()
  await select(operator, /macro/i).selectOption('Preach')
  await operator.keyboard.press('Escape')
  // Taking the item is all that is done here. The running "Sermon" timer must come from the macro
  // tied to the item.
  await takeItem(program)
  await expect
    .poll(async () => (await showState(program)).timers)
    .toMatchObject([{ name: 'Sermon', running: true }])

  await openSection(operator, 'Timers')
  // "Sermon" now names a timer and a preset, so the row is looked for within one list at a time.
  await rowAction(list(timers, 'Timers'), 'Sermon', 'Delete')
  await confirmDelete(operator)
  tamper(
    program,
    "CREATE TRIGGER refuse BEFORE DELETE ON timer_presets BEGIN SELECT RAISE(ABORT, 'refused by the test'); END",
  )
  await rowAction(list(timers, 'Presets'), 'Sermon', 'Delete')
  await confirmDelete(operator)
  await operator.getByText('could not be updated').waitFor()
  // A refused delete must not be reported as done. The same words are awaited below, once the
  // trigger is gone.
  expect(await operator.getByText('«Sermon» deleted.').count()).toBe(0)
  tamper(program, 'DROP TRIGGER refuse')
  await rowAction(list(timers, 'Presets'), 'Sermon', 'Delete')
  await confirmDelete(operator)
  await operator.getByText('«Sermon» deleted.').waitFor()

  await openSection(operator, 'Macros')
  await button(macros, 'Run «Preach»').click()
  await operator.getByText('Macro «Preach» stopped. Its timer preset was deleted.').waitFor()
  await hasFocus(button(macros, 'Run «Preach»'))
  await rowAction(macros, 'Preach', 'Duplicate')
  await rowAction(macros, 'Preach (copy)', 'Edit')
  // The copy keeps pointing to the deleted preset, and the select shows the gap instead of quietly
  // choosing another.
  expect(await select(operator, 'Timer preset').innerText()).toBe('— missing —')
  await select(operator, 'Timer action').selectOption('Pause')
  await button(operator, 'Save').click()
  await noDialog(operator)
  const [first, copy] = await operator.evaluate(() => window.api.macrosGet())
  // Only the operation differs. The reference to the missing preset survives an edit of the field
  // next to it.
  expect(copy?.actions).toEqual([{ ...first?.actions[0], op: 'pause' }])
})

test('the black that an item sets by its macro can be lifted', async ({ program }) => {
  const { operator } = program
  const actions: MacroAction[] = [{ type: 'black', on: true }]
  await operator.evaluate(
    (black) => window.api.macrosSave([{ id: 'm', name: 'Black', color: 'slate', actions: black }]),
    actions,
  )
  await seed(program, { items: [{ ...ITEM, macroId: 'm' }] })
  await takeItem(program)
  await operator.getByRole('button', { name: /^Black/, pressed: true }).waitFor()
  await operator.keyboard.press('b')
  await operator.getByRole('button', { name: /^Black/, pressed: false }).waitFor()
  // The macro belongs to taking the item, not to its slides, so moving to the second slide must
  // not bring the black back.
  await operator.keyboard.press('ArrowRight')
  await expect.poll(() => onScreen(program)).toBe('Please sit')
  expect((await showState(program)).isBlack).toBe(false)
})

test('a double click on a saved message sends that one, though the list moves under it', async ({
  program,
}) => {
  const { operator } = program
  await operator.evaluate(() =>
    window.api.messagePresetsSave(
      [0, 1, 2, 3].map((n) => ({ id: `m${n}`, text: `Car ${n}`, kind: 'audience' })),
    ),
  )
  await seed(program, {})
  const panel = await openSection(operator, 'Messages')
  await button(panel, 'Send «Car 3»').click()
  // By now the sent message has its own entry in the panel, so the list may have moved under the
  // pointer.
  await button(panel, 'Take the message off the outputs').waitFor()
  // The second half of the double click, at the same spot because the mouse was not moved. If it
  // counted as a click of its own, it could send whichever message lies there now.
  await operator.mouse.down({ clickCount: 2 })
  await operator.mouse.up({ clickCount: 2 })
  expect((await showState(program)).layers.message?.text).toBe('Car 3')
})

test('the keyboard stays in the section when its control goes, so that Enter is not Take', async ({
  program,
}) => {
  const { operator } = program
  await operator.evaluate(() =>
    window.api.macrosSave(['A', 'B'].map((name) => ({ id: name, name, color: 'slate', actions: [] }))),
  )
  await seed(program, {})
  const panel = await openSection(operator, 'Timers')
  const library = operator.getByRole('complementary', { name: 'Library' })
  // Locator.press focuses the control before it sends the key, so Enter reaches the control
  // wherever Tab has led.
  async function enterOn(control: Locator) {
    await operator.keyboard.press('Tab')
    await control.press('Enter')
  }
  await enterOn(button(panel, 'New timer').last())
  await enterOn(field(operator, 'Name'))
  await noDialog(operator)
  // The button that opened the form may be gone once a timer exists. The focus must then fall to
  // the library as a whole, because Enter outside it would be Take.
  await hasFocus(library)

  await button(panel, 'Start').press('Delete')
  await button(operator, 'Delete').press('Enter')
  await panel.getByText('No timers yet').waitFor()
  await hasFocus(library)

  const macros = await openSection(operator, 'Macros')
  await button(macros, 'Run «A»').press('Delete')
  await button(operator, 'Delete').press('Enter')
  // With another macro left, the focus goes to that one's row. The library itself takes it only
  // when the list is empty, as with the timers above.
  await hasFocus(button(macros, 'Actions for «B»'))
})

/*
 * Works the running order and its neighbours in the operator window by mouse and keyboard: rows,
 * slide cards, library, saved services, timing and the dock. A test seeds items, acts as an
 * operator would, and compares the window with what was stored and with what the outputs show.
 * Storing and scrolling lag behind the input, so most results are polled. Many steps depend on
 * where the focus or the pointer was left by the step before, so their order matters.
 */
import type { Locator, Page } from 'playwright'
import { expect } from 'vitest'
import { button, hasFocus, librarySection, openSection, radio, undoAfter } from './controls.ts'
import { test } from './fixture.ts'
import { intend, loaded, onScreen, reload, seed, showState } from './operator.ts'
import {
  cards,
  chooseFrom,
  countingSong,
  itemOf,
  row,
  rows,
  showWorkspace,
  song,
  storedItems,
  storedTitles,
  writeImages,
} from './service.ts'

/**
 * Alpha is long enough to overflow the pane, which the scrolling test needs. Its slides read
 * "Alpha 1", "Alpha 2" and so on.
 */
const [ALPHA, BETA, GAMMA] = [countingSong('Alpha', 30), countingSong('Beta', 3), countingSong('Gamma', 3)]
/**
 * The arrow function keeps `map` from passing the index on as the second argument of `itemOf`,
 * which takes changes to the item.
 */
const THREE = [ALPHA, BETA, GAMMA].map((each) => itemOf(each))

/**
 * Each section makes one slide, in this order. A test below takes the three slides apart by
 * position.
 */
const MORNING = song('morning', 'Morning', {
  'Verse 1': Array.from({ length: 5 }, (_, line) => `You kept the watch ${line + 1}`),
  Chorus: ['Carry the morning'],
  Bridge: ['Louder than worry'],
})

const librarySong = (page: Page, title: string) =>
  librarySection(page, 'Songs').getByText(title, { exact: true })
/**
 * A confirmation can lie on top of another dialog, such as the saved services. The last modal is
 * the one in front.
 */
const confirmWith = (page: Page, label: string) => button(page.locator('[aria-modal]').last(), label).click()

/**
 * Distance between the top of the group and the top of its scroll pane, in whole pixels. Rounding
 * down makes 0 mean "less than one pixel off".
 */
const offsetInPane = (group: Locator) =>
  group.evaluate((box) =>
    Math.floor(
      Math.abs(
        box.getBoundingClientRect().top - box.closest('.overflow-y-auto')!.getBoundingClientRect().top,
      ),
    ),
  )

/** As a hand does it: the pointer stays where it is, and the second click comes when something else lies under it. */
async function doubleClickWhileItMoves(page: Page, { x, y }: { x: number; y: number }): Promise<void> {
  // Remembers the element itself, not a selector, so that a redrawn card in the same place counts
  // as a different one.
  const aimedAt = await page.evaluateHandle((at) => document.elementFromPoint(at.x, at.y), { x, y })
  await page.mouse.click(x, y)
  await page.waitForFunction(
    (at) => {
      const under = document.elementFromPoint(at.x, at.y)
      // It is not enough that something else lies under the pointer. Either the first element has
      // left the document, or the pointer is now over another card, where a second click could do
      // harm.
      return under !== at.aimedAt && (!at.aimedAt?.isConnected || under?.matches('[data-cards-of] button'))
    },
    { x, y, aimedAt },
  )
  // A click count of 2 without a mouse move makes this the second half of a double click.
  // `dblclick` would send both halves at once, with no chance to wait in between.
  await page.mouse.down({ clickCount: 2 })
  await page.mouse.up({ clickCount: 2 })
}

/** Behind every command that the window has been given so far. */
async function settle(page: Page): Promise<void> {
  // The countdown is asked for last. When its timer shows, the effects of the earlier clicks and
  // keys are in, and a stray command would be visible.
  await page.getByRole('button', { name: 'Add a 5-minute countdown' }).click()
  await page.getByRole('timer').first().waitFor()
}

test('a service is dragged together, saved, cleared, restored and opened again after a restart', async ({
  launch,
  userDataDir,
}) => {
  const program = await launch()
  const { operator } = program
  await seed(program, { songs: [BETA, GAMMA] })
  await librarySong(operator, 'Beta').dragTo(operator.getByText('Nothing in the running order yet'))
  // The drop point lies low on Beta's row, which puts Gamma after it and not before.
  await librarySong(operator, 'Gamma').dragTo(row(operator, 'Beta'), { targetPosition: { x: 90, y: 36 } })
  // The answer has to be ready before the menu entry opens the file dialog.
  program.answerDialog(...writeImages(userDataDir, 2))
  await chooseFrom(operator, 'Add to the running order', 'Add images…')
  await row(operator, '2 images').waitFor()
  // A second drop of the same song is answered with a notice, and the order below still holds Beta
  // once.
  await librarySong(operator, 'Beta').dragTo(row(operator, '2 images'))
  await operator.getByText('«Beta» is already in the running order.').waitFor()

  await chooseFrom(operator, 'Actions for «2 images»', 'Section heading…')
  // The spaces at the ends go and the inner run shrinks to one: "The Word" is what gets stored.
  await operator.getByRole('textbox', { name: 'Heading' }).fill('  The   Word ')
  await operator.keyboard.press('Enter')
  await row(operator, '2 images').press('Alt+ArrowUp')
  await expect.poll(() => storedTitles(operator)).toEqual(['Beta', '2 images', 'Gamma'])
  // A drop on a heading lands before its item.
  await row(operator, 'Gamma').dragTo(operator.getByText('The Word'))
  await expect.poll(() => storedTitles(operator)).toEqual(['Beta', 'Gamma', '2 images'])
  // The reference for the rest of the test: Undo and opening the saved service must both bring
  // back exactly these items.
  const built = await storedItems(operator)
  expect(built[2]?.section).toBe('The Word')

  // As after a save that failed: what is stored is older than what the window shows.
  await operator.evaluate(() => window.api.saveService([]))
  await chooseFrom(operator, 'Running order actions', 'Saved services…')
  await operator.getByRole('textbox', { name: 'Name' }).fill('Sunday')
  await operator.keyboard.press('Enter')
  await operator.getByText('«Sunday» saved').waitFor()
  await button(operator, 'Done').click()

  await chooseFrom(operator, 'Running order actions', 'Clear the running order')
  await confirmWith(operator, 'Clear')
  await undoAfter(operator, () => expect.poll(() => storedItems(operator)).toEqual([]))
  await expect.poll(() => storedItems(operator)).toEqual(built)
  // Makes the current order differ from the saved one. After the restart, only opening "Sunday"
  // can bring `built` back.
  await row(operator, 'Beta').press('Alt+ArrowDown')
  await expect.poll(() => storedTitles(operator)).toEqual(['Gamma', 'Beta', '2 images'])
  await program.quit()

  const restarted = await launch()
  const again = restarted.operator
  await chooseFrom(again, 'Running order actions', 'Saved services…')
  await button(again, 'Open').click()
  await again.getByText('Open «Sunday»?').waitFor()
  await confirmWith(again, 'Open')
  await again.getByText('«Sunday» opened').waitFor()
  expect(await storedItems(again)).toEqual(built)
  // Opening a service cues the first slide of its first item.
  expect((await showState(restarted)).preview).toEqual({ itemId: built[0]?.id, slideIndex: 0 })

  await row(again, 'Beta').press('Alt+ArrowDown')
  await chooseFrom(again, 'Running order actions', 'Saved services…')
  await chooseFrom(again, 'Actions for «Sunday»', 'Replace with')
  await confirmWith(again, 'Replace with the current running order')
  await again.getByText('«Sunday» saved').waitFor()
  const copies = await again.evaluate(async () =>
    Promise.all((await window.api.servicesList()).map(({ id }) => window.api.serviceOpen(id))),
  )
  // One list inside the outer array means that the service was replaced and no second one added.
  // Beta and Gamma have changed places in it.
  expect(copies).toEqual([[built[1], built[0], built[2]]])
  await chooseFrom(again, 'Actions for «Sunday»', 'Delete')
  await confirmWith(again, 'Delete')
  await again.getByText('No saved services').waitFor()
  // Deleting the saved service must leave the order that is open alone.
  expect(await storedItems(again)).toEqual(copies[0])
})

test('with click to live, a double click leaves its card on air although the cards scroll', async ({
  program,
}) => {
  const { operator } = program
  await seed(program, { items: THREE, settings: { clickToLive: true } })
  await showWorkspace(operator, 'Live')
  await cards(operator).first().waitFor()
  // Finds the lowest card that can still be clicked. The edge lies 30 pixels above the bottom of
  // the pane, a card counts when its top is at least 5 pixels above that, and the click point
  // stays inside both the card and the edge. Airing so low a card makes the pane scroll under the
  // pointer.
  const lastInSight = await cards(operator).evaluateAll((all) => {
    const edge = all[0]!.closest('.overflow-y-auto')!.getBoundingClientRect().bottom - 30
    const index = all.findLastIndex((card) => card.getBoundingClientRect().top + 5 < edge)
    const { left, bottom } = all[index]!.getBoundingClientRect()
    return { index, x: left + 50, y: Math.min(bottom - 5, edge) }
  })
  await doubleClickWhileItMoves(operator, lastInSight)
  // Gives a misplaced second click time to take effect before the screen is checked.
  await settle(operator)
  // The index counts from 0 and the slides from 1, so the card at index 7 must show "Alpha 8".
  await expect.poll(() => onScreen(program)).toBe(`Alpha ${lastInSight.index + 1}`)
})

test('a double click on a library preview airs that section of the arranged row', async ({ program }) => {
  const { operator } = program
  const [verse, chorus, bridge] = MORNING.slides
  // The row has its sections in another order, and its chorus has an id that the library song
  // lacks. Looking up the library slide's id in the row would find nothing.
  const arranged = itemOf(MORNING, { slides: [bridge!, { ...chorus!, id: `${chorus!.id}.2` }, verse!] })
  await seed(program, { songs: [MORNING, BETA], items: [itemOf(ALPHA), arranged] })
  await showWorkspace(operator, 'Live')
  await openSection(operator, 'Songs')
  await librarySong(operator, 'Morning').click()
  await operator.keyboard.press('Escape')
  await operator.getByText('From the library').waitFor()
  // The card is measured only once the library section is out of the way, or the click could land
  // on the section.
  await librarySection(operator, 'Songs').waitFor({ state: 'hidden' })
  const { x, y } = (await cards(operator).filter({ hasText: 'Chorus' }).boundingBox())!
  await doubleClickWhileItMoves(operator, { x: x + 50, y: y + 50 })
  await settle(operator)
  await expect.poll(() => onScreen(program)).toBe('Carry the morning')
  // The double click used the row that was there and added no second "Morning".
  expect(await storedTitles(operator)).toEqual(['Alpha', 'Morning'])

  // The preview's card goes when it is cued by keyboard, and the next Enter must not be Take.
  await openSection(operator, 'Songs')
  await librarySong(operator, 'Beta').click()
  await operator.keyboard.press('Escape')
  await cards(operator).nth(1).press('Enter')
  // Once cued, Beta has a group of its own with a pressed card. The focus must move there from the
  // preview card that went away.
  const cued = operator.getByRole('region', { name: 'Beta' }).getByRole('button', { pressed: true })
  await hasFocus(cued)
  expect(await cued.getAttribute('aria-label')).toContain('Verse 2')
})

test('another theme for the song on air keeps its chorus there', async ({ program }) => {
  const { operator } = program
  await seed(program, { items: [itemOf(MORNING, { themeId: 'default-navy' })] })
  await row(operator, 'Morning').click()
  const chorus = cards(operator).filter({ hasText: 'Chorus' })
  await chorus.dblclick()
  await expect.poll(() => onScreen(program)).toBe('Carry the morning')
  // The label changes with the theme. Waiting for a different one shows that the cards were drawn
  // anew before the live mark is checked.
  const before = await chorus.getAttribute('aria-label')

  await chooseFrom(operator, 'Actions for «Morning»', 'Theme…')
  await operator.getByRole('radio', { name: /^Minimal/ }).click()
  await expect.poll(() => chorus.getAttribute('aria-label')).not.toBe(before)
  await expect.poll(() => chorus.getAttribute('aria-current')).toBe('true')
  // The new theme writes in capitals.
  await expect.poll(() => onScreen(program)).toBe('CARRY THE MORNING')
  // While the theme choices are open, Space would go to them and not to the show.
  await operator.getByRole('radiogroup', { name: /^Theme for/ }).waitFor({ state: 'detached' })
  await operator.keyboard.press('Space')
  // The bridge follows the chorus, so the show has kept its place and not just its picture.
  await expect.poll(() => onScreen(program)).toBe('LOUDER THAN WORRY')
})

test('an announcement loop goes round, and under black the monitor still shows it', async ({
  program,
  userDataDir,
}) => {
  const { operator } = program
  await seed(program, { items: [itemOf(BETA)] })
  program.answerDialog(...writeImages(userDataDir, 3))
  await chooseFrom(operator, 'Add to the running order', 'Add images…')
  // Moves the images above Beta, which is why `storedSeconds` reads the item at index 0.
  await row(operator, '3 images').press('Alt+ArrowUp')
  await row(operator, '3 images').click()

  await button(operator, /^Timing/).click()
  await operator.getByRole('switch', { name: 'Auto-advance' }).click()
  const seconds = operator.getByRole('spinbutton', { name: 'Seconds per slide' })
  const storedSeconds = async () => (await storedItems(operator))[0]?.slides.map(({ duration }) => duration)
  // Keys pressed, and the seconds stored afterwards. Typing 15 stores nothing until Enter, an
  // arrow key stores at once, 4000 is turned down and leaves 16, and Escape after typing 1 stores
  // that 1.
  for (const [keys, stored] of [
    [['End', 'Backspace', '1', '5'], 8],
    [['Enter'], 15],
    [['ArrowUp'], 16],
    [['Control+a', '4', '0', '0', '0', 'Tab'], 16],
    [['Control+a', '1', 'Escape'], 1],
  ] as const) {
    await seconds.focus()
    for (const key of keys) await operator.keyboard.press(key)
    // The one field sets the duration of all three images.
    await expect.poll(storedSeconds).toEqual([stored, stored, stored])
  }
  await button(operator, /^Timing/).click()
  // Somebody else moves the show on, and the grid with it.
  await intend(program, { type: 'selectPreview', itemId: itemOf(BETA).id, slideIndex: 0 })
  await operator.getByRole('heading', { name: 'Beta' }).waitFor()
  // The timing controls were opened for the images, and Beta has since been selected. Loop must
  // still go to the images, as their "1s ↻" shows.
  await operator.getByRole('switch', { name: 'Loop' }).click()
  await operator.keyboard.press('Escape')
  await row(operator, '3 images').click()
  await operator.getByText('1s ↻').waitFor()

  // Not awaited here, because the listening has to begin before Take is pressed.
  const aired = operator.evaluate(
    () =>
      new Promise((resolve) => {
        const labels: unknown[] = []
        window.api.onPresentationState(({ slide }) => {
          // States that repeat the last label are skipped. `push` returns the new length, so the
          // promise resolves with the fourth label, the one that shows the way back from 3/3 to
          // 1/3.
          if (slide && labels.at(-1) !== slide.label && labels.push(slide.label) === 4) resolve([...labels])
        })
      }),
  )
  await button(operator, 'Take').click()
  expect(await aired).toEqual(['1/3', '2/3', '3/3', '1/3'])

  await operator.keyboard.press('b')
  const monitor = operator.getByRole('figure', { name: 'Program monitor' })
  await monitor.locator('[data-veil]').waitFor()
  await monitor.locator('img').waitFor()
  const black = (page: Page | Locator) =>
    page.locator('[data-layer="black"]').evaluate((layer) => getComputedStyle(layer).opacity)
  await expect.poll(async () => black(await program.output())).toBe('1')
  // The output is covered while the monitor's own black layer stays clear. The operator can still
  // see the picture beneath.
  expect(await black(monitor)).toBe('0')
})

test('keys stay in their place, and Undo outlives the workspace', async ({ program }) => {
  const { operator } = program
  const { keyboard } = operator
  await seed(program, { items: THREE })
  await row(operator, 'Alpha').dblclick()
  await expect.poll(() => onScreen(program)).toBe('Alpha 1')
  // Names the item whose row has the focus, and gives nothing when the focus is elsewhere.
  const focused = () => operator.evaluate(() => document.activeElement?.getAttribute('data-row-of'))

  await keyboard.press('ArrowDown')
  expect(await focused()).toBe('item-beta')
  // Back from the theme choices, Enter must still belong to the row and not be Take.
  await keyboard.press('Shift+F10')
  await hasFocus(operator.getByRole('menuitem').first())
  await keyboard.press('ArrowDown')
  await keyboard.press('Enter')
  await hasFocus(radio(operator, /^Default theme/))
  await keyboard.press('Escape')
  await hasFocus(row(operator, 'Beta'))
  await keyboard.press('Enter')
  await keyboard.press('Space')
  // In a text field, Backspace must not count as deleting the selected row. No confirmation may be
  // open afterwards.
  await operator.getByRole('textbox', { name: 'Message' }).press('Backspace')
  await settle(operator)
  // Space moved Alpha on to its second slide. Had Enter acted as Take, Beta would be on air
  // instead.
  expect((await showState(program)).program).toEqual({ itemId: 'item-alpha', slideIndex: 1 })
  expect(await operator.locator('[aria-modal]').count()).toBe(0)

  await row(operator, 'Beta').press('Delete')
  await confirmWith(operator, 'Remove')
  await undoAfter(operator, async () => {
    // After a removal the focus goes to the row that follows, so that the keyboard keeps its
    // place.
    await expect.poll(focused).toBe('item-gamma')
    // A dispatched event switches the workspace without moving the pointer or the focus. Undo has
    // to remain on offer after the switch.
    await operator.getByRole('radio', { name: 'Live', exact: true }).dispatchEvent('click')
    await operator.getByRole('region', { name: 'Gamma' }).waitFor()
  })
  await expect.poll(() => storedTitles(operator)).toEqual(['Alpha', 'Beta', 'Gamma'])

  await row(operator, 'Alpha').click()
  await row(operator, 'Gamma').click({ modifiers: ['ControlOrMeta'] })
  await keyboard.press('Delete')
  await operator.getByText('Remove 2 items from the running order?').waitFor()
  await confirmWith(operator, 'Remove')
  // A single Undo must bring back both items, each to its old place around Beta.
  await undoAfter(operator, () => expect.poll(() => rows(operator).count()).toBe(1))
  await expect.poll(() => storedTitles(operator)).toEqual(['Alpha', 'Beta', 'Gamma'])

  await row(operator, 'Beta').click({ modifiers: ['ControlOrMeta'] })
  await keyboard.press('Tab')
  // The button disappears once it is used, so the focus needs a new home: the running order here,
  // the slides after Undo below.
  await button(operator, 'Clear selection').press('Enter')
  await hasFocus(operator.getByRole('region', { name: 'Running order' }))

  await row(operator, 'Beta').press('Delete')
  await confirmWith(operator, 'Remove')
  await keyboard.press('Tab')
  await button(operator, 'Undo').press('Enter')
  await hasFocus(operator.getByRole('main', { name: 'Slides' }))
})

test('a long service draws only what is near, and a picked row comes to the top without a blank', async ({
  program,
}) => {
  const { operator } = program
  // Song lengths run from 1 to 9 slides, 591 in all, so fewer than 60 cards means that most are
  // not drawn. The final "x" keeps "Song9x" from also matching "Song90x".
  const items = Array.from({ length: 120 }, (_, n) => itemOf(countingSong(`Song${n}x`, 1 + (n % 9))))
  await seed(program, { items })
  await showWorkspace(operator, 'Live')
  const group = operator.getByRole('region', { name: 'Song90x' })
  // The height is taken while the group is still blank. It must be the same once the cards are
  // drawn, or everything below would shift during the jump.
  const heightAsBlank = await group.evaluate((section) => section.clientHeight)
  expect(await cards(operator).count()).toBeLessThan(60)

  await row(operator, 'Song90x').click()
  await group.getByRole('button', { pressed: true }).waitFor()
  expect(await group.evaluate((section) => section.clientHeight)).toBe(heightAsBlank)
  expect(await offsetInPane(group)).toBe(0)
  // This one is near enough to glide, and the cue arrives on the way.
  await row(operator, 'Song92x').click()
  await expect.poll(() => offsetInPane(operator.getByRole('region', { name: 'Song92x' }))).toBe(0)

  const cue = operator.getByRole('region', { name: 'Song92x' }).getByRole('button', { pressed: true })
  // The cue may still be gliding into view, so its top edge is polled until it lies within the
  // first 500 pixels of the window.
  const cueIsInView = () =>
    expect
      .poll(() => cue.evaluate((card) => card.getBoundingClientRect().top))
      .toSatisfy((top: number) => top > 0 && top < 500)
  await operator.setViewportSize({ width: 1024, height: 600 })
  await cueIsInView()
  await reload(program)
  await cueIsInView()

  // A long order is sent after the paint.
  await row(operator, 'Song92x').press('Alt+ArrowUp')
  // The second move must build on the first even if that is not stored yet: from index 92 to 91,
  // then to 90.
  await row(operator, 'Song92x').press('Alt+ArrowUp')
  await expect.poll(async () => (await storedTitles(operator))[90]).toBe('Song92x')

  const blanksAfterJump = await group.evaluate((section) => {
    const pane = section.closest('.overflow-y-auto')!
    // A jump far beyond what is drawn around the current position, made in one go.
    pane.scrollTop -= 5000
    // Frame callbacks run before the paint that follows the scroll.
    return new Promise((resolve) =>
      requestAnimationFrame(() => {
        const view = pane.getBoundingClientRect()
        // Counts the boxes that overlap the visible pane and have nothing in them: a list item
        // without its stage, or a section without its list.
        const blanks = [...pane.querySelectorAll('section, li')].filter((box) => {
          const { top: from, bottom: to } = box.getBoundingClientRect()
          return (
            to > view.top &&
            from < view.bottom &&
            !box.querySelector(box.matches('li') ? '[data-stage-scale]' : 'ul')
          )
        })
        resolve(blanks.length)
      }),
    )
  })
  expect(blanksAfterJump).toBe(0)
  // Cards drawn for the jump must be given up again, or a long service would gather more of them
  // with each scroll.
  await expect.poll(() => operator.locator('[data-stage-scale]').count()).toBeLessThan(120)
})

test('the dock counts down to a time of day and sends a message', async ({ program }) => {
  const { operator } = program
  const dock = operator.getByRole('region', { name: 'Live tools' })
  const timer = { name: 'Noon', mode: 'toTime', durationMs: 0, targetTime: '12:00' } as const
  await intend(program, { type: 'timerCreate', id: 'noon', timer })
  // A set keeps each reading once. More than three different texts show that the countdown is
  // really ticking.
  const values = new Set()
  await expect
    .poll(async () => values.add(await dock.getByRole('timer').textContent()).size)
    .toBeGreaterThan(3)

  const field = dock.getByRole('textbox', { name: 'Message' })
  await field.fill('  Car 12 ')
  await field.press('Enter')
  await dock.getByText('Car 12').waitFor()
  // The message went out without the spaces around it, and the field is empty for the next one.
  await expect.poll(() => field.inputValue()).toBe('')
  await button(dock, 'Take the message off the outputs').click()
  await expect.poll(async () => (await showState(program)).layers.message).toBeNull()
})

test('a library section keeps its search while hidden, and a search request returns to it', async ({
  program,
}) => {
  const { operator } = program
  await loaded(program)
  const search = librarySection(operator, 'Songs').getByRole('searchbox')
  await search.fill('old words')
  await button(operator, 'Open Timers').click()
  await search.waitFor({ state: 'hidden' })
  await operator.keyboard.press('ControlOrMeta+k')
  await operator.getByRole('option', { name: 'Search in the library' }).click()
  // The old search text comes back selected, so typing replaces it. Without the selection the
  // field would hold both the old words and the new.
  await expect.poll(() => operator.evaluate(() => getSelection()?.toString())).toBe('old words')
  await operator.keyboard.type('new')
  expect(await search.inputValue()).toBe('new')
})

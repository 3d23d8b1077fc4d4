/*
 * Plays the pages that the program serves on the LAN in a real browser and compares them with the
 * state read through the operator's window. Each test seeds a service and starts the server;
 * phones and stage screens then pair with a PIN, while browser sources open an address that
 * carries a key. Input goes in on the device, and the result is polled, because a command crosses
 * the network before the program or the page changes. Commands are recorded as the page sends
 * them, so a press that should do nothing shows up as an extra entry in the list.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright'
import { expect } from 'vitest'
import type { BibleData } from '#core/bible/bible.ts'
import { LOCALES } from '#core/locale.ts'
import { output } from '#core/outputs/outputs.fixture.ts'
import { timerDisplay } from '#core/timers/display.ts'
import { translator } from '#i18n/index.ts'
import { LAN_FONT } from '../scripts/lib/lan-pages.ts'
import { ROOT } from '../scripts/lib/paths.ts'
import { ask } from '../src/main/remote/lan.fixture.ts'
import { button, hasFocus, noDialog } from './controls.ts'
import { saveOutputs } from './hall.ts'
import { hold, HYMN, onProgram, test } from './lan.ts'
import { intend, onScreen, seed, showState } from './operator.ts'
import { enterPin, LAN_HOST, pair, startServer } from './phone.ts'
import { song, storedItems } from './service.ts'

/**
 * Its title has no "even" in it, so the search in the first test must leave it out and find the
 * hymn alone.
 */
const OTHER = { ...song('other', 'Blessing', { Amen: ['Go in peace'] }), type: 'announcement' } as const

/**
 * Line breaks between elements become single spaces, so a block of several lines compares as one
 * string. innerText gives the text as rendered, with the case that the styles give it.
 */
const textOf = async (page: Page, selector: string) =>
  (await page.locator(selector).innerText()).replace(/\s+/g, ' ').trim()

/** The names of the commands that the page sends from now on. */
function recordCommands(page: Page): string[] {
  // The caller gets this same array, and the listener goes on filling it. Read it late, or poll
  // it, to see commands sent after the call.
  const sent: string[] = []
  // An address without /cmd/ gives null, which adds nothing. A match has no groups, so it adds one
  // entry: a request that ends in /cmd/next adds "next".
  page.on('request', (request) => sent.push(...(/(?<=\/cmd\/).*/.exec(request.url()) ?? [])))
  return sent
}

/** The labels that are cut or wrap. */
const misfits = (page: Page) =>
  page.locator('.button span, nav span').evaluateAll(async (labels) => {
    // Text measured in a fallback font has other widths, so the labels are measured only after the
    // fonts have loaded.
    await document.fonts.ready
    // Needs a line height that computes to a length. With 20px, one line is 20 high and passes,
    // two are 40 and exceed the limit of 30. The word "normal" would parse to NaN, and no wrap
    // would be found.
    const lineHeight = (label: Element) => parseFloat(getComputedStyle(label).lineHeight)
    return labels
      .filter(
        (label) => label.scrollWidth > label.clientWidth || label.clientHeight > 1.5 * lineHeight(label),
      )
      .map((label) => label.textContent)
  })

test('a phone on the LAN steps by tap, key and swipe, and nothing drastic happens by accident', async ({
  program,
  device,
}) => {
  await seed(program, { items: [HYMN, OTHER], settings: { remoteLan: true } })
  await program.operator.evaluate(() =>
    window.api.macrosSave([
      { id: 'm', name: 'Warn', color: 'slate', actions: [{ type: 'setStageMessage', text: 'Hi' }] },
    ]),
  )
  const { port } = await startServer(program)
  const phone = await device()
  await pair(program, phone, `http://${LAN_HOST}:${port}/`)
  const sent = recordCommands(phone)
  // The text is the slide and its state as onProgram writes them: "hymn0 live" is the hymn's first
  // slide, on air.
  const expectProgram = (text: string) => expect.poll(() => onProgram(program)).toBe(text)
  const expectToast = (text: string) => expect.poll(() => textOf(phone, '.toast')).toBe(text)

  // With an empty preview the key still sends a take, the first entry in the list checked below,
  // and the page answers with a toast.
  await phone.keyboard.press('Enter')
  await expectToast('Nothing in preview: pick a slide first.')
  await button(phone, 'OK').tap()
  await button(phone, 'Service').tap()
  // Typed key by key, so that the "b" and the spaces pass through the page's key handling. None of
  // them may act as a shortcut: no command stands for them in the final list.
  await phone.getByRole('searchbox').pressSequentially('b even ')
  // The search has to ignore the accent of "Évening" and the space at the end.
  await phone.getByRole('searchbox').fill('even ')
  await expect.poll(() => phone.locator('.row .title').allInnerTexts()).toEqual([HYMN.title])
  await phone.locator('.row').tap()
  await button(phone, 'Verse 1 First').tap()
  // Take before going live fills the program without putting it on air, so the tally reads
  // "Program".
  await button(phone, /^Take/).tap()
  await expect.poll(() => textOf(phone, '.tally')).toBe('Program')
  await button(phone, 'Live').tap()
  await button(phone, 'Go live').tap()
  await expectProgram('hymn0 live')
  // Three slides give two chips, because the second slide of Verse 1 does not repeat its label.
  await expect.poll(() => phone.locator('.item .chip').allInnerTexts()).toEqual(['Verse 1', 'Chorus'])
  await button(phone, 'Chorus').tap()
  await expectProgram('hymn2 live')
  await expect.poll(() => textOf(phone, '.program')).toBe('ON AIR Évening Hymn Third Chorus')

  await phone.keyboard.press('PageUp')
  await expectProgram('hymn1 live')
  // A drag from the program down to the preview is the swipe. It sends prev and moves hymn1 to
  // hymn0.
  await phone.locator('.program').hover()
  await phone.mouse.down()
  await phone.locator('.preview').hover()
  await phone.mouse.up()
  await expectProgram('hymn0 live')
  await phone.keyboard.down('b')
  await expect.poll(() => textOf(phone, '.program')).toBe('ON AIR BLACK')
  // The key has not been let go, so this press arrives as a repeat. If it counted, the screen
  // would come back from black and the list would hold one more toggle-black.
  await phone.keyboard.down('b')
  await phone.keyboard.up('b')
  await button(phone, 'Warn').tap()
  await expect.poll(async () => (await showState(program)).stageMessage).toBe('Hi')

  // From here on the page's time passes only when told.
  await phone.clock.install()
  // The clock can only be paused at a time ahead of it. The five seconds leave room for the time
  // that passes between the two calls.
  await phone.clock.pauseAt(Date.now() + 5000)
  // A mere tap only brings up the hint, and no command for it is in the list.
  await button(phone, 'Clear / Stop').tap()
  await expectToast('Hold to confirm')
  // The handler neither answers nor continues the request, so it hangs. The request event still
  // fires, so the command is recorded.
  await phone.route('**/cmd/toggle-black', () => undefined)
  // Two quick taps may send one toggle-black. The ten seconds after them let the page give up on
  // the answer that never comes.
  await button(phone, 'Black').dblclick({ force: true })
  await phone.clock.runFor(10_000)
  await expectToast('Not connected to the computer.')
  await hold(button(phone, 'Go off air'), async () => {
    // The page's time stands still, so the press grows long only by moving the clock by hand while
    // the button is down.
    await phone.clock.runFor(600)
    await phone.locator('.hold.live[aria-disabled=false]').waitFor()
  })
  await button(phone, 'Next').tap()
  // Waits for the last command before the whole list is compared, which is done once, without
  // polling.
  await expect.poll(() => sent.at(-1)).toBe('next')
  expect(sent.join(' ')).toBe(
    'take select take go-live select prev prev toggle-black macro toggle-black off-air next',
  )

  await phone.clock.resume()
  await phone.reload()
  await button(phone, 'Go live').waitFor()
  // count() does not wait, so the page must have drawn "Go live" first. The old toast, with its OK
  // button, must be gone after a reload.
  expect(await button(phone, 'OK').count()).toBe(0)
})

test('neither a double tap nor a pedal presses what was not meant', async ({ program, device }) => {
  await seed(program, { songs: [song('grace', 'Grace', { Verse: ['One'] })], items: [HYMN] })
  const phone = await device()
  await pair(program, phone, (await startServer(program)).origin)
  await intend(program, { type: 'selectPreview', itemId: 'hymn', slideIndex: 1 }, { type: 'goLive' })
  const sent = recordCommands(phone)

  await button(phone, 'Verse 1 First').tap()
  await expect.poll(() => onProgram(program)).toBe('hymn0 live')
  // The tapped slide may still have the focus. Space must send next and not press that button
  // again, which would send a second select.
  await phone.keyboard.press('Space')
  await expect.poll(() => onProgram(program)).toBe('hymn1 live')

  await button(phone, 'Search').tap()
  const row = button(phone, /^Grace/)
  await row.press('Enter')
  await hasFocus(button(phone, 'Put on air'))
  await phone.keyboard.press('Escape')
  await hasFocus(row)

  // The clicks carry their own times, so that a busy machine cannot pull the two apart.
  await row.tap()
  // Hovering waits until the button has stopped moving, so the box measured next is where it
  // stays.
  await button(phone, 'Add to the service').hover()
  const { x = 0, y = 0 } = (await button(phone, 'Add to the service').boundingBox()) ?? {}
  const input = await phone.context().newCDPSession(phone)
  // These events count time in seconds. The extra second puts the clicks after the input that came
  // before.
  const start = Date.now() / 1000 + 1
  // Clicks one fixed point, whatever lies there by then. The click at 0 lands in the sheet and
  // sends present-song, the one at 0.2 must send nothing, and the one at 1 sends take.
  async function clickAfter(seconds: number): Promise<void> {
    const click = {
      x: x + 160,
      y: y + 20,
      button: 'left',
      clickCount: 1,
      timestamp: start + seconds,
    } as const
    for (const type of ['mousePressed', 'mouseReleased'] as const)
      await input.send('Input.dispatchMouseEvent', { type, ...click })
  }
  await clickAfter(0)
  await noDialog(phone)
  await clickAfter(0.2)
  // Black comes between the second and third clicks, so a take let through at 0.2 would stand
  // before toggle-black in the list.
  await phone.keyboard.press('b')
  await expect.poll(() => onProgram(program)).toBe('hymn1 black')
  await clickAfter(1)
  await expect.poll(() => sent.join(' ')).toBe('select next present-song toggle-black take')
})

test('a phone finds a passage, in the translations that it chose', async ({ program, device }) => {
  // John gets chapters 1 and 2, Jude only the one numbered 2 in its text. So "Word Jude 2.1" is
  // the text of Jude 1:1, which tells a chapter's place from its number.
  const bible = (id: string, word: string): BibleData => ({
    id,
    name: word,
    abbreviation: id.toUpperCase(),
    books: ['John', 'Jude'].map((name, index) => ({
      name,
      short: '',
      chapters: [1, 2]
        .slice(index)
        .map((chapter) => [1, 2, 3].map((verse) => `${word} ${name} ${chapter}.${verse}`)),
    })),
  })
  for (const data of [bible('en', 'Word'), bible('it', 'Parola')])
    await program.operator.evaluate((it) => window.api.saveBible(it), data)
  await seed(program, { items: [HYMN], settings: { bibles: { primary: 'en', secondary: 'it' } } })
  const phone = await device()
  await pair(program, phone, (await startServer(program)).origin)
  const order = async () => (await storedItems(program.operator)).map(({ type, title }) => `${type} ${title}`)
  async function lookUp(reference: string): Promise<void> {
    await phone.getByPlaceholder('Reference').fill(reference)
    await button(phone, 'Go').tap()
  }

  // Only the first request for the books fails. Leaving the tab and coming back must load them, or
  // the John button below would not appear, and must keep the typed reference.
  await phone.route('**/books', (route) => route.abort(), { times: 1 })
  await button(phone, 'Search').tap()
  await button(phone, 'Bible').tap()
  await lookUp('Acts 2')
  await phone.getByText('Reference not found in this Bible.').waitFor()
  await button(phone, 'Songs').tap()
  await button(phone, 'Bible').tap()
  expect(await phone.getByPlaceholder('Reference').inputValue()).toBe('Acts 2')

  // Wherever the focus is after Enter, it is not on the page, where the next one is Take.
  await button(phone, 'John').press('Enter')
  await hasFocus(button(phone, 'Books'))
  await phone.getByPlaceholder('Reference').fill('Jude 1')
  await phone.keyboard.press('Enter')
  await hasFocus(button(phone, 'Go'))

  await lookUp('Jn 2:2-3')
  await button(phone, 'John 2:2-3 · EN + IT').tap()
  await button(phone, 'Add to the service').tap()
  await phone.getByText('Added to the service: John 2:2-3').waitFor()
  await button(phone, 'John 2:2-3 · EN + IT').tap()
  await button(phone, 'Put on air').tap()
  await expect.poll(() => onScreen(program)).toMatch(/Word John 2\.2.*Parola John 2\.2/)
  await phone.locator('.program[data-tally=live]').waitFor()
  // One scripture item, although the passage was also put on air: presenting it does not add it to
  // the service again.
  expect(await order()).toEqual(['song Évening Hymn', 'scripture-bilingual John 2:2-3'])

  await button(phone, 'Search').tap()
  await phone.getByLabel('Second translation').selectOption('')
  // The choice of a single translation must survive the reload: the button further down reads "EN"
  // alone.
  await phone.reload()
  await button(phone, 'Search').tap()
  await button(phone, 'Bible').tap()
  await button(phone, 'Jude').tap()
  await phone.getByText('Word Jude 2.1').tap()
  await button(phone, 'Jude 1:1 · EN').tap()
  await button(phone, 'Cue in preview').tap()
  await expect.poll(() => textOf(phone, '.preview')).toBe('PREVIEW Jude 1:1 Word Jude 2.1 Jude 1:1')
  // Cueing changes the preview only, and John stays on the screen.
  expect(await onScreen(program)).toContain('John 2.2')
})

test('a stage PIN makes a stage screen, which counts on the clock of the computer and outlives a restart', async ({
  launch,
  device,
}) => {
  const t = translator('it')
  // Launched by hand, since the test quits the program and starts it again.
  const program = await launch()
  await seed(program, { items: [HYMN] })
  const { origin, port } = await startServer(program)
  const timer = { name: 'Sermon', mode: 'countdown', durationMs: 600_000, targetTime: null } as const
  await intend(
    program,
    { type: 'timerCreate', id: 'idle', timer: { ...timer, name: 'Idle' } },
    { type: 'timerCreate', id: 'sermon', timer },
    { type: 'timerStart', id: 'sermon' },
    { type: 'setStageMessage', text: '<b>{timer:idle}' },
    { type: 'selectPreview', itemId: 'hymn', slideIndex: 0 },
    { type: 'goLive' },
  )

  const stage = await device({ locale: 'it-IT' })
  // The device runs 90 seconds ahead. A countdown by its own clock would be a minute and a half
  // off from the one worked out below with the computer's time.
  await stage.clock.install({ time: Date.now() + 90_000 })
  await stage.goto(origin)
  // Five digits, one short of a PIN, so the page asks for the right number of them.
  await enterPin(stage, '12 456')
  await stage.getByText(t('remote.pinDigits')).waitFor()
  await pair(program, stage, origin, 'stage')
  await stage.getByText(t('remoteStage.current')).waitFor()
  expect(stage.url()).toBe(`${origin}/stage`)
  expect(await stage.content()).not.toContain('/cmd/')
  const token = await stage.evaluate(() => localStorage.getItem('qp-stage-token') ?? '')
  // The stage's token is known to the server but does not reach commands, hence 403.
  expect((await ask(port, '/cmd/next', { token, body: {} })).outcome).toBe('403 forbidden_scope')

  const [, running] = (await showState(program)).timers
  // Both sides change every second, so they are compared inside the poll. A reading that straddles
  // a second is tried again.
  await expect
    .poll(async () => (await textOf(stage, '[role=timer]')) === timerDisplay(running!, Date.now()))
    .toBe(true)
  // Markup in the message shows as plain text, while the placeholder becomes the idle timer's
  // 600,000 ms, 10:00.
  expect(await textOf(stage, '.message')).toBe('<b>10:00')
  // Moves the display from the running timer to the idle one. The choice is still there after the
  // reload, as the last timer check shows.
  await stage.getByRole('button').tap()

  // The first answer is held back until the stream has brought a newer slide.
  const release = Promise.withResolvers<void>()
  const fetched = Promise.withResolvers<void>()
  await stage.route('**/state', async (route) => {
    // Fetched before the program moves on, so the held answer still has the first slide. Released
    // after the stream has shown "Second", it must not bring "First" back.
    const response = await route.fetch()
    fetched.resolve()
    await release.promise
    await route.fulfill({ response })
  })
  await stage.reload()
  await fetched.promise
  await intend(program, { type: 'next' })
  await stage.locator('.current', { hasText: 'Second' }).waitFor()
  release.resolve()
  // No await may come between the release and this call, or the request could finish before anyone
  // listens.
  await stage.waitForEvent('requestfinished', (request) => request.url().endsWith('/state'))
  await program.quit()
  await stage.getByText(t('remoteStage.reconnecting')).waitFor()
  expect(await textOf(stage, '.current p')).toBe('Second')
  expect(await textOf(stage, '.timer')).toBe(`IDLE 10:00 ${t('remoteStage.timerOf', { n: 1, total: 2 })}`)

  // The server is not started by hand and no PIN is entered: it comes back with the program, and
  // the stage reconnects by itself.
  await launch()
  await stage.getByText(t('remote.noSlide'), { exact: true }).waitFor({ timeout: 45_000 })
})

test('a browser source as the only output shows video and custom font, and follows no longer than its key', async ({
  program,
  device,
}) => {
  const { operator } = program
  // The answer has to be ready before the call that opens the dialog.
  program.answerDialog(join(ROOT, 'render/fixtures/one-minute.webm'))
  const video = await operator.evaluate(() => window.api.pickMediaFile('video'))
  program.answerDialog(LAN_FONT)
  await operator.evaluate(async () => {
    await window.api.fontsAddFiles()
    const [font] = await window.api.fontsGet()
    const themes = await window.api.getThemes()
    await window.api.saveThemes(themes.map((theme) => ({ ...theme, fontFamily: `"${font?.family}"` })))
  })
  const clip = { id: 'clip', label: '', lines: [], kind: 'video', mediaPath: video?.hash ?? '' } as const
  await seed(program, { items: [{ ...HYMN, slides: [...HYMN.slides.slice(0, 1), { ...clip, lines: [] }] }] })
  await saveOutputs(program, [output('web', { target: 'browser' })])
  const { origin, port } = await startServer(program)
  await intend(program, { type: 'selectPreview', itemId: 'hymn', slideIndex: 0 }, { type: 'goLive' })
  // Reads the key afresh on each call, because saving the outputs further down replaces it.
  const readKey = () =>
    operator.evaluate(async () => (await window.api.outputsGet()).outputs[0]?.browser?.token)
  const key = await readKey()

  const pages = [await device({ isMobile: false }), await device({ isMobile: false })]
  for (const [index, page] of pages.entries()) {
    // Not awaited here: the wait must begin before the page loads, or the font's response could be
    // missed.
    const font = page.waitForResponse(/\/output\/web\/font\//)
    // The second page has a slash before the query, and both forms of the address must work.
    await page.goto(`${origin}/output/web${index ? '/' : ''}?k=${key}`)
    await expect.poll(() => textOf(page, 'body')).toBe('First')
    expect((await (await font).body()).equals(readFileSync(LAN_FONT))).toBe(true)
  }
  await intend(program, { type: 'next' })
  // Holds only once the video has moved past zero, so a clip that is loaded but stands still does
  // not pass.
  for (const page of pages) await page.waitForFunction(() => document.querySelector('video')?.currentTime)

  await operator.evaluate(() => window.api.remoteStop())
  expect(await onProgram(program)).toBe('hymn1 off air')
  // The same port again, so the open pages find the server at the address they have.
  await operator.evaluate((it) => window.api.remoteStart(it), port)
  expect(await onProgram(program)).toBe('hymn1 live')

  // Listens before the key changes. The open page still uses the old key and must be turned away
  // with 401.
  const refused = pages[0]?.waitForResponse((response) => response.status() === 401, { timeout: 45_000 })
  await operator.evaluate(async () => {
    const { outputs } = await window.api.outputsGet()
    await window.api.outputsSave(outputs.map((it) => ({ ...it, browser: { alpha: false, token: '' } })))
  })
  await refused
  expect((await ask(port, `/output/web?k=${await readKey()}`)).outcome).toBe('200')
  expect(program.log).not.toContain(key)
})

test('in every language, no button of a small phone takes a second line or loses a letter', async ({
  program,
  device,
}) => {
  await seed(program, { items: [HYMN] })
  const { origin } = await startServer(program)
  for (const locale of LOCALES) {
    const t = translator(locale)
    const phone = await device({ locale })
    await pair(program, phone, origin)
    await button(phone, t('remote.tabSearch')).tap()
    await phone.locator('.row').first().press('Enter')
    await phone.getByRole('dialog').waitFor()
    // Measured while the sheet is open, since Escape takes its buttons away.
    const inSheet = await misfits(phone)
    await phone.keyboard.press('Escape')
    await button(phone, t('remote.tabLive')).tap()
    await button(phone, t('remote.goLive')).waitFor()
    // Both lists are compared at once, so a failure names the labels that do not fit.
    expect([...inSheet, ...(await misfits(phone))]).toEqual([])
    await phone.close()
  }
})

/*
 * Drives a running program through its remote channels: phone pages, HTTP commands with a key, OSC
 * datagrams and MIDI messages. A test seeds a show, sends input from outside the operator window,
 * and reads the effect back from the output page, the show state or the stored data. Effects
 * arrive some time after the input, so they are mostly polled. Where nothing must happen, a later
 * command with a visible effect marks the point at which the check means something.
 */
import { exec } from 'node:child_process'
import { createSocket } from 'node:dgram'
import { globSync, readFileSync } from 'node:fs'
import { connect, createServer } from 'node:net'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { toBuffer } from 'osc-min'
import type { Locator } from 'playwright'
import { expect, onTestFinished } from 'vitest'
import { ask, freePort, send } from '../src/main/remote/lan.fixture.ts'
import { button, hasFocus, openSettings } from './controls.ts'
import { hold, HYMN, onProgram, test } from './lan.ts'
import { onScreen, putOnAir, reload, seed, showState, tamper } from './operator.ts'
import { enterPin, pair, startServer } from './phone.ts'
import type { Program } from './program.ts'
import { song, storedTitles } from './service.ts'

/**
 * The button's name goes on after the dot, so only its beginning is matched. The returned locator
 * is looked up afresh on each use and still works after the popover was closed and opened again.
 */
async function openPopover({ operator }: Program): Promise<Locator> {
  await button(operator, /^Phone remote · /).click()
  return operator.getByRole('dialog', { name: 'Phone remote' })
}

/**
 * A Buffer goes out byte for byte, which allows a damaged packet; anything else is encoded first.
 * UDP gives no answer, so a caller has to poll for the effect.
 */
function oscSender(port: number): (packet: Parameters<typeof toBuffer>[0] | Buffer) => void {
  const socket = createSocket('udp4')
  onTestFinished(() => void socket.close())
  return (packet) => socket.send(Buffer.isBuffer(packet) ? packet : toBuffer(packet), port, '127.0.0.1')
}

const newKey = async ({ operator }: Program) =>
  (await operator.evaluate(() => window.api.remoteCreateApiKey('Panel'))).token

test('a phone pairs with the PIN of a server that was left on, runs the show, and is revoked', async ({
  launch,
  device,
}) => {
  const first = await launch()
  // Thirty lines spread the verse over several slides, which pushes the chorus to an index above
  // 1.
  const longVerse = Array.from(
    { length: 30 },
    (_, line) => `Line ${line} of a verse that needs several pages`,
  )
  await seed(first, {
    items: [HYMN],
    songs: [song('long', 'Long Song', { Verse: longVerse, Chorus: ['Hallelujah'] })],
  })
  const { origin } = await startServer(first)
  // The second launch relies on what this run stored: the songs, the order, and a server that was
  // left on.
  await first.close()

  const program = await launch()
  const popover = await openPopover(program)
  // Nothing starts the server in this run. The same address shows that it came back by itself.
  await button(popover, `Copy the address ${origin}`).waitFor()
  const phone = await device()
  await phone.goto(origin)
  await enterPin(phone, 'abcdef')
  await phone.getByPlaceholder('Device name').fill('Anna')
  await enterPin(phone, await popover.getByLabel('Pairing PIN').innerText())
  await popover.getByText('Anna').waitFor()
  await program.operator.keyboard.press('Escape')

  await button(phone, 'Next').tap()
  // With nothing on air, Next only cues. Once "First" is live, the same button moves the output
  // itself on to "Second".
  await phone.locator('.preview[data-tally=cue]').waitFor()
  await button(phone, 'Go live').tap()
  await expect.poll(() => onScreen(program)).toBe('First')
  await button(phone, 'Next').tap()
  await expect.poll(() => onScreen(program)).toBe('Second')

  await button(phone, 'Search').tap()
  await phone.getByRole('searchbox').fill('hallelujah')
  await button(phone, /^Long Song/).tap()
  await button(phone, 'Chorus').tap()
  await button(phone, 'Cue in preview').tap()
  await phone.getByText('In preview: Long Song').waitFor()
  // Index 0 and 1 are still pages of the verse, so a jump that counted sections instead of slides
  // would fail here.
  expect((await showState(program)).preview?.slideIndex).toBeGreaterThan(1)
  await button(phone, /^Take/).tap()
  await expect.poll(() => onScreen(program)).toBe('Hallelujah')
  await hold(button(phone, 'Clear / Stop'), () => expect.poll(() => onProgram(program)).toBe('null off air'))

  await button(await openSettings(program.operator, 'Phone remote'), 'Revoke').click()
  await phone.getByText('Pairing expired or revoked. Enter a new PIN.').waitFor()
  // The message alone would not show that the phone has dropped its token.
  expect(await phone.evaluate(() => localStorage.getItem('qp-remote-token'))).toBeNull()
  await program.operator.keyboard.press('Escape')
  await (await openPopover(program)).getByLabel('Pairing PIN').waitFor()
  // `count()` does not wait, so a zero means something only because the PIN was awaited first, in
  // a popover that is drawn.
  expect(await popover.getByText('Anna').count()).toBe(0)
})

test('a taken port is explained; "Connect a phone" opens the network, and the window says so after a stop', async ({
  program,
}) => {
  const { port: taken } = await startServer(program)
  // Starting and stopping once yields a port number that the program has just given up, which the
  // blocker can then occupy.
  await program.operator.evaluate(() => window.api.remoteStop())
  const blocker = createServer().listen(taken, '127.0.0.1')
  onTestFinished(() => void blocker.close())
  const popover = await openPopover(program)
  await button(popover, 'Advanced').click()
  const port = popover.getByLabel('Port')
  await port.fill('80')
  // Port 80 is turned down in the form, before anything tries to listen on it.
  expect(await button(popover, 'Connect a phone').isDisabled()).toBe(true)
  await port.fill(String(taken))
  await button(popover, 'Start server').click()
  await popover.getByText(`Port ${taken} is already in use`).waitFor()

  const free = await freePort()
  await port.fill(String(free))
  await button(popover, 'Connect a phone').click()
  await popover.getByRole('radio', { name: 'Stage display' }).click()
  const status = () => program.operator.evaluate(() => window.api.remoteStatus())
  // `lan` comes from "Connect a phone" and `pinScope` from the radio button, so both choices must
  // have reached the running server.
  await expect.poll(status).toMatchObject({ port: free, lan: true, pinScope: 'stage' })
  const { urls, pin = '' } = await status()
  await popover.getByText(pin).waitFor()
  // Each address that the server reports needs an image of its own, and the stage choice adds
  // `/stage` to it.
  for (const url of urls) await popover.getByAltText(`${url}/stage`).waitFor()

  // The key press leaves the focus on a button that goes away with the server. The popover has to
  // take the focus over, or keyboard use would end there.
  await button(popover, 'Stop server').press('Enter')
  await hasFocus(popover)
  await expect
    .poll(() => program.operator.evaluate(() => window.api.getSettings()))
    .toMatchObject({ remoteEnabled: false, remotePort: free })
  // After a reload the window knows only what was stored, so the network choice must have outlived
  // the stop.
  await reload(program)
  expect(
    await (await openSettings(program.operator, 'Phone remote')).getByLabel('Local network').isChecked(),
  ).toBe(true)
})

test('the shown command line and an OSC button each make one step, and no secret is written down', async ({
  program,
}) => {
  await putOnAir(program, HYMN)
  await startServer(program)
  await reload(program)
  const settings = await openSettings(program.operator, 'External control')
  await button(settings, 'Create key').click()
  // `allInnerTexts` does not wait, hence the wait for the key first. The first code element holds
  // the key, the second the command line.
  const [token = '', line = ''] = await settings
    .getByText(/qpd_/)
    .first()
    .waitFor()
    .then(() => settings.locator('code').allInnerTexts())
  // The line runs in a real shell, as if pasted. `no_proxy` keeps a proxy from the machine's
  // environment out of a local request.
  const { stdout } = await promisify(exec)(line, { env: { ...process.env, no_proxy: '*' } })
  expect(stdout).toBe('{"ok":true}')
  expect(await onProgram(program)).toBe('hymn1 live')

  const port = await freePort()
  // With port 54321 the field is given "x543219" and must end up as 54321: the letter is dropped
  // and the sixth digit cut off.
  await settings.getByLabel('UDP port').fill(`x${port}9`)
  await settings.getByLabel('Listen for OSC').click()
  await settings.getByText(`Listening on UDP port ${port}.`).waitFor()
  const osc = oscSender(port)
  // A button sends 1 when pressed and 0 when released. The show stands at slide 1, and the press
  // takes it back to slide 0.
  for (const value of [1, 0]) osc({ address: '/orvanta/prev', args: [value] })
  osc({ address: '/orvanta/black', args: [1] })
  await expect.poll(() => onProgram(program)).toBe('hymn0 black')

  const { pin = '' } = await program.operator.evaluate(() => window.api.remoteStatus())
  // Quitting comes before the search, so that the files and the log have their final content.
  await program.quit()
  const files = globSync('**/*.sqlite*', { cwd: program.userDataDir })
  // Without this, an empty list would let the loop below pass with nothing searched.
  expect(files).toContain('orvanta.sqlite')
  for (const file of files) expect(readFileSync(join(program.userDataDir, file)).includes(token)).toBe(false)
  // The word boundaries keep a longer number that happens to contain the PIN from counting as a
  // find.
  expect(program.log).not.toMatch(new RegExp(`${token}|\\b${pin}\\b`))
})

test('a hostile network moves no slide, and keeps neither the phone, the operator nor the last backup waiting', async ({
  program,
  device,
}) => {
  await putOnAir(program, HYMN)
  const { origin, port } = await startServer(program)
  // TCP and UDP ports are counted separately, so OSC can listen on the number that the HTTP server
  // already holds.
  await program.operator.evaluate((it) => window.api.oscConfigure({ enabled: true, port: it }), port)
  const phone = await device()
  await pair(program, phone, origin)
  const token = await newKey(program)

  // This request stops in the middle of a header, and the event stream below is not read. Both
  // stay open until the program quits. The empty error handlers keep a reset connection from
  // ending the test run.
  const halfSent = connect(port, '127.0.0.1').on('error', () => undefined)
  halfSent.write('POST /cmd/next HTTP/1.1\r\nHo')
  const neverRead = await send(port, '/events', { token })
  neverRead.on('error', () => undefined)
  const osc = oscSender(port)
  const bundle = (address: string, length: number) => ({
    timetag: new Date(0),
    elements: Array.from({ length }, () => ({ address })),
  })
  // Only the last of three messages is cut short, yet the two whole ones must not run either:
  // slide 0 is expected below.
  osc(Buffer.from(toBuffer(bundle('/orvanta/next', 3)).buffer).subarray(0, -4))
  osc(bundle('/orvanta/first', 300))
  const attempts = await Promise.all([
    ask(port, '/cmd/next', { token, body: {}, headers: { Host: `evil.example:${port}` } }),
    ask(port, '/cmd/next', { token, body: {}, headers: { Origin: 'http://evil.example' } }),
    ask(port, '/cmd/next', { token, body: '{}'.padEnd(65_537) }),
    ...Array.from({ length: 15 }, () => ask(port, '/pair', { body: { pin: 'guess!' } })),
  ])
  // Listing the outcomes that are not 4xx makes a failure show which ones got through.
  expect(attempts.filter(({ outcome }) => !outcome.startsWith('4'))).toEqual([])
  // OSC sends no reply. Once this message has arrived, the datagrams sent before it have had their
  // turn, and the slide can be checked.
  osc({ address: '/orvanta/set-stage-message', args: ['Over'] })
  await expect.poll(async () => (await showState(program)).stageMessage).toBe('Over')
  expect(await onProgram(program)).toBe('hymn0 live')

  // The phone was paired before the run of bad PINs and must still be obeyed after it.
  await button(phone, 'Next').tap()
  await expect.poll(() => onScreen(program)).toBe('Second')
  await program.operator.keyboard.press('Space')
  await expect.poll(() => onScreen(program)).toBe('Third')
  // Exit code 0 is required although two connections are still hanging.
  expect(await program.quit()).toBe(0)
  expect(globSync('backups/*.sqlite', { cwd: program.userDataDir })).not.toEqual([])
})

test('two requests share one item, and none touches a running order that could not be read', async ({
  program,
}) => {
  // One chapter with one verse: chapter index 0 exists and index 1 does not, which the last
  // request below relies on.
  const books = [{ name: 'John', short: '', chapters: [['In the beginning']] }]
  await program.operator.evaluate(
    (it) => window.api.saveBible({ id: 'b', name: 'B', abbreviation: '', books: it }),
    books,
  )
  await seed(program, { items: [HYMN] })
  const { port } = await startServer(program)
  const token = await newKey(program)
  const present = async (mode: string, chapter = 0) =>
    (
      await ask(port, '/cmd/present-verse', {
        token,
        body: { bibleId: 'b', book: 0, chapter, from: 0, to: 0, mode },
      })
    ).outcome
  const titles = () => storedTitles(program.operator)

  program.allowError(/service_items|Failed to load data/)
  tamper(program, 'ALTER TABLE service_items RENAME TO hidden')
  await reload(program)
  // The table is whole again, but the window loaded without it. Adding a verse now could replace
  // an order that the window has not read, so the answer must be 409.
  tamper(program, 'ALTER TABLE hidden RENAME TO service_items')
  expect(await present('add')).toBe('409 not-ready')

  await reload(program)
  // Sent together, "cue" and "live" ask for the same verse at the same time. Both succeed, and the
  // order gains one item, not two.
  expect(await Promise.all([present('cue'), present('live'), present('add', 1)])).toEqual([
    '200',
    '200',
    '409 unknown-slide',
  ])
  expect(await titles()).toEqual([HYMN.title, 'John 1:1'])
})

/** Runs in the operator page: one pad, which plays the bytes of every "pad" event. */
function plugInPad(): void {
  // The page receives this function as source text, so it can use nothing from the module around
  // it.
  const pad = Object.assign(new EventTarget(), { id: 'in', name: 'Pad' })
  const access = Object.assign(new EventTarget(), { inputs: new Map([['in', pad]]) })
  // The browser's method fails when called without its `navigator`, hence `bind`.
  const request = navigator.requestMIDIAccess.bind(navigator)
  navigator.requestMIDIAccess = async (options) => {
    // Leaves a trace that the test can read: no attribute means that nobody has asked for MIDI
    // yet.
    document.documentElement.dataset.midi = JSON.stringify(options)
    // The program's own refusal counts; a machine without MIDI does not.
    await request(options).catch((error: Error) => error.name === 'NotAllowedError' && Promise.reject(error))
    return access as unknown as MIDIAccess
  }
  window.addEventListener('pad', (event) => {
    const data = Uint8Array.from((event as CustomEvent<number[]>).detail)
    pad.dispatchEvent(Object.assign(new Event('midimessage'), { data }))
  })
}

test('a MIDI control is learnt without firing, and then runs its command once for each press', async ({
  program,
}) => {
  const { operator } = program
  // An init script runs only in pages loaded after it was added, so this comes before the show is
  // set up.
  await operator.addInitScript(plugInPad)
  await putOnAir(program, HYMN)
  const play = (...bytes: number[]) =>
    operator.evaluate((detail) => window.dispatchEvent(new CustomEvent('pad', { detail })), bytes)
  const asked = () => operator.locator('html').getAttribute('data-midi')
  const stored = () => operator.evaluate(async () => (await window.api.getSettings()).midiBindings)

  const settings = await openSettings(program.operator, 'External control')
  expect(await asked()).toBeNull()
  await button(settings, 'Learn a control').click()
  await settings.getByText('Connected: Pad').waitFor()
  expect(await asked()).toBe('{"sysex":false}')
  // 144 is a note-on on channel 1, followed by note 60 and velocity 100, hence "Note 60 · ch 1"
  // below.
  await play(144, 60, 100)
  await button(settings, 'Note 60 · ch 1').click()
  await play(144, 60, 100)
  await button(settings, 'Learn a control').click()
  // 179 is a control change on channel 4, for controller 64 with value 127.
  await play(179, 64, 127)
  await button(settings, /^Command/)
    .last()
    .click()
  await operator.getByRole('option', { name: 'Clear Text' }).click()
  // The array must match in length too, so playing note 60 twice has left one binding.
  await expect
    .poll(stored)
    .toMatchObject([{ cmd: 'next' }, { cmd: 'clear-layer', payload: { layer: 'slide' } }])
  expect(await onProgram(program)).toBe('hymn0 live')

  await button(settings, 'CC 64 · ch 4').click()
  await button(settings, 'Remove').last().click()
  await play(144, 60, 100)
  // A note-on with velocity 0 is a release. The pair makes one press and must move the show by one
  // slide.
  await play(144, 60, 0)
  expect(await onProgram(program)).toBe('hymn1 live')
  expect(await stored()).toHaveLength(1)
})

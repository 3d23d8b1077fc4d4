/*
 * Tests the host runtime beneath the program with a small demo app in place of the real one. Most
 * steps send a function to the demo's main process, where it uses the Electron interface,
 * registers handlers or adds notes to a shared list. The test then polls that list, or looks at
 * windows and processes from outside. Requests travel through the operator page, so that page has
 * to be alive for them. The last tests end the program in several ways and check what is left of
 * it.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect } from 'vitest'
import { test as base } from './fixture.ts'
import type { Demo } from './fixtures/demo/main.ts'
import { PROJECTOR, type Program } from './program.ts'

declare const demo: { invoke(channel: string, ...args: unknown[]): Promise<unknown> }

const appDir = join(import.meta.dirname, 'fixtures', 'demo')
/**
 * Replaces just the program of the base fixtures. The check for unexpected errors and the shared
 * data directory still apply.
 */
const test = base.extend<{ program: Program }>({
  program: async ({ launch }, provide) => provide(await launch({ appDir })),
})

/** Runs `code` in the demo's main process. It travels as source, so it uses nothing outside itself. */
const inMain = <A>({ operator }: Program, code: (demo: Demo, argument: A) => unknown, argument?: A) =>
  operator.evaluate(
    ([source, value]) => demo.invoke('run', source, value),
    [String(code), argument as unknown],
  )

/**
 * Returns a function, so that a poll can ask for the list anew each time.
 */
const seen = (program: Program) => () => inMain(program, (main) => main.seen)

/**
 * Asked over the DevTools connection, so it has to be read while the browser lives. Without a
 * browser process the result is NaN, which isRunning reports as not running.
 */
async function browserPid({ devtools }: Program): Promise<number> {
  const { processInfo } = await devtools.send('SystemInfo.getProcessInfo')
  return processInfo.find(({ type }) => type === 'browser')?.id ?? Number.NaN
}

function isRunning(pid: number): boolean {
  try {
    // Signal 0 is never delivered. It throws if there is no such process.
    process.kill(pid, 0)
    // In a container nobody may reap an orphan, and it stays listed as a zombie.
    return process.platform !== 'linux' || !readFileSync(`/proc/${pid}/stat`, 'utf8').includes(') Z')
  } catch {
    return false
  }
}

test('requests carry what Electron carries, name their sender, and fail in its words', async ({
  program,
}) => {
  await inMain(program, ({ electron: { ipcMain } }) => {
    ipcMain.handle('echo', ({ sender, senderFrame }, ...args: unknown[]) => ({
      args,
      from: [sender.id, senderFrame?.url, senderFrame?.parent],
    }))
    // The page sends a view that starts at the second of the bytes 1, 2, 3. The sum is 5 only if
    // the view's own part travels, not the whole buffer behind it.
    ipcMain.handle('sum', (_event, bytes: Uint8Array) => bytes.reduce((sum, byte) => sum + byte, 0))
    ipcMain.handle('large', () => Buffer.alloc(80_000_001, 7).subarray(1))
    ipcMain.handle('fail', () => Promise.reject(new TypeError('Invalid deck')))
  })
  const { operator } = program

  // Plain JSON would lose undefined, NaN, the bytes and the date. The object with a $kind of its
  // own must come back as the ordinary object it is.
  const args = [
    undefined,
    null,
    Number.NaN,
    { a: undefined, b: ['bytes', '😀\0'] },
    { $kind: 'date', content: [undefined] },
    Uint8Array.of(0, 255),
    new Date(5),
  ]
  // The strict comparison also tells a property that is undefined from one that is absent.
  expect(await operator.evaluate((values) => demo.invoke('echo', ...values), args)).toStrictEqual({
    args,
    from: [1, operator.url(), null],
  })
  expect(await operator.evaluate(() => demo.invoke('sum', Uint8Array.of(1, 2, 3).subarray(1)))).toBe(5)
  expect(
    await operator.evaluate(async () => {
      // Length and last byte are enough, and they spare the test the transfer of 80 million bytes.
      const bytes = (await demo.invoke('large')) as Uint8Array
      return [bytes.length, bytes.at(-1)]
    }),
  ).toEqual([80_000_000, 7])

  await expect(operator.evaluate(() => demo.invoke('fail'))).rejects.toThrow(
    "Error invoking remote method 'fail': TypeError: Invalid deck",
  )
  await expect(inMain(program, ({ electron }) => electron.app.getGPUFeatureStatus())).rejects.toThrow(
    'app.getGPUFeatureStatus is not part of the host runtime',
  )
  program.allowError('Error occurred in handler')
})

test('errors of pages and of the main process are noticed', async ({ program }) => {
  await program.operator.evaluate(() => {
    console.warn('harmless')
    console.error('logged in the page')
    void Promise.reject(new Error('thrown in the page'))
  })
  // Without "void" the rejection would become the answer to the request and would not go
  // unhandled.
  await inMain(program, () => void Promise.reject(new Error('thrown in main')))

  await expect
    .poll(() => program.unexpectedErrors().map((text) => /\w+ in (the page|main)/.exec(text)?.[0]))
    .toEqual(['logged in the page', 'thrown in the page', 'thrown in main'])
  // Allowed after the poll, because an allowed error no longer appears among the unexpected ones.
  program.allowError(/ in (the page|main)/)
})

test('a hidden window draws, covers a screen and hides again', async ({ program }) => {
  await inMain(
    program,
    ({ open }) => void open('output', { show: false, webPreferences: { backgroundThrottling: false } }),
  )
  const output = await program.output()
  expect((await program.windowOf(output)).state).toBe('minimized')
  // The frame callback settles the promise, so this would hang if the minimized window did not
  // draw.
  await output.evaluate(() => new Promise(requestAnimationFrame))

  const { label: _label, ...bounds } = PROJECTOR
  // The operator's window comes first in the list, so the second is the output.
  await inMain(
    program,
    ({ windows: [, window] }, area) => {
      window?.setBounds(area)
      window?.showInactive()
      window?.setFullScreen(true)
    },
    bounds,
  )
  await expect.poll(() => program.windowOf(output)).toMatchObject({ ...bounds, state: 'fullscreen' })
  await expect.poll(() => output.evaluate(() => [innerWidth, innerHeight])).toEqual([1920, 1080])

  await inMain(program, ({ windows: [, window] }) => {
    window?.setFullScreen(false)
    window?.hide()
  })
  await expect.poll(() => program.windowOf(output)).toMatchObject({ state: 'minimized' })
})

test('screens come and go, and a moved window is found on its new screen', async ({ program }) => {
  await inMain(program, ({ electron: { screen }, windows: [window], seen: notes }) => {
    screen.on('display-added', (_event, { label, bounds }) => notes.push(`added ${label} at ${bounds.x}`))
    screen.on('display-removed', (_event, { label }) => notes.push(`removed ${label}`))
    // The display is chosen by how much of the window lies on it. With its left edge at 1500 the
    // window begins 100 before the projector, yet most of it is on the projector.
    window?.on('move', () => notes.push(`on ${screen.getDisplayMatching(window.getBounds()).label}`))
  })
  await program.unplug(PROJECTOR)
  await expect.poll(seen(program)).toEqual(['removed Projector'])
  await program.plug(PROJECTOR)
  await expect.poll(seen(program)).toHaveLength(2)
  await program.moveOperatorTo({ x: 1500, y: 0 })
  await expect.poll(seen(program)).toEqual(['removed Projector', 'added Projector at 1600', 'on Projector'])
})

test('a close can be refused, and a crash takes one page only', async ({ program }) => {
  await inMain(program, ({ open, seen: notes }) => {
    const window = open('output')
    // Refuses the first close and no later one. The refused page is loaded again, hence the second
    // "loaded" below.
    window.once('close', (event) => event.preventDefault())
    window.on('closed', () => notes.push('closed'))
    window.webContents.on('did-finish-load', () => notes.push('loaded'))
    window.webContents.on('render-process-gone', (_event, { reason }) => notes.push(reason))
  })
  await expect.poll(seen(program)).toEqual(['loaded'])
  await (await program.output()).close()
  await expect.poll(seen(program)).toEqual(['loaded', 'loaded'])

  await program.crash(await program.output())
  await expect.poll(seen(program)).toContain('crashed')
  // The request goes through the operator page, so it also shows that this page outlived the
  // crash.
  await inMain(program, ({ windows }) => windows[1]?.close())
  await expect.poll(seen(program)).toEqual(['loaded', 'loaded', 'crashed', 'closed'])
})

test('an offscreen page paints premultiplied BGRA, on change and when asked', async ({ program }) => {
  await inMain(program, ({ open, seen: notes }) => {
    // The size is set in here because the function travels as source and cannot see the test's
    // variables.
    const size = { width: 1920, height: 1080 }
    const offscreen = open('output', {
      ...size,
      backgroundColor: '#00000000',
      webPreferences: { offscreen: true },
    })
    offscreen.setContentSize(size.width, size.height)
    const { webContents } = offscreen
    void webContents.loadURL(
      'data:text/html,<div style="position:fixed;inset:0 0 50%;background:rgb(0 64 128/.5)">',
    )
    webContents.on('paint', (_event, _area, image) => {
      const pixels = image.toBitmap()
      // Each paint replaces the note, so the poll sees the latest picture however many came
      // before.
      notes[0] = { ...image.getSize(), first: [...pixels.subarray(0, 4)], last: [...pixels.subarray(-4)] }
    })
  })
  // Half opacity makes alpha 128 and halves the colours: blue 128 to 64, green 64 to 32, red 0.
  // The last pixel is in the uncovered lower half and stays fully transparent.
  const painted = [{ width: 1920, height: 1080, first: [64, 32, 0, 128], last: [0, 0, 0, 0] }]
  await expect.poll(seen(program)).toEqual(painted)

  await inMain(program, ({ windows, seen: notes }) => {
    // With the list emptied and the page unchanged, the next note can come only from the paint
    // that is asked for here.
    notes.length = 0
    windows[1]?.webContents.invalidate()
  })
  await expect.poll(seen(program)).toEqual(painted)
})

test('a custom scheme serves byte ranges that a player can seek in', async ({ program }) => {
  await inMain(program, ({ electron: { protocol }, seen: notes }) => {
    // An hour of eight-bit sound at 8 kHz.
    const wav = Buffer.alloc(44 + 3600 * 8000)
    wav.write(
      'RIFF\xff\xff\xff\x7fWAVEfmt \x10\0\0\0\x01\0\x01\0\x40\x1f\0\0\x40\x1f\0\0\x01\0\x08\0data',
      'latin1',
    )
    // The size of the sound is the file without its 44 bytes of header: 3600 seconds of 8000
    // bytes, or 28,800,000.
    wav.writeUInt32LE(wav.length - 44, 40)
    protocol.handle('media', ({ url, headers }) => {
      const start = Number(/\d+/.exec(headers.get('range') ?? '')?.[0])
      // Notes a request only if it starts beyond the first byte, as one for the sound at 3500
      // seconds does, some 28,000,000 bytes in.
      if (start > 0) notes[0] = url
      const range = `bytes ${start}-${wav.length - 1}/${wav.length}`
      return new Response(wav.subarray(start), { status: 206, headers: { 'content-range': range } })
    })
  })
  const outcome = await program.operator.evaluate(
    () =>
      new Promise((resolve) => {
        const audio = Object.assign(new Audio(), { crossOrigin: 'anonymous', src: 'media://local/hour' })
        audio.addEventListener('loadedmetadata', () => (audio.currentTime = 3500))
        audio.addEventListener('seeked', () => resolve(audio.currentTime))
        // An error resolves too, so a failure shows its message and not just a timeout.
        audio.addEventListener('error', () => resolve(audio.error?.message))
      }),
  )
  expect(outcome).toBe(3500)
  expect(await seen(program)()).toEqual(['media://local/hour'])
})

test('file dialogs take the prepared answers in order, and are cancelled without one', async ({
  program,
}) => {
  // Each call prepares one answer, which may hold several paths. The third dialog below finds none
  // left.
  program.answerDialog('/a.png', '/b.png')
  program.answerDialog('/usage.csv')
  const answers = await inMain(program, async ({ electron: { dialog }, windows: [window] }) => [
    await dialog.showOpenDialog(window!, { title: 'Images' }),
    await dialog.showSaveDialog({ title: 'Export' }),
    await dialog.showOpenDialog({ title: 'More' }),
  ])
  expect(answers).toEqual([
    { canceled: false, filePaths: ['/a.png', '/b.png'] },
    { canceled: false, filePath: '/usage.csv' },
    { canceled: true, filePaths: [] },
  ])
  expect(program.dialogs.map(({ title }) => title)).toEqual(['Images', 'Export', 'More'])
})

test('a killed program leaves no browser and no lock behind', async ({ launch, userDataDir }) => {
  // Longer than the path of a socket may be.
  const options = { appDir, userDataDir: join(userDataDir, 'long'.repeat(50)) }
  const first = await launch(options)
  // Read before the kill, since afterwards nobody is left to ask.
  const browser = await browserPid(first)
  expect(isRunning(browser)).toBe(true)
  await first.kill()

  // Starts on the directory of the killed program, where a leftover lock would stand in its way.
  const second = await launch(options)
  await expect.poll(() => isRunning(browser)).toBe(false)
  // The second instance ends with 0 after handing its link to the running one, where it appears in
  // the list.
  expect(await second.launchSecondInstance('demo://link')).toBe(0)
  await expect.poll(seen(second)).toEqual(['demo://link'])
})

// Each row has a name, a way to end the program and the exit code expected. The negative process
// id signals the whole group, as a terminal does on Ctrl+C.
test.for<[string, (program: Program) => unknown, number]>([
  ['SIGTERM', ({ pid }) => process.kill(pid, 'SIGTERM'), 0],
  ['Ctrl+C', ({ pid }) => process.kill(-pid, 'SIGINT'), 0],
  ['closing the last window', ({ operator }) => operator.close(), 0],
  ['the death of the browser', async (program) => process.kill(await browserPid(program), 'SIGKILL'), 1],
])('%s quits in order', async ([, end, code], { program }) => {
  const browser = await browserPid(program)
  if (code !== 0) program.allowError('The browser ended unexpectedly')
  await end(program)
  expect(await program.exited).toBe(code)
  // Required in all four cases, so the app gets to finish its work even when the browser has died
  // under it.
  expect(program.log).toContain('saved')
  expect(isRunning(browser)).toBe(false)
})

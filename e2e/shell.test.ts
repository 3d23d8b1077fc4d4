/*
 * Runs the program from launch to exit and checks what the operator, the projector and the disk
 * each see of it. Tests send keys, clicks or intents through the operator page, then poll the
 * output, since a change arrives there some time after the request. Those about saving, quitting
 * and startup failures go on to the user data directory, exit codes and the log. The two failures
 * at startup use a bare process, because there the exit itself is the result.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { expect } from 'vitest'
import type { Intent } from '#core/show/intent.ts'
import { button, dialog } from './controls.ts'
import { test } from './fixture.ts'
import { intend, loaded, onScreen, runFromPalette, sendIntent, showState } from './operator.ts'
import { ProgramProcess } from './program-process.ts'
import { OPERATOR_SCREEN, type Program, PROJECTOR } from './program.ts'

async function sampleOnAir(program: Program): Promise<void> {
  await loaded(program)
  await runFromPalette(program, 'amazing')
  await program.operator.keyboard.press('Enter')
  await expect.poll(() => onScreen(program)).toMatch(/Amazing grace/)
}

/**
 * `using` closes the database when the function returns, also when the query throws. The read-only
 * mode keeps the check from altering the file it examines.
 */
function songTitlesIn(file: string): unknown[] {
  using db = new DatabaseSync(file, { readOnly: true })
  return db
    .prepare('SELECT title FROM songs')
    .all()
    .map(({ title }) => title)
}

test('a new library runs its sample on the projector from the keyboard', async ({ program }) => {
  const { keyboard } = program.operator
  await sampleOnAir(program)
  const output = await program.output()
  await expect.poll(() => program.windowOf(output)).toMatchObject({ x: PROJECTOR.x, state: 'fullscreen' })

  await keyboard.press('Space')
  await expect.poll(() => onScreen(program)).toMatch(/^I once was lost/)
  await keyboard.press('b')
  await expect
    .poll(() => program.operator.getByRole('banner').getByRole('status').textContent())
    .toBe('Output status: BLACK')
  await keyboard.press('Shift+Escape')
  await expect.poll(() => program.windowOf(output)).toMatchObject({ state: 'minimized' })

  // The output was minimized just before, so this also covers starting again from a chosen slide.
  await program.operator.getByRole('button', { name: /^Slide 5:/ }).dblclick()
  await expect.poll(() => onScreen(program)).toMatch(/^Through many dangers/)
})

test('nothing goes on air without a screen, and a wrong request changes nothing', async ({ launch }) => {
  const program = await launch({ screens: [OPERATOR_SCREEN] })
  await loaded(program)
  const timer = { name: '', mode: 'countup', durationMs: 0, targetTime: null } as const
  await intend(program, { type: 'timerCreate', id: 't', timer })
  // Taken after the timer exists, so the revision compared at the end covers just the requests
  // that follow.
  const { rev } = await showState(program)

  const toAir: Intent[] = [
    { type: 'goLive' },
    { type: 'black' },
    { type: 'standby' },
    { type: 'timerShow', id: 't' },
  ]
  // The requests go one at a time, and each must be refused for the missing screen.
  for (const intent of toAir)
    expect(await sendIntent(program, intent)).toEqual({ ok: false, error: 'no-second-display' })
  // Turning black off puts nothing on air, so it is accepted without a second screen. It leaves
  // the revision as it was too.
  expect(await sendIntent(program, { type: 'black', on: false })).toEqual({ ok: true })
  // This timer id is refused as malformed, not for the missing screen, so the form of an intent is
  // judged before the displays are.
  expect(await sendIntent(program, { type: 'timerShow', id: '../t' })).toEqual({
    ok: false,
    error: 'invalid-intent',
  })

  program.allowError('Invalid playlist')
  const { operator } = program
  await expect(operator.evaluate(() => window.api.presentationSetPlaylist(null as never))).rejects.toThrow(
    'Invalid playlist',
  )
  expect(await showState(program)).toMatchObject({ rev })

  await program.plug(PROJECTOR)
  // The new screen may take a moment to be noticed, so going live is requested again until it is
  // accepted.
  await expect.poll(() => sendIntent(program, { type: 'goLive' })).toEqual({ ok: true })
})

test('what was saved is there after a power cut, and the standby screen goes on air by itself', async ({
  launch,
}) => {
  const first = await launch()
  await loaded(first)
  // Each save is awaited, so all three are confirmed before the process is killed. The item refers
  // to the macro by the id "m".
  await first.operator.evaluate(async () => {
    const { api } = window
    const slides = [{ id: 's', label: 'Verse', lines: ['Kept through the night'] }]
    await api.macrosSave([
      { id: 'm', name: '', color: 'slate', actions: [{ type: 'setMessage', text: 'Welcome' }] },
    ])
    await api.saveService([{ id: 'one', type: 'song', title: 'Evening', slides, macroId: 'm' }])
    await api.saveSettings({ standby: { kind: 'theme' }, standbyOnLaunch: true })
  })
  await first.kill()

  const program = await launch()
  // No intent was sent since this launch: the stored settings alone put the standby item on air.
  await expect.poll(() => showState(program)).toMatchObject({ isLive: true, program: { itemId: 'standby' } })
  await runFromPalette(program, 'evening')
  await program.operator.keyboard.press('Enter')
  // "Welcome" is no part of the slide. It comes from the macro's message, so its presence shows
  // that the item, the macro and the link between them were kept. The pattern allows a line break
  // between words.
  await expect.poll(() => onScreen(program)).toMatch(/Kept through\s+the\s+night\s+Welcome/)
})

test('a crashed operator page comes back by itself, and the show stays on air', async ({ program }) => {
  program.allowError('operator page gone')
  await sampleOnAir(program)
  await program.crash(program.operator)

  await program.reconnect()
  await program.operator
    .getByRole('button', { name: /^Slide 2:/ })
    .first()
    .waitFor()
  // Read once without polling, since the output should not have changed while the operator page
  // was away.
  expect(await onScreen(program)).toMatch(/Amazing grace/)
  await program.operator.keyboard.press('Space')
  await expect.poll(() => onScreen(program)).toMatch(/^I once was lost/)
})

test('a change of language reaches the stage display and leaves the projection alone', async ({
  program,
}) => {
  const { operator } = program
  const [main, stage] = await operator.evaluate(async () => {
    const [stored] = (await window.api.outputsGet()).outputs
    // The copy needs its own id, and its name is left blank. The save returns it as "Main 2",
    // distinct from the first output.
    const added = { ...stored!, id: 'stage', name: '', kind: 'stage', target: 'window' } as const
    return (await window.api.outputsSave([stored!, added])).outputs
  })
  expect([main?.name, stage?.name]).toEqual(['Main', 'Main 2'])
  // The time origin is fixed when a page loads, so an equal value later proves that the projection
  // page was not reloaded.
  const loadedAt = async () => (await program.output(main?.id)).evaluate(() => performance.timeOrigin)
  const before = await loadedAt()
  await expect.poll(() => onScreen(program, 'stage')).toMatch(/Next/i)

  await operator.evaluate(() => window.api.saveSettings({ locale: 'pt-BR' }))
  await expect.poll(() => onScreen(program, 'stage')).toMatch(/Próximo/i)
  expect(await loadedAt()).toBe(before)
})

test('a second launch hands its deep link to the page that listens, and ends', async ({ launch }) => {
  const program = await launch({ args: ['calvesta-orvanta://open?church=first'] })
  const panel = dialog(program.operator, 'Calvesta')
  await button(panel, 'Connect to Calvesta').waitFor()
  // The link given at launch shows no status, so the one read below must come from the second
  // launch.
  expect(await panel.getByRole('status').count()).toBe(0)
  expect(await program.launchSecondInstance('calvesta-orvanta://open?church=grace&plan=p1')).toBe(0)
  expect(await panel.getByRole('status').textContent()).toBe('Connect to Calvesta to open this service plan.')
})

test('however often it is told to quit, every confirmed save is in the one final backup', async ({
  program,
}) => {
  const confirmed: string[] = []
  // The page calls back into the test process, so the list of confirmed titles outlives the
  // window.
  await program.operator.exposeFunction('confirmed', (title: string) => void confirmed.push(title))
  program.allowError('The application is quitting')
  // The loop is started but not awaited. Otherwise this call would not return while saves go on.
  await program.operator.evaluate(() => {
    const report = Reflect.get(window, 'confirmed') as (title: string) => void
    async function keepSaving() {
      for (let count = 0; ; count++) {
        await window.api.upsertSong({ id: `s${count}`, title: `Song ${count}`, slides: [] })
        // Reached after the save has resolved, so a title is listed only once the program has
        // confirmed it.
        report(`Song ${count}`)
      }
    }
    // The loop has no end of its own: it stops when a save is rejected, and that rejection is
    // expected here.
    keepSaving().catch(() => {})
  })
  await expect.poll(() => confirmed.length).toBeGreaterThan(5)

  // Asks to quit every 5 ms until the process has ended. Clearing the timer in `finally` stops the
  // requests even if waiting fails.
  const impatience = setInterval(() => void program.quit(), 5)
  expect(await program.exited.finally(() => clearInterval(impatience))).toBe(0)

  const backups = join(program.userDataDir, 'backups')
  const files = readdirSync(backups)
  expect(files).toEqual([expect.stringMatching(/^orvanta-[\d-]+\.sqlite$/)])
  // The backup may hold more than was confirmed: with Song 0 to Song 6 reported and Song 7 stored
  // just before the end, the check still holds.
  expect(songTitlesIn(join(backups, files[0]!))).toEqual(expect.arrayContaining(confirmed))
  // SQLite removes the write-ahead log when the last connection closes cleanly, so a file left
  // here would mean that the database was not closed.
  expect(readdirSync(program.userDataDir)).not.toContain('orvanta.sqlite-wal')
})

test('a library that cannot be opened is reported, left as it is, and ends the program', async ({
  userDataDir,
}) => {
  const file = join(userDataDir, 'orvanta.sqlite')
  // 24 characters repeated 100 times make 2,400 bytes. That is longer than SQLite's 100-byte
  // header, so the file is rejected for its content, not for being empty.
  const content = 'This is not a database. '.repeat(100)
  writeFileSync(file, content)
  const program = new ProgramProcess({ userDataDir })
  expect(await program.exited).toBe(1)
  expect(program.log).toContain('The library database could not be opened:\nfile is not a database')
  expect(readFileSync(file, 'utf8')).toBe(content)
})

test('a user data directory that cannot be made is reported like a library that cannot be opened', async ({
  userDataDir,
}) => {
  // A plain file stands where a parent directory is needed, so creating "data" beneath it must
  // fail.
  writeFileSync(join(userDataDir, 'file'), '')
  const program = new ProgramProcess({ userDataDir: join(userDataDir, 'file', 'data') })
  expect(await program.exited).toBe(1)
  expect(program.log).toContain('The library database could not be opened:')
})

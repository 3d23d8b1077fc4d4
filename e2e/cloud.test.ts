import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect } from 'vitest'
import { cloudPlan, cloudSong } from '../src/main/calvesta/church-data.fixture.ts'
import { CloudServer } from '../src/main/calvesta/cloud-server.fixture.ts'
import { cloudEnv, cloudPanel, openCloudPanel, signIn, syncBehindTheScenes, syncIsIdle } from './cloud.ts'
import {
  button,
  confirmDelete,
  dialog,
  field,
  librarySection,
  noDialog,
  openSettings,
  rowAction,
} from './controls.ts'
import { test as base } from './fixture.ts'
import { loaded, onScreen, reload, runFromPalette, seed, tamper } from './operator.ts'
import type { Program } from './program.ts'
import { countingSong, itemOf, storedTitles } from './service.ts'

const LINK = 'calvesta-orvanta://open?church=grace&plan=p'
const PLAN_TITLES = ['Song b', 'John 3']
const REPLACE = 'Replace the current service with “Plan p”?'

const test = base.extend<{ server: CloudServer; start: (...args: string[]) => Promise<Program> }>({
  // oxlint-disable-next-line no-empty-pattern -- Vitest reads a fixture's needs from this pattern
  server: async ({}, provide) => {
    // The server is disposed of when this function ends, which is after the test, since provide is
    // awaited.
    using server = await CloudServer.start()
    server.grace.songs.put(cloudSong('a'), cloudSong('b'), cloudSong('c'))
    server.grace.plans.put(cloudPlan('p', [{ songId: 'b' }, { kind: 'READING', title: 'John 3' }]))
    await provide(server)
  },
  start: ({ launch, server }, provide) => provide((...args) => launch({ env: cloudEnv(server), args })),
})

const library = ({ operator }: Program) => librarySection(operator, 'Songs')

/** The songs of these tests that the window shows, by their letter. */
async function shownSongs(program: Program): Promise<string> {
  const text = await library(program).innerText()
  // Only lines that are a title with one character after "Song" match, so the many songs of the
  // last test, with longer ids, are left out.
  return [...text.matchAll(/^Song (\w)$/gm)].map(([, letter]) => letter).join('')
}

async function connect(program: Program): Promise<void> {
  await openCloudPanel(program)
  await signIn(program)
  await cloudPanel(program).getByText('Last sync:').waitFor()
  // The first sync must be over, or it could overlap with the changes a test makes next.
  await syncIsIdle(program)
  await program.operator.keyboard.press('Escape')
  await noDialog(program.operator)
}

async function editWords(program: Program, title: string, words: string): Promise<void> {
  await rowAction(library(program), title, 'Edit')
  await field(program.operator, 'Lyrics').fill(words)
  await program.operator.keyboard.press('ControlOrMeta+s')
  await noDialog(program.operator)
}

async function storedWords({ operator }: Program, title: string) {
  const songs = await operator.evaluate(() => window.api.getSongs())
  // Gives undefined for a song that is not stored, so a comparison with its words fails.
  return songs.find((song) => song.title === title)?.slides.flatMap(({ lines }) => lines)
}

function filesIn(dir: string): string[] {
  return readdirSync(dir, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map(({ parentPath, name }) => readFileSync(join(parentPath, name), 'latin1'))
}

test('a deep link waits for the sign-in, opens once, and opens again offline; no token is readable', async ({
  start,
  server,
  userDataDir,
}) => {
  const first = await start(LINK)
  // Nobody has signed in yet; the link has to be kept until then.
  await cloudPanel(first).getByText('Connect to Calvesta to open this service plan.').waitFor()
  await signIn(first)
  await first.operator.getByText('Opened “Plan p” from Calvesta.').waitFor()
  expect(await storedTitles(first.operator)).toEqual(PLAN_TITLES)
  // A link that was still waiting would now sync again, and ask to replace its own plan.
  await syncIsIdle(first)
  // Taking the routes also empties the record, so the check after the quit sees just the requests
  // made from here on: a single round.
  server.takeRoutes()
  await syncBehindTheScenes(first)
  expect(await dialog(first.operator, REPLACE).count()).toBe(0)
  // Puts another service in place, so that the link has something to replace at the next start.
  await seed(first, { items: [itemOf(countingSong('Other', 1))] })
  await first.quit()
  expect(server.takeRoutes()).toEqual(['me', 'songs', 'plans'])

  server.offline = true
  const second = await start(LINK)
  await button(dialog(second.operator, REPLACE), 'Replace').click()
  // The server is offline, so the plan must come from what the first run stored.
  await expect.poll(() => storedTitles(second.operator)).toEqual(PLAN_TITLES)
  await second.launchSecondInstance('calvesta-orvanta://open?church=hope&plan=p')
  await cloudPanel(second).getByText('This link is for another church (hope).').waitFor()
  // Refusing the link leaves the earlier alert about the connection in place.
  expect(await cloudPanel(second).getByRole('alert').textContent()).toMatch(/^Calvesta cannot be reached/)
  await second.quit()

  // Collected after both runs have ended, so that what they write while closing is included.
  const written = [first.log, second.log, ...filesIn(userDataDir)]
  // Without this count the next check would also pass on an empty list of secrets.
  expect(server.oauth.secrets).toHaveLength(2)
  expect(server.oauth.secrets.filter((secret) => written.some((text) => text.includes(secret)))).toEqual([])
})

test('the panel, reached from the settings, opens a plan after asking and says what failed', async ({
  start,
}) => {
  const program = await start()
  const { operator } = program
  await seed(program, { items: [itemOf(countingSong('Other', 1))] })
  await connect(program)

  program.allowError('no such table: plan_items')
  // With its table renamed, reading the plans fails; the name is put back below so that trying
  // again can succeed.
  tamper(program, 'ALTER TABLE plan_items RENAME TO away')
  await openSettings(operator, 'Calvesta')
  await operator.getByRole('tabpanel').getByText('Connected to Grace Chapel').waitFor()
  await button(operator, 'Open Calvesta').click()
  const panel = cloudPanel(program)
  await panel.getByText('The service plans could not be loaded.').waitFor()
  tamper(program, 'ALTER TABLE away RENAME TO plan_items')
  await button(panel, 'Try again').click()
  await panel.getByText(/ · 2 items$/).waitFor()

  // The panel has listed the plan already, so Open can still be pressed for a plan that now counts
  // as deleted.
  tamper(program, "UPDATE plans SET deleted_at = ''")
  await button(panel, 'Open').click()
  await panel.getByText('This service plan is not on this computer yet.').waitFor()
  tamper(program, 'UPDATE plans SET deleted_at = NULL')
  await button(panel, 'Open').click()
  await button(dialog(operator, REPLACE), 'Cancel').click()
  await dialog(operator, REPLACE).waitFor({ state: 'detached' })
  // Cancelling leaves the service as it was, and the message of the failed attempt is gone.
  expect([await storedTitles(operator), await panel.getByRole('alert').count()]).toEqual([['Other'], 0])

  program.allowError('no such table: service_items')
  // This time the plan can be read but the new service cannot be stored. The panel has to stay
  // open, as the same button is pressed again after the repair.
  tamper(program, 'ALTER TABLE service_items RENAME TO away')
  await button(panel, 'Open').click()
  await button(dialog(operator, REPLACE), 'Open').click()
  await operator.getByText('A change could not be saved.').waitFor()
  tamper(program, 'ALTER TABLE away RENAME TO service_items')
  await button(panel, 'Open').click()
  await button(dialog(operator, REPLACE), 'Open').click()
  await panel.waitFor({ state: 'detached' })
  expect(await storedTitles(operator)).toEqual(PLAN_TITLES)
})

test('edited words survive the service and the sign-out, and a deleted song never returns', async ({
  start,
  server,
}) => {
  const program = await start()
  await connect(program)
  // From here on this song is the user's own, which the later steps must respect.
  await editWords(program, 'Song a', 'Our own words')
  // Saved as it was, so it stays the church's.
  await rowAction(library(program), 'Song c', 'Edit')
  await field(program.operator, 'Lyrics').waitFor()
  await program.operator.keyboard.press('ControlOrMeta+s')
  await noDialog(program.operator)
  await rowAction(library(program), 'Song b', 'Delete')
  await confirmDelete(program.operator)
  await expect.poll(() => shownSongs(program)).toBe('ac')

  server.grace.songs.put(...['a', 'b', 'd'].map((id) => cloudSong(id, { lyrics: 'Their words' })))
  await syncBehindTheScenes(program)
  // New words arrive for "a", "b" and "d": "d" is added, but "b" was deleted here and must not
  // come back.
  await expect.poll(() => shownSongs(program)).toBe('acd')
  server.grace.songs.remove('a', 'b', 'c')
  await button(await openCloudPanel(program), 'Sync now').click()
  // The service drops "a", "b" and "c". The unchanged "c" goes, while "a" stays because it was
  // edited.
  await expect.poll(() => shownSongs(program)).toBe('ad')

  await button(cloudPanel(program), 'Disconnect').click()
  await button(dialog(program.operator, 'Disconnect Grace Chapel?'), 'Disconnect').click()
  // Signing out takes the church's "d" away as well.
  await expect.poll(() => shownSongs(program)).toBe('a')
  expect(await storedWords(program, 'Song a')).toEqual(['Our own words'])
})

test('songs show although the plans fail, and a reset that is killed ends as the service has it', async ({
  start,
  server,
}) => {
  const first = await start()
  // The answer has no JSON body, so the message below is made from the status alone.
  server.replace('plans', { status: 503, body: '<html>' })
  await openCloudPanel(first)
  await signIn(first)
  await cloudPanel(first).getByText('Something went wrong: 503 HTTP_503').waitFor()
  await expect.poll(() => shownSongs(first)).toBe('abc')
  await first.operator.keyboard.press('Escape')
  await editWords(first, 'Song a', 'Our own words')

  // With two songs to a page, the three that remain, "c", "d" and "e", do not fit into one answer.
  server.pageSize = 2
  server.grace.songs.remove('a', 'b')
  server.grace.songs.put(cloudSong('d'), cloudSong('e'))
  // The service can no longer tell what was removed, so the missing "b" has to be noticed from the
  // full list.
  server.grace.songs.forgetDeletions()
  const held = server.hold('songs', 2)
  // The kill cuts this call off; without the catch its rejection would fail the run.
  syncBehindTheScenes(first).catch(() => {})
  await held
  await first.kill()

  const second = await start()
  // The new start has to finish the job: "b" goes, "d" and "e" arrive, and the edited "a" stays.
  await expect.poll(() => shownSongs(second)).toBe('acde')
  expect(await storedWords(second, 'Song a')).toEqual(['Our own words'])
})

test('a quit during a renewal keeps the sign-in; a revoked one stays expired after a cancel', async ({
  start,
  server,
}) => {
  // Access this short makes the next sync ask for a new token, which is the request held below.
  server.oauth.accessSeconds = 30
  const first = await start()
  await connect(first)
  // Fetched before the quit, because its closing is the signal to let the held answer go.
  const output = await first.output()
  const held = server.hold('token')
  syncBehindTheScenes(first).catch(() => {})
  const release = await held
  // The outputs close after the cloud service was told to stop.
  output.once('close', release)
  // The quit begins while the renewal is still unanswered, and must end normally all the same.
  expect(await first.quit()).toBe(0)

  const second = await start()
  await loaded(second)
  // Being connected without an error shows that the sign-in outlived that quit.
  expect(await syncBehindTheScenes(second)).toMatchObject({ state: 'connected', error: null })

  await server.oauth.revokeGrants()
  const panel = await openCloudPanel(second)
  await button(panel, 'Sync now').click()
  await panel.getByText('The connection expired.').waitFor()
  await button(panel, 'Connect to Calvesta').click()
  await button(panel, 'Cancel').click()
  await button(panel, 'Connect to Calvesta').waitFor()
  // The plans stored earlier stay listed although the connection has expired.
  await panel.getByText('Plan p').waitFor()
  expect(await panel.getByRole('alert').count()).toBe(0)
  // A page loaded anew must show the expired state too, so it does not live in the old page alone.
  await reload(second)
  await button(second.operator, 'Calvesta · Connection expired').waitFor()
})

test('a live song stays on air while the service deletes it and sends thousands of others', async ({
  start,
  server,
}) => {
  const program = await start()
  const { operator } = program
  await connect(program)
  await runFromPalette(program, 'Song b')
  await operator.keyboard.press('Enter')
  await expect.poll(() => onScreen(program)).toMatch(/^Words of b/)

  server.grace.songs.remove('b')
  // Thousands of songs keep the sync going over several requests, so it can be stopped midway.
  server.grace.songs.put(...Array.from({ length: 5000 }, (_, n) => cloudSong(`n${n}`)))
  const held = server.hold('songs', 6)
  // Not awaited here: it cannot end before the held request is released.
  const syncing = syncBehindTheScenes(program)
  const release = await held
  expect(await onScreen(program)).toMatch(/^Words of b/)
  release()
  await operator.keyboard.press('Space')
  // The live song must still move on while the rest of the songs come in.
  await expect.poll(() => onScreen(program)).toMatch(/^Refrain of b/)

  await syncing
  await expect.poll(() => shownSongs(program)).toBe('ac')
  // The library has lost the song by now, yet the screen keeps it and can still step back to its
  // first words.
  expect(await onScreen(program)).toMatch(/^Refrain of b/)
  await operator.keyboard.press('ArrowLeft')
  await expect.poll(() => onScreen(program)).toMatch(/^Words of b/)
})

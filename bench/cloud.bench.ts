/*
 * Measures the cloud sync at two levels. First it works on a database directly, timing how a page
 * of songs is stored and a plan opened, and removes that directory again. Then it launches the
 * program against a local cloud server and times slide changes on the output before, during and
 * after a first sync. A last sync without changes shows how many requests and library reloads it
 * causes.
 */
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { planToServiceItems } from '#core/calvesta/plan-mapping.ts'
import type { OrvantaSong } from '#core/calvesta/records.ts'
import { ENGLISH_LABELS } from '#core/songs/section-labels.ts'
import { orvantaSongToSlides } from '#song-formats/cloud-song.ts'
import { cloudEnv, syncBehindTheScenes } from '../e2e/cloud.ts'
import { seed, sendIntent } from '../e2e/operator.ts'
import { Program, removeDir, temporaryDir } from '../e2e/program.ts'
import { cards, countingSong, itemOf, row } from '../e2e/service.ts'
import { cloudPlan, cloudSong } from '../src/main/calvesta/church-data.fixture.ts'
import { CloudServer } from '../src/main/calvesta/cloud-server.fixture.ts'
import { browse } from '../src/main/calvesta/oauth-server.fixture.ts'
import { openAndMigrate } from '../src/main/db/database.ts'
import { Repository } from '../src/main/db/repository.ts'
import { SyncRepository } from '../src/main/db/sync-repository.ts'
import { generateSongs } from './big-library.ts'
import { median, medianMs, type Row } from './row.ts'

const PAGE = 500

const cloudSongs = (count: number): OrvantaSong[] =>
  generateSongs(count).map(({ id, title, lyrics = null }) => cloudSong(id, { title, lyrics }))

async function storageRows(dir: string): Promise<Row[]> {
  using db = openAndMigrate(join(dir, 'orvanta.sqlite'), join(dir, 'backups')).db
  const sync = new SyncRepository(db)
  // Enough for 20,000 stored songs and five timed pages of 500 new ones, 22,500 in all.
  const songs = cloudSongs(20_000 + 5 * PAGE)
  const pageOf = (items: unknown[]) => ({ items, tombstones: [], nextCursor: '', hasMore: false })
  // Stores the songs from `from` up to but not including `to`, as one page of the sync.
  const apply = (from: number, to: number) =>
    sync.applySongPage('c', pageOf(songs.slice(from, to)), (song, structure) =>
      orvantaSongToSlides(song, ENGLISH_LABELS, structure),
    )

  // Only 5,000 songs are stored at first, because the plan is to be opened among that many. The
  // other 15,000 follow once that has been timed.
  apply(0, 5000)
  const ids = songs.slice(0, 20).map(({ id }) => id)
  sync.applyPlanPage(
    'c',
    pageOf([
      cloudPlan(
        'p',
        ids.map((songId) => ({ songId })),
      ),
    ]),
  )
  const opening = await medianMs(9, () =>
    planToServiceItems(sync.getPlan('c', 'p')!, sync.songsByRemoteId('c', ids)),
  )
  // A new repository for each run, so that nothing an earlier one holds can shorten the reading.
  const readingAll = await medianMs(3, () => new Repository(db).listSongs())

  apply(5000, 20_000)
  // Each run takes the 500 songs after those of the run before, so every timed page inserts songs
  // that are not stored yet.
  const page = await medianMs(5, (run) => apply(20_000 + run * PAGE, 20_000 + (run + 1) * PAGE))
  const rows = db.prepare(`SELECT * FROM songs LIMIT ${PAGE}`).all()
  const columns = Object.keys(rows[0]!)
  // Has no column list, so the values must come in the table's own order, which `SELECT *` gives.
  // Each column name doubles as the name of its parameter.
  const insert = db.prepare(`INSERT INTO songs VALUES (${columns.map((name) => `:${name}`).join()})`)
  const bare = await medianMs(5, (run) =>
    sync.transaction(() => {
      // Copies of stored rows need ids of their own: row 17 of run 2 gets `2-17`. The single
      // transaction round them spares a commit per row.
      for (const [n, cells] of rows.entries())
        insert.run({ ...cells, id: `${run}-${n}`, remote_id: `${run}-${n}` })
    }),
  )
  return [
    {
      what: 'a page of 500 songs, 20,000 stored',
      value: page,
      limit: 80,
      baseline: { what: 'bare inserts', value: bare },
    },
    {
      what: 'opening a plan of 20 songs among 5,000',
      value: opening,
      limit: 20,
      baseline: { what: 'reading all songs', value: readingAll },
    },
  ]
}

async function programRows(): Promise<Row[]> {
  using server = await CloudServer.start()
  server.grace.songs.put(...cloudSongs(5000))
  await using program = await Program.launch({ env: cloudEnv(server) })
  const { operator } = program
  // The show runs a song of its own with 300 slides, enough for all the steps below without
  // reaching the end.
  await seed(program, { items: [itemOf(countingSong('Long', 300))] })
  await row(operator, 'Long').click()
  await cards(operator).first().dblclick()
  const output = await program.output()
  await output.getByText('Long 1').waitFor()

  // Mirrors the number on the output, so nothing but `nextSlideMs` may step the show from here on.
  let slide = 1
  /** From outside the page, so that a busy page counts as well as a busy main process. */
  async function nextSlideMs(): Promise<number> {
    await sleep(30)
    return medianMs(1, async () => {
      await sendIntent(program, { type: 'next' })
      // A text search is enough: the next number is higher than the one showing and so cannot be
      // the beginning of it.
      await output.waitForFunction((words) => document.body.textContent.includes(words), `Long ${++slide}`)
    })
  }
  const idle: number[] = []
  while (idle.length < 20) idle.push(await nextSlideMs())

  // Without the panel: the keys run the show only while no dialog is open.
  const connecting = operator.evaluate(() => window.api.calvestaConnect())
  await browse(await program.waitFor('the sign-in page', () => program.openedUrls.shift()))
  const busy: number[] = []
  const newestPage = () => server.requests.at(-1)?.route
  // Songs are still being fetched until the newest request is the one for plans, so these steps
  // fall within the sync of the songs.
  while (newestPage() !== 'plans') busy.push(await nextSlideMs())
  await connecting
  const reloading: number[] = []
  while (reloading.length < 30) reloading.push(await nextSlideMs())

  // The listener must be in place before the next sync. The count lives in the page and is read
  // through the handle at the end.
  const reloads = await operator.evaluateHandle(() => {
    const heard = { count: 0 }
    window.api.onLibraryChanged(() => heard.count++)
    return heard
  })
  // Comes right before the sync, so that the requests counted below are those of this sync alone.
  server.takeRoutes()
  await syncBehindTheScenes(program)

  const baseline = { what: 'when idle', value: median(idle) }
  // Follows the idle time: with a median of 40 ms the limit is 140 ms, for the slowest step as
  // well as for the median.
  const limit = baseline.value + 100
  return [
    { what: 'next slide during a first sync of 5,000 songs', value: median(busy), limit, baseline },
    { what: 'the slowest of those', value: Math.max(...busy), limit, baseline },
    { what: 'the slowest while the window reads them', value: Math.max(...reloading), limit, baseline },
    { what: 'requests of a sync without news', value: server.requests.length, unit: '', limit: 3 },
    { what: 'library reloads after it', value: (await reloads.jsonValue()).count, unit: '', limit: 0 },
  ]
}

export default async function cloud(): Promise<Row[]> {
  const dir = temporaryDir()
  // The database is closed when `storageRows` ends, before `finally` removes its directory, and
  // that happens after a failure too.
  const storage = await storageRows(dir).finally(() => removeDir(dir))
  return [...storage, ...(await programRows())]
}

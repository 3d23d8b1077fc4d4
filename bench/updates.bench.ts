/*
 * Measures what updates cost the program: parsing release notes, loading the update library,
 * starting with updates enabled, and changing slides during a download. The first two need no
 * window and run on every platform, while the others launch an installed copy and run on Linux
 * only. Limits are either fixed or set a little above the baseline.
 */
import { execFileSync } from 'node:child_process'
import { globSync } from 'node:fs'
import { join } from 'node:path'
import { parseReleaseNotes, RELEASE_NOTES_MAX } from '#core/updates/release-notes.ts'
import { checkFeed, InstalledCopy, updaterStatus } from '../e2e/installed-copy.ts'
import { intend } from '../e2e/operator.ts'
import { Program } from '../e2e/program.ts'
import { OUT } from '../scripts/lib/paths.ts'
import { firstPaintAt } from './first-paint.ts'
import { median, medianMs, type Row } from './row.ts'
import { songOnAir, stepToPaintMs } from './slide-paint.ts'

const FRAME_MS = 1000 / 60
const RUNS = 5
/** About 100 megabits a second. */
const FLOW = { bytes: 128_000, everyMs: 10 }

async function parsing(): Promise<Row[]> {
  const parseMs = (piece: string) => {
    // Repeated more often than needed and then cut, so that each text has exactly the greatest
    // length, however long the piece is.
    const text = piece.repeat(RELEASE_NOTES_MAX).slice(0, RELEASE_NOTES_MAX)
    return medianMs(21, () => parseReleaseNotes(text))
  }
  const baseline = { what: 'plain text', value: await parseMs('Some words. ') }
  const times: number[] = []
  // Each piece fills a whole text with one kind of markup, some of it opened and never closed,
  // where a parser may look far ahead from each mark. Only the slowest text is reported.
  for (const piece of [
    '[',
    '<',
    '[a](',
    '[]',
    '`',
    '**a',
    '#',
    ' ',
    '\n',
    '- \n',
    '<>\n\n',
    '- [a](b) **c**\n',
  ])
    times.push(await parseMs(piece))
  return [
    { what: 'parse the worst 20,000 characters of notes', value: Math.max(...times), limit: 5, baseline },
  ]
}

/** In a new process each time. Loading the chunk asks nothing of Electron yet. */
function loading(): Row {
  const loadMs = (chunk: string) => {
    // An empty module takes the place of Electron in the cache, so the chunk can load in plain
    // Node. The clock runs inside the child, which keeps the start of the process out of the
    // figure.
    const script = `require.cache[require.resolve('electron')] = { exports: {}, loaded: true }
      const start = performance.now()
      require(${JSON.stringify(globSync(join(OUT, 'main', `${chunk}-*.cjs`))[0])})
      process.stdout.write(String(performance.now() - start))`
    const run = () =>
      Number(execFileSync(process.execPath, ['--input-type=commonjs', '-e', script], { cwd: OUT }))
    return median(Array.from({ length: RUNS }, run))
  }
  const baseline = { what: 'a tiny chunk', value: loadMs('rolldown-runtime') }
  return { what: 'load the update library', value: loadMs('load-backend'), limit: 50, baseline }
}

async function firstPaint(copy: InstalledCopy): Promise<Row> {
  // The keys are the values of the environment variable: empty for updates enabled, 1 for
  // disabled.
  const times = { '': [] as number[], '1': [] as number[] }
  for (let run = 0; run < RUNS; run++) {
    // The two kinds of start take turns, so a machine that slows down over time affects both
    // alike.
    for (const ORVANTA_DISABLE_UPDATES of ['', '1'] as const) {
      const startedAt = Date.now()
      await using program = await Program.launch(copy.launchOptions({ env: { ORVANTA_DISABLE_UPDATES } }))
      times[ORVANTA_DISABLE_UPDATES].push((await firstPaintAt(program)) - startedAt)
    }
  }
  const baseline = { what: 'updates disabled', value: median(times['1']) }
  // The limit is ten percent above the baseline: 1000 ms with updates disabled allows 1100 ms.
  return { what: 'start to first paint', value: median(times['']), limit: baseline.value * 1.1, baseline }
}

async function nextDuringDownload(copy: InstalledCopy): Promise<Row> {
  await using program = await Program.launch(copy.launchOptions())
  const page = await songOnAir(program)
  async function stepMs(): Promise<number> {
    const times: number[] = []
    // Even runs go forward and odd ones back, so 40 runs end on the first slide again.
    for (let run = 0; run < 40; run++) times.push(await stepToPaintMs(program, page, run))
    return median(times)
  }
  const baseline = { what: 'no download', value: await stepMs() }

  // A download without an end, begun off air.
  copy.publish({
    serve(response) {
      // With no length announced, the client cannot tell that the file is complete. The interval
      // must stop when the connection closes, or it would go on writing.
      response.removeHeader('content-length')
      const flow = setInterval(() => response.write(Buffer.alloc(FLOW.bytes)), FLOW.everyMs)
      response.on('close', () => clearInterval(flow))
    },
  })
  await intend(program, { type: 'offAir' })
  await checkFeed(program)
  // A count of zero is turned into undefined, so that it does not pass for an answer.
  await program.waitFor('the download', () => copy.downloads || undefined)
  await songOnAir(program)
  const value = await stepMs()
  // Had the download stopped, the steps would have been timed without it and the row would mean
  // nothing.
  if ((await updaterStatus(program)).state !== 'downloading') throw new Error('The download ended early')
  return {
    what: 'Next to painted slide during a download',
    value,
    limit: baseline.value + FRAME_MS,
    baseline,
  }
}

export default async function updates(): Promise<Row[]> {
  const rows = [...(await parsing()), loading()]
  if (process.platform !== 'linux') return rows
  using copy = await InstalledCopy.create()
  return [...rows, await firstPaint(copy), await nextDuringDownload(copy)]
}

/*
 * Measures how long the program takes to start and quit with a large library, and how much
 * processor time it uses when idle, against an empty page. `shell` prepares the data directories,
 * takes medians over alternating launches from `startAndQuit`, and on Linux adds the idle figure,
 * for which `processorTime` reads `/proc`. Both directories serve all launches and are removed at
 * the end, also after a failure.
 */
import { readdirSync, readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { loaded } from '../e2e/operator.ts'
import { type LaunchOptions, Program, removeDir, temporaryDir } from '../e2e/program.ts'
import { writeBigLibrary, writeMediaLibrary } from './big-library.ts'
import { firstPaintAt, reachedAt } from './first-paint.ts'
import { median, type Row } from './row.ts'

const RUNS = 9
const UNWATCHED_MS = 2500
const IDLE_SECONDS = 10
const EMPTY_APP = join(import.meta.dirname, 'empty-app')

async function startAndQuit(options: LaunchOptions) {
  const startedAt = Date.now()
  await using program = await Program.launch({ ...options, attachAfterMs: UNWATCHED_MS })
  const painted = await firstPaintAt(program)
  // An empty page is usable when it is painted. Ours may paint skeletons first, and a paint shows after its mark.
  const until = async (mark: string) =>
    Math.max(painted, options.appDir ? 0 : await reachedAt(program, mark)) - startedAt
  // The later of paint and mark counts. With a start at 1000 and a paint at 1400, a mark at 1250
  // gives 400 ms and one at 1600 gives 600 ms.
  const [shown, published] = [await until('running-order-shown'), await until('published')]
  // Waits for the output and the loading, so that quitting isn't timed on a half-started program.
  if (!options.appDir) await Promise.all([program.output(), loaded(program)])
  const quitAt = performance.now()
  await program.quit()
  return { shown, published, quit: performance.now() - quitAt }
}

/** Of a process and all below it, in seconds. Linux only. */
function processorTime(pid: number): number {
  // Cuts after the process name, which may itself contain spaces. The four fields taken are user
  // and system time, of the process and of the children it has waited for.
  const ticks = readFileSync(`/proc/${pid}/stat`, 'utf8').split(') ')[1]?.split(' ').slice(11, 15) ?? []
  const children = readdirSync(`/proc/${pid}/task`)
    .flatMap((task) => readFileSync(`/proc/${pid}/task/${task}/children`, 'utf8').split(' '))
    .filter(Boolean)
  // Counts 100 ticks to a second, so 250 ticks are 2.5 s. Living children are listed per thread
  // and added by recursion.
  const times = [
    ...ticks.map((count) => Number(count) / 100),
    ...children.map((child) => processorTime(Number(child))),
  ]
  return times.reduce((sum, time) => sum + time, 0)
}

async function idlePercent(options: LaunchOptions): Promise<number> {
  await using program = await Program.launch(options)
  if (!options.appDir) {
    await program.operator.evaluate(async () => {
      const [main] = (await window.api.outputsGet()).outputs
      await window.api.outputsSave([main!, { ...main!, id: 'second', target: 'window' }])
    })
    await program.output('second')
    await loaded(program)
  }
  await sleep(5000)
  const before = processorTime(program.pid)
  await sleep(IDLE_SECONDS * 1000)
  // A difference of two readings, so the work of starting doesn't count: 0.3 s of processor time
  // in 10 s is 3 %.
  return ((processorTime(program.pid) - before) / IDLE_SECONDS) * 100
}

export default async function shell(): Promise<Row[]> {
  const [userDataDir, emptyDir] = [temporaryDir(), temporaryDir()]
  const emptyPage = { appDir: EMPTY_APP, userDataDir: emptyDir }
  try {
    writeBigLibrary(userDataDir)
    await writeMediaLibrary(userDataDir, 3000)
    const megabytes = Math.round(statSync(join(userDataDir, 'orvanta.sqlite')).size / 1e6)
    const ours: Awaited<ReturnType<typeof startAndQuit>>[] = []
    const empty: typeof ours = []
    // Alternates the two programs, so that a slow spell of the machine touches both medians.
    for (let run = 0; run < RUNS; run++) {
      ours.push(await startAndQuit({ userDataDir }))
      empty.push(await startAndQuit(emptyPage))
    }
    const figure = (name: 'shown' | 'published' | 'quit') => ({
      value: median(ours.map((times) => times[name])),
      baseline: { what: 'an empty page', value: median(empty.map((times) => times[name])) },
    })
    const limit = figure('shown').baseline.value + 500
    const rows: Row[] = [
      { what: 'start to the painted running order, 500 items of a large library', ...figure('shown'), limit },
      { what: 'start until its slides can go on air', ...figure('published'), limit },
      { what: `quit with the backup of ${megabytes} MB`, ...figure('quit'), limit: 2000 },
    ]
    if (process.platform !== 'linux') return rows
    const baseline = { what: 'an empty page', value: await idlePercent(emptyPage) }
    return [
      ...rows,
      {
        what: 'idle with two outputs',
        value: await idlePercent({ userDataDir }),
        unit: '% of a core',
        baseline,
        limit: baseline.value + 1,
      },
    ]
  } finally {
    for (const dir of [userDataDir, emptyDir]) removeDir(dir)
  }
}

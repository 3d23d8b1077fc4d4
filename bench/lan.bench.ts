/*
 * Measures the remote module that serves phones and OSC senders on the local network. The module
 * runs in this very process with a real library and controller, so its work can be read from this
 * thread's processor time and its memory from the process. Clients are sockets here, a worker
 * thread that floods it, and a slowed-down browser page. All measurements share one served module
 * and most begin with `publish`, which sets up a fresh show, so they must run one after another.
 */
import { once } from 'node:events'
import { createServer, get, type IncomingMessage, request, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { setImmediate as nextTurn, setTimeout as sleep } from 'node:timers/promises'
import { Worker } from 'node:worker_threads'
import { type Browser, chromium, type Page } from 'playwright'
import { MINUTE_MS } from '#core/day.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { translator } from '#i18n/index.ts'
import { removeDir, temporaryDir } from '../e2e/program.ts'
import { ensureBrowser, OFFLINE_SWITCHES } from '../scripts/lib/browser.ts'
import { LAN_OUT } from '../scripts/lib/lan-pages.ts'
import { registerRemoteIpc } from '../src/main/ipc/remote.ts'
import { PresentationController } from '../src/main/presentation/controller.ts'
import { generateDeviceToken, hashToken } from '../src/main/remote/device-token.ts'
import { RateLimiter } from '../src/main/remote/rate-limiter.ts'
import { generateSongs, openLibraryIn } from './big-library.ts'
import type { Flood } from './lan-flood.ts'
import { median, medianMs, type Row } from './row.ts'
import { runningOrder } from './show.bench.ts'

/**
 * One frame at 60 Hz. Nothing a client sends may hold the main thread for longer.
 */
const FRAME_MS = 16
const MIB = 2 ** 20

/** The remote module round a library of 5000 songs and a live show. */
async function serve(dir: string) {
  const repo = openLibraryIn(dir)
  repo.importSongs(generateSongs())
  const controller = new PresentationController({
    themes: () => ({ themes: DEFAULT_THEMES, activeThemeId: DEFAULT_THEMES[0].id }),
    videoOnBlack: () => 'pause',
  })
  // `orderReads` counts how often the module asks for the running order. `skippedMs` is added to
  // the clock that the module is given.
  const counts = { orderReads: 0, skippedMs: 0 }
  const nothing = () => null
  const { remote, osc } = registerRemoteIpc(
    {
      repo,
      controller,
      storageReady: Promise.resolve(),
      handle: nothing,
      notify: nothing,
      mainWindow: nothing,
      quitting: () => false,
      mainLocale: () => 'en',
      mainT: () => translator('en'),
      outputs: { update: nothing },
      media: { resolve: nothing },
      fonts: { resolve: nothing },
      // Gives a copy of the list and counts the call, which is how `runningOrderReads` sees
      // whether work is shared between readers.
      runningOrder: () => (counts.orderReads++, [...controller.items]),
      runIntent: (intent) => (controller.dispatch(intent), { ok: true }),
    },
    { runMacroById: () => ({ ok: true }) },
    { rendererDir: dir, lanDir: LAN_OUT },
    () => Date.now() + counts.skippedMs,
  )
  // Passes each change on to the open streams, as `publish` does by hand for the items.
  controller.onChange((state) => remote.broadcast('state', state))
  const { port } = await remote.start(0, false)
  // The same number as the HTTP port, which works because one is TCP and the other UDP.
  await osc.start(port, false)

  function publish(items: number): void {
    // Sets the module's clock a minute ahead, so that requests of the last measurement do not
    // count against the limits per minute in this one.
    counts.skippedMs += MINUTE_MS
    // The list has to be there before its first item can be selected, and the selection before it
    // can go live.
    controller.setPlaylist(runningOrder(items))
    remote.broadcast('items', controller.items)
    controller.dispatch({ type: 'selectPreview', itemId: 'item-1', slideIndex: 0 })
    controller.dispatch({ type: 'goLive' })
  }
  // Only the hash is stored. The token itself exists just in the returned value, for the client to
  // send.
  function newToken(): string {
    const token = generateDeviceToken()
    repo.addDevice('Phone', hashToken(token), null)
    return token
  }
  // Even runs go forward and odd ones back, so any number of steps stays within two neighbouring
  // slides.
  const step = (run: number) => controller.dispatch({ type: run % 2 ? 'prev' : 'next' })
  return { repo, controller, remote, osc, port, counts, publish, newToken, step }
}

type Served = Awaited<ReturnType<typeof serve>>

const bearer = (token: string) => ({ Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' })

async function open(port: number, path: string, token: string): Promise<IncomingMessage> {
  // `agent: false` gives every call a connection of its own. The promise settles at the headers
  // with the body unread, so the caller has to resume or destroy the response.
  const sent = get({ host: '127.0.0.1', port, path, agent: false, headers: bearer(token) })
  const [response] = (await once(sent, 'response')) as [IncomingMessage]
  // Destroying a stream halfway can raise an error on it, which would end the process if nobody
  // listened.
  return response.on('error', () => undefined)
}

async function commandToStreamsMs(port: number, newToken: () => string): Promise<number> {
  // A token for each stream, so that they count as 50 devices.
  const streams = await Promise.all(Array.from({ length: 50 }, () => open(port, '/events', newToken())))
  for (const stream of streams) stream.resume()
  // Lets the state that each stream gets on opening pass by. It would otherwise be taken for the
  // answer to the first command.
  await sleep(300)
  const options = { host: '127.0.0.1', port, method: 'POST', headers: bearer(newToken()) }
  const ms = await medianMs(60, (run) => {
    request({ ...options, path: run % 2 ? '/cmd/prev' : '/cmd/next' }, (answer) => answer.resume()).end('{}')
    // The listeners are added in the same turn in which the command is sent, so no answer can
    // arrive before them. The time ends with the slowest of the 50.
    return Promise.all(streams.map((stream) => once(stream, 'data')))
  })
  for (const stream of streams) stream.destroy()
  return ms
}

async function fanOut({ port, newToken, publish, controller }: Served): Promise<Row> {
  publish(5)
  // The live state as a finished frame, taken after `publish`, so that the bare server sends what
  // the module sends without the cost of making it.
  const frame = Buffer.from(`event: state\ndata: ${JSON.stringify(controller.state())}\n\n`)
  const streams: ServerResponse[] = []
  const bare = createServer(({ method }, response) => {
    // A GET is kept open as a stream, and any other request writes the frame to all streams. The
    // client code is therefore the same for both servers.
    if (method === 'GET') return void (streams.push(response), response.write(frame))
    for (const stream of streams) stream.write(frame)
    response.end()
  }).listen(0, '127.0.0.1')
  await once(bare, 'listening')
  const bareMs = await commandToStreamsMs((bare.address() as AddressInfo).port, () => '')
  // The open connections are cut as well, so that the bare server does no more work while the
  // module is timed.
  bare.close().closeAllConnections()
  return {
    what: 'a command until the last of 50 streams has the state',
    value: await commandToStreamsMs(port, newToken),
    limit: bareMs + 5,
    baseline: { what: 'a bare server', value: bareMs },
  }
}

async function runningOrderReads({ port, newToken, publish, counts }: Served): Promise<Row> {
  publish(500)
  // Set back after `publish`, whose own reads are not meant.
  counts.orderReads = 0
  const token = newToken()
  // One after another, and each is closed at its headers. With a limit of 1, all four readers must
  // be served from a single reading.
  for (const path of ['/state', '/events', '/state', '/events']) (await open(port, path, token)).destroy()
  return {
    what: 'times 10,000 pages are serialised for 4 readers',
    value: counts.orderReads,
    unit: '',
    limit: 1,
  }
}

/** In processor time, which other programs on the machine do not stretch. */
async function longestTurnMs({ port, newToken, publish }: Served, kind: Flood['kind']): Promise<number> {
  publish(5)
  const workerData: Flood = { kind, port, token: newToken() }
  const flood = { running: true }
  // An object holds the flag because the listener changes it while the loop below is waiting.
  new Worker(join(import.meta.dirname, 'lan-flood.ts'), { workerData }).once(
    'exit',
    () => (flood.running = false),
  )
  let longest = 0
  while (flood.running) {
    // Each pass covers one turn of the event loop, in which the server handles what has arrived.
    // User and system time come in microseconds: 12,000 and 3,000 make 15 ms, just under a frame.
    const before = process.threadCpuUsage()
    await nextTurn()
    const { user, system } = process.threadCpuUsage(before)
    longest = Math.max(longest, (user + system) / 1000)
  }
  return longest
}

async function floods(served: Served): Promise<Row[]> {
  // The baseline for sending the songs: the same number of rows read from the database, with
  // nothing made of them.
  const select = served.repo.db.prepare('SELECT id, title, author, slides_json FROM songs ORDER BY position')
  const raw = { what: 'the raw SELECT', value: await medianMs(3, () => select.all()) }
  const rest = { what: 'at rest', value: await longestTurnMs(served, 'rest') }
  const rows: Row[] = []
  for (const [kind, what, baseline] of [
    ['songs', 'while 5000 songs are sent', raw],
    ['http', 'in a flood of requests', rest],
    ['pipelined', 'in a flood of pipelined requests', rest],
    ['osc', 'in a flood of giant OSC bundles', rest],
  ] as const) {
    rows.push({
      what: `longest block ${what}`,
      value: await longestTurnMs(served, kind),
      limit: FRAME_MS,
      baseline,
    })
  }

  // A limiter of its own, not the module's. Each of the 50,000 keys is new, so each hit has to
  // make an entry.
  const limiter = new RateLimiter(600, MINUTE_MS, Date.now)
  const value = await medianMs(1, () => Array.from({ length: 50_000 }, (_, key) => limiter.hit(String(key))))
  return [...rows, { what: 'counting 50,000 new senders', value, limit: 100 }]
}

async function stalledReader({ port, newToken, publish, step }: Served): Promise<Row> {
  publish(500)
  // The response is neither resumed nor read, so what is sent to it piles up once the socket's
  // buffers are full.
  const stream = await open(port, '/events', newToken())
  const before = process.memoryUsage().arrayBuffers
  for (let run = 0; run < 100_000; run++) {
    step(run)
    // The loop gives way after every 100 states. Without that, the sockets would get no turn to
    // write until the very end.
    if (run % 100 === 0) await nextTurn()
  }
  // A collection in the meantime can leave less memory than before, which counts as 0.
  const value = Math.max(0, process.memoryUsage().arrayBuffers - before) / MIB
  stream.destroy()
  // What is left is garbage that has not been collected yet.
  return {
    what: 'buffers grown by 100,000 states for a reader that never reads',
    value,
    unit: 'MiB',
    limit: 64,
  }
}

/** Six times slower than this machine, on 10 Mbit/s. */
async function slowPhone(browser: Browser, token: string): Promise<Page> {
  const page = await browser.newPage({
    viewport: { width: 360, height: 640 },
    hasTouch: true,
    isMobile: true,
  })
  page.setDefaultTimeout(120_000)
  // Runs before the page's own scripts, so the app finds its token on the first load.
  await page.addInitScript((it) => localStorage.setItem('qp-remote-token', it), token)
  const session = await page.context().newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: 6 })
  await session.send('Network.enable')
  // Speeds are in bytes per second: 1,250,000 times 8 bits are the 10 Mbit/s.
  const speed = { offline: false, latency: 5, downloadThroughput: 1_250_000, uploadThroughput: 1_250_000 }
  await session.send('Network.emulateNetworkConditions', speed)
  return page
}

/**
 * The entry is missing until something has been painted, and an undefined result makes Playwright
 * ask again.
 */
const firstPaintMs = async (page: Page) =>
  (
    await page.waitForFunction(() => performance.getEntriesByName('first-contentful-paint')[0]?.startTime)
  ).jsonValue()

/** The page's own time, for script, style, layout and paint, from `cause` until all is drawn. */
async function busyMs(page: Page, cause: (run: number) => unknown): Promise<number> {
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  // The metric is a running total in seconds, so `busyMs` subtracts two readings.
  const taskMs = async () =>
    1000 *
    ((await session.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration')
      ?.value ?? 0)
  const durations: number[] = []
  // Leaves a second for work that is still going on from before, which would be counted in the
  // first run.
  await sleep(1000)
  for (let run = 0; run < 7; run++) {
    const before = await taskMs()
    await cause(run)
    // Gives the page time to receive and draw the change. The wait itself adds next to nothing,
    // since only the time the thread runs is counted.
    await sleep(600)
    durations.push((await taskMs()) - before)
  }
  return median(durations)
}

async function onPhone(served: Served, browser: Browser, items: number) {
  served.publish(items)
  // Its pulsing badge would be counted as work.
  served.controller.dispatch({ type: 'black', on: true })
  const page = await slowPhone(browser, served.newToken())
  await page.goto(`http://127.0.0.1:${served.port}/`)
  const paint = (await firstPaintMs(page)) ?? Number.NaN
  await page.locator('.card').first().waitFor()
  // Waits until the page has its connection, because a state sent earlier would not reach it.
  await page.locator('.badge:not([data-status=reconnecting])').waitFor()
  // A longer list takes longer to settle: 4 seconds for 500 items, 40 ms for 5.
  await sleep(items * 8)
  const live = await busyMs(page, served.step)
  await page.locator('nav button').nth(1).tap()
  // The page stays open on the second tab, so the caller can go on with it and must close it if it
  // is not wanted.
  return { page, paint, live, service: await busyMs(page, served.step) }
}

async function phone(served: Served): Promise<Row[]> {
  await using browser = await chromium.launch({ executablePath: ensureBrowser(), args: OFFLINE_SWITCHES })
  const small = await slowPhone(browser, '')
  // A page with hardly any content on the same slow phone shows what a first paint costs at the
  // least.
  await small.goto(`http://127.0.0.1:${served.port}/nowhere`)
  const smallPaint = (await firstPaintMs(small)) ?? Number.NaN
  await small.close()
  const few = await onPhone(served, browser, 5)
  // Closed before the next phone opens, so that only one page listens to the states.
  await few.page.close()
  const { page, paint, live, service } = await onPhone(served, browser, 500)

  await page.locator('nav button').nth(2).tap()
  await page.locator('.row').first().waitFor()
  await page.getByRole('searchbox').focus()
  // Seven characters for the seven runs of `busyMs`, typed one at a time, so the search text grows
  // with each run.
  const key = await busyMs(page, (run) => page.keyboard.press('hill we'[run] ?? ''))
  return [
    {
      what: 'slow phone: first paint',
      value: paint,
      limit: 1500,
      baseline: { what: 'a line of text', value: smallPaint },
    },
    {
      what: 'slow phone: a state, Live tab, 500 items',
      value: live,
      limit: 50,
      baseline: { what: '5 items', value: few.live },
    },
    {
      what: 'slow phone: a state, Service tab, 500 items',
      value: service,
      limit: 50,
      baseline: { what: '5 items', value: few.service },
    },
    { what: 'slow phone: a key in the search of 5000 songs, list included', value: key, limit: 50 },
  ]
}

export default async function lan(): Promise<Row[]> {
  const dir = temporaryDir()
  const served = await serve(dir)
  try {
    const rows = [await runningOrderReads(served), await fanOut(served), await stalledReader(served)]
    return [...rows, ...(await floods(served)), ...(await phone(served))]
  } finally {
    // The servers stop before the database is closed, as they read from it, and the directory goes
    // last. This happens after a failed measurement too.
    await Promise.all([served.remote.stop(), served.osc.stop()])
    served.repo.db.close()
    removeDir(dir)
  }
}

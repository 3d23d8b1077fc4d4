/*
 * Drives the whole program through its operator window and measures what the media panels cost:
 * opening the bin, changing a playback setting, playing a long queue and importing a PDF. Each
 * measurement launches a program of its own, which is closed when its function returns, and the
 * measurements run one after another so that they don't compete for the machine. Durations are
 * mostly taken inside the page, which keeps the round trip from the test process out of them.
 */
import { randomBytes } from 'node:crypto'
import { globSync } from 'node:fs'
import { basename, join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { setTimeout as sleep } from 'node:timers/promises'
import type { Page } from 'playwright'
import { button, openSection } from '../e2e/controls.ts'
import { choosePdf } from '../e2e/media-desk.ts'
import { fileIn, imagePage, pdfOf, type PdfPage, plainPng, silentWav, textPages } from '../e2e/media-files.ts'
import { loaded, reload, seed, sendIntent, tamper } from '../e2e/operator.ts'
import { Program, removeDir, temporaryDir } from '../e2e/program.ts'
import { ROOT } from '../scripts/lib/paths.ts'
import type { openPdf } from '../src/renderer/src/utils/pdf-import/open-pdf.ts'
import { writeMediaLibrary } from './big-library.ts'
import { median, type Row } from './row.ts'

/**
 * Twenty minutes, for an import that may outlast the default timeout of a Playwright wait.
 */
const NO_HURRY = { timeout: 1_200_000 }

/** Its `longest` is 0 until a task has taken more than 50 ms. */
const watchTasks = (page: Page) =>
  page.evaluateHandle(() => {
    // The object stays in the page, where the observer goes on changing it. The caller holds only
    // a handle and gets the latest value when it asks for the JSON.
    const seen = { longest: 0 }
    new PerformanceObserver((list) => {
      seen.longest = Math.max(seen.longest, ...list.getEntries().map(({ duration }) => duration))
    }).observe({ type: 'longtask' })
    return seen
  })

/**
 * Gives the milliseconds from the click to the first loaded picture, and the longest task up to
 * two seconds after that.
 */
async function openBin(files: number): Promise<{ tiles: number; longest: number }> {
  const userDataDir = temporaryDir()
  try {
    await writeMediaLibrary(userDataDir, files)
    await using program = await Program.launch({ userDataDir })
    await loaded(program)
    // Lets the work of starting up run out, so that its tasks are not blamed on the panel.
    await sleep(2000)
    // The button is looked up beforehand, so the time of finding it is not part of the figure.
    const rail = await button(program.operator.getByRole('navigation'), 'Media').elementHandle()
    const tasks = await watchTasks(program.operator)
    const tiles = await rail.evaluate(async (open: HTMLElement) => {
      const start = performance.now()
      open.click()
      const picture = () => document.querySelector<HTMLImageElement>('[aria-label="Media files"] img')
      // An image has a natural width of 0 until its data has arrived. A missing image and an
      // unloaded one both send the loop on to the next frame.
      while (!picture()?.naturalWidth) await new Promise(requestAnimationFrame)
      return performance.now() - start
    })
    // Tiles that load after the first picture can still block the page, so their tasks are awaited
    // too.
    await sleep(2000)
    return { tiles, ...(await tasks.jsonValue()) }
  } finally {
    // The program is disposed on leaving the try block, before this runs, so its folder is no
    // longer in use.
    removeDir(userDataDir)
  }
}

async function bin(): Promise<Row[]> {
  const [large, small] = [await openBin(3300), await openBin(12)]
  // Pairs a figure of the large bin with the same figure of the small one, so a cost that grows
  // with the number of files stands out.
  const figure = (name: keyof typeof large) => ({
    value: large[name],
    baseline: { what: '12 files', value: small[name] },
  })
  return [
    { what: 'first tiles of a bin of 3000 images and 300 videos', ...figure('tiles'), limit: 200 },
    { what: '  longest task (0: none over 50 ms)', ...figure('longest'), limit: 50 },
  ]
}

/** Draws, encodes and stores the pages with the same renderer, but without the dialog. */
async function bareLoop(pdf: Buffer): Promise<number> {
  await using program = await Program.launch()
  await loaded(program)
  // Part of the built file's name varies, so it is searched for in the build output. The page then
  // imports it by a path relative to its own address.
  const chunk = basename(globSync('out/**/open-pdf-*.js', { cwd: ROOT })[0] ?? '')
  const module = await program.operator.evaluateHandle<{ openPdf: typeof openPdf }>(
    `import('./assets/${chunk}')`,
  )
  // The answer has to be in place before the page asks for a PDF below.
  program.answerDialog(fileIn(program.userDataDir, 'bare.pdf', pdf))
  return await module.evaluate(async (renderer) => {
    const start = performance.now()
    const { data } = (await window.api.pickPdf()) as { data: Uint8Array }
    const file = await renderer.openPdf(data).promise
    // One canvas serves all pages. At scale 3 a page of 960 by 540 units fills it exactly.
    const canvas = Object.assign(document.createElement('canvas'), { width: 2880, height: 1620 })
    // Pages of a PDF count from 1. Each is drawn, encoded and stored before the next begins, so
    // nothing overlaps.
    for (let n = 1; n <= file.numPages; n++) {
      const page = await file.getPage(n)
      await page.render({ canvas, viewport: page.getViewport({ scale: 3 }) }).promise
      const png = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve))
      await window.api.mediaRegisterImage(String(n), await png!.bytes())
    }
    return performance.now() - start
  })
}

async function pdfImport(what: string, pages: PdfPage[]): Promise<Row[]> {
  const pdf = pdfOf(pages)
  // The bare loop comes first and closes its program before the next one starts. If it takes 10 s,
  // the import may take 12 s.
  const bare = await bareLoop(pdf)
  await using program = await Program.launch()
  await loaded(program)
  const nextMs = () =>
    program.operator.evaluate(async () => {
      const start = performance.now()
      await window.api.presentationIntent({ type: 'next' })
      return performance.now() - start
    })
  // Taken before the import starts, as the measure for the answers given during it.
  const atRest = await nextMs()
  const dialog = await choosePdf(program, fileIn(program.userDataDir, 'pages.pdf', pdf))
  const start = performance.now()
  // The end time is taken in this chain as soon as the text appears. The loop below looks only
  // about every half second and would add that delay.
  const finished = dialog
    .getByText('pages ready')
    .waitFor(NO_HURRY)
    .then(() => performance.now() - start)
  const answers: number[] = []
  // The elapsed time is a truthy number and ends the loop, while the sleep yields undefined and
  // leads to another request. The body runs before the first check, so the median has at least one
  // answer.
  do answers.push(await nextMs())
  while (!(await Promise.race([finished, sleep(500)])))
  return [
    {
      what: `import ${pages.length} ${what}`,
      value: await finished,
      limit: bare * 1.2,
      baseline: { what: 'the bare loop', value: bare },
    },
    { what: '  Next meanwhile', value: median(answers), baseline: { what: 'at rest', value: atRest } },
  ]
}

/**
 * Random bytes hardly compress, which makes the encoding of such a page expensive. Every call
 * makes a new picture of 388,800 bytes.
 */
const photoPage = () =>
  imagePage(
    '/Width 480 /Height 270 /BitsPerComponent 8 /ColorSpace /DeviceRGB /Interpolate true',
    randomBytes(480 * 270 * 3),
  )

async function playbackChange(): Promise<Row[]> {
  await using program = await Program.launch()
  const { operator } = program
  // The bytes cross into the page as a plain array and become a typed array there. All hundred
  // slides share the hash that comes back.
  const { hash } = await operator.evaluate(
    (bytes) => window.api.mediaRegisterImage('p', new Uint8Array(bytes)),
    [...plainPng([1, 2, 3])],
  )
  const slides = Array.from({ length: 100 }, (_, n) => ({
    id: `s${n}`,
    label: '',
    lines: [],
    kind: 'image' as const,
    mediaPath: hash,
  }))
  await seed(program, { items: [{ id: 'show', type: 'image', title: 'Slideshow', slides }] })
  await operator.getByText('Slideshow').first().click()
  await sendIntent(program, { type: 'take' })
  await button(operator, 'Playback').click()
  // Added only now, so the inserts that set up the show are not counted. SQLite fires the trigger
  // once per inserted row, and the running order has a single item, so one insert of it counts as
  // one save.
  tamper(
    program,
    `CREATE TABLE saves (at); CREATE TRIGGER count_saves AFTER INSERT ON service_items BEGIN INSERT INTO saves VALUES (1); END`,
  )
  const { ms, states } = await operator
    .getByRole('switch', { name: 'Background' })
    .evaluate(async (toggle: HTMLElement) => {
      const times: number[] = []
      // Subscribed before the click, so that no state is missed.
      window.api.onPresentationState(() => times.push(performance.now()))
      const start = performance.now()
      toggle.click()
      // Waits a fixed time instead of stopping at the first state, because later ones have to be
      // counted as well. The duration runs to the last of them.
      await new Promise((resolve) => setTimeout(resolve, 3000))
      return { ms: Math.max(...times) - start, states: times.length }
    })
  // A second connection to the file of the running program. It is closed before the program, since
  // disposal goes in reverse order of declaration.
  using db = new DatabaseSync(join(program.userDataDir, 'orvanta.sqlite'))
  return [
    { what: 'one Playback change of 100 slides, until it is on air', value: ms },
    { what: '  saves', value: db.prepare('SELECT * FROM saves').all().length, unit: '', limit: 1 },
    { what: '  states published', value: states, unit: '', limit: 1 },
  ]
}

async function longQueue(): Promise<Row[]> {
  await using program = await Program.launch()
  const { operator } = program
  program.answerDialog(fileIn(program.userDataDir, 'Prelude.wav', silentWav(600)))
  await operator.evaluate(async () => {
    const [track] = await window.api.pickMediaFiles('audio')
    // Writes the queue straight into local storage, with the same track 500 times. The page has to
    // be loaded again to start from it.
    localStorage.setItem('orvanta.audio', JSON.stringify({ queue: Array(500).fill(track?.hash) }))
  })
  await reload(program)
  const section = await openSection(program.operator, 'Audio')
  /** React gives an element a new record of properties whenever it draws it. */
  const redrawn = () =>
    section.getByRole('list').evaluate(async (list) => {
      const drawings = () =>
        [...list.querySelectorAll('[data-nav]')].map(
          (row) => Object.entries(row).find(([key]) => key.startsWith('__reactProps'))![1] as unknown,
        )
      const before = drawings()
      await new Promise((resolve) => setTimeout(resolve, 3000))
      // Compares the records by identity at the same position. Only the two ends of the three
      // seconds are compared, so a row counts once however often it was drawn.
      return drawings().filter((props, row) => props !== before[row]).length
    })
  // Has to be measured before Play is pressed.
  const baseline = { what: 'paused', value: await redrawn() }
  await button(section, 'Play').click()
  await section.getByText('Now playing').waitFor()
  return [
    {
      what: 'rows of a queue of 500 drawn again in 3 s of music',
      value: await redrawn(),
      unit: '',
      limit: 0,
      baseline,
    },
  ]
}

export default async function measureMediaPanels(): Promise<Row[]> {
  return [
    ...(await bin()),
    ...(await playbackChange()),
    ...(await longQueue()),
    ...(await pdfImport('text pages', textPages(300))),
    ...(await pdfImport('photo pages', Array.from({ length: 8 }, photoPage))),
  ]
}

/*
 * Times pagination, text fitting and video drawing inside a browser page and returns the figures
 * as rows. `measure` waits for the theme font, then awaits the parts in turn, so that they don't
 * compete for the page's thread. Fitting and video draw through `show` into a single React root,
 * so a drawing replaces the one before it. `video` fills the shared `videoUrl` before it shows a
 * clip.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { TRANSITION_KINDS } from '#core/show/transition.ts'
import type { Slide } from '#core/slide.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { MediaUrlContext } from '#render/contexts.ts'
import { HASH_A, prose, textSlide, videoSlide } from '#render/fixtures/show.ts'
import '#render/fonts/theme-fonts.css'
import { expandSlides } from '#render/paginate.ts'
import { SlideStage, type SlideStageProps } from '#render/slide-stage/slide-stage.tsx'
import { domMeasureText, resetMeasureCache } from '#render/text/measure.ts'
import { splitWords } from '#render/text/words.ts'
import { medianMs, type Row } from './row.ts'

const [theme] = DEFAULT_THEMES
const FONT = `600 100px ${theme.fontFamily}`
const VIDEO_SECONDS = 12
const TRANSITION_MS = 1000

const root = createRoot(document.body.appendChild(document.createElement('div')))
let videoUrl = ''

/**
 * `flushSync` makes React commit before `show` returns. Without it `fitting` could stop its clock
 * and read its count before the slide is in the document. `props` comes last, so a caller can
 * replace the defaults.
 */
function show(props: SlideStageProps): void {
  flushSync(() =>
    root.render(
      <MediaUrlContext value={() => videoUrl}>
        <SlideStage mode="output" width={1920} theme={theme} {...props} />
      </MediaUrlContext>,
    ),
  )
}

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))
const nextFrame = () => new Promise(requestAnimationFrame)

/** Numbered words, so that there are about as many different ones as in a real book. */
const varied = (count: number, seed: number) =>
  splitWords(prose(count, seed))
    .map((word, index) => (index % 3 === 0 ? `${word}${(index + seed) % 80}` : word))
    .join(' ')

async function pagination(what: string, slides: Slide[], flow: boolean, limit: number): Promise<Row> {
  const words = slides.flatMap(({ lines }) => lines.flatMap(splitWords))
  // Empties the cache before each of the five runs; otherwise the later ones could reuse the
  // widths that the first one found.
  const cold = (work: () => unknown) => medianMs(5, () => (resetMeasureCache(), work()))
  return {
    what,
    limit,
    value: await cold(() => expandSlides(slides, theme, domMeasureText, { flow })),
    baseline: {
      what: 'each word measured once',
      value: await cold(() => words.map((word) => domMeasureText(word, FONT))),
    },
  }
}

async function fitting(): Promise<Row[]> {
  let layouts = 0
  const real = Object.getOwnPropertyDescriptor(Element.prototype, 'scrollHeight')
  // This getter shadows the one on `Element.prototype` for HTML elements: it counts a read, then
  // passes it to the real getter with the same element.
  Object.defineProperty(HTMLElement.prototype, 'scrollHeight', {
    get(this: Element): unknown {
      layouts++
      return real?.get?.call(this)
    },
  })
  const slides = Array.from({ length: 50 }, (_, seed) => textSlide([prose(30, seed + 1)]))
  const pass = async (what: string, limit: number): Promise<Row[]> => {
    let most = 0
    // There are as many runs as slides, so a pass draws each slide once. The duration is a median,
    // but the count is that of the worst slide: 2, 9 and 4 reads give 9.
    const value = await medianMs(slides.length, (run) => {
      layouts = 0
      show({ slide: slides[run] ?? null })
      most = Math.max(most, layouts)
    })
    return [
      { what: `fitting ${what}`, value: most, unit: 'layouts', limit },
      { what: `drawing ${what}`, value },
    ]
  }
  // Order matters: the second pass draws the same 50 texts as the first, and its limit of 0 allows
  // no read of `scrollHeight`.
  return [...(await pass('a text never seen', 16)), ...(await pass('a text seen before', 0))]
}

/** A 1080p clip of moving bars. */
async function recordVideo(): Promise<string> {
  const canvas = Object.assign(document.createElement('canvas'), { width: 1920, height: 1080 })
  const context = canvas.getContext('2d')
  if (!context) throw new Error('No canvas')
  const recorder = new MediaRecorder(canvas.captureStream(30), { mimeType: 'video/webm;codecs=vp8' })
  // Listens before the start. Without a time slice the recorder hands over its data after `stop`,
  // so this event holds the whole clip.
  const clip = new Promise<BlobEvent>((resolve) => recorder.addEventListener('dataavailable', resolve))
  const started = performance.now()
  recorder.start()
  for (let frame = 0; performance.now() - started < VIDEO_SECONDS * 1000; frame++) {
    context.fillStyle = `hsl(${frame * 7} 70% 40%)`
    context.fillRect((frame * 40) % 1920, 0, 200, 1080)
    await pause(33)
  }
  recorder.stop()
  return URL.createObjectURL((await clip).data)
}

async function meanFrameMs(): Promise<number> {
  const started = await nextFrame()
  let now = started
  let frames = 0
  // Stops at the first frame at least 1000 ms after the start. Frames 30 ms apart end it after 34,
  // at 1020 ms, and 1020 / 34 gives 30.
  for (; now - started < TRANSITION_MS; frames++) now = await nextFrame()
  return (now - started) / frames
}

async function video(): Promise<Row[]> {
  videoUrl = await recordVideo()
  const clip = () => ({
    slide: videoSlide(HASH_A, { media: { muted: true } }),
    layers: { playback: { paused: false, offsetMs: 0, at: Date.now() } },
  })

  let seeks = 0
  // `seeking` doesn't bubble, so the document has to listen in the capture phase.
  document.addEventListener('seeking', () => seeks++, true)
  const playing = clip()
  show(playing)
  await pause(1000)
  const baseline = { what: 'the video alone', value: await meanFrameMs() }
  // Seconds 2 to 10 make nine redraws; with the two seconds before them that is 11 s, within the
  // 12 s clip. The cloned layers hold equal values in new objects, which must not cause a seek.
  for (let second = 2; second < VIDEO_SECONDS - 1; second++) {
    show({ ...playing, layers: { ...structuredClone(playing.layers), message: `State ${second}` } })
    await pause(1000)
  }
  const rows: Row[] = [{ what: 'playing a video for 11 s', value: seeks, unit: 'seeks', limit: 0 }]

  for (const kind of TRANSITION_KINDS.filter((each) => each !== 'cut')) {
    show({ slide: textSlide([prose(14)]) })
    await pause(200)
    show({ ...clip(), transition: { kind, ms: TRANSITION_MS } })
    rows.push({ what: `a frame of a ${kind} from text to video`, value: await meanFrameMs(), baseline })
  }
  return rows
}

export default async function measure(): Promise<Row[]> {
  await document.fonts.load(FONT)
  await document.fonts.ready
  const songs = Array.from({ length: 500 * 8 }, (_, slide) =>
    textSlide([1, 2, 3, 4].map((line) => varied(6, slide * 4 + line))),
  )
  return [
    await pagination('paginating a passage of 25,000 words', [textSlide([varied(25_000, 1)])], true, 100),
    await pagination('paginating 500 songs of 8 slides', songs, false, 300),
    ...(await fitting()),
    ...(await video()),
  ]
}

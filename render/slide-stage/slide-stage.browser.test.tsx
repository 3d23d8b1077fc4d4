/*
 * Runs `SlideStage` in a real browser and checks what is drawn, animated and played. `mountStage`
 * renders the first props and returns a function that draws the next ones into the same tree, so a
 * test can follow a slide from one state to another. The tests cover geometry, the order of
 * layers, transitions and the clocks of videos. Helpers such as `frames` read the result from the
 * page rather than from the component.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { DEFAULT_PROP } from '#core/show/prop.ts'
import type { VideoPlayback } from '#core/show/snapshot.ts'
import { type Transition, TRANSITION_DIRECTIONS } from '#core/show/transition.ts'
import { MediaUrlContext } from '../contexts.ts'
import videoUrl from '../fixtures/one-minute.webm?url&no-inline'
import { all, drawnAt, one, oneVideo } from '../fixtures/page.ts'
import { countdown, HASH_A, HASH_B, textSlide, videoSlide } from '../fixtures/show.ts'
import { FALLBACK_THEME } from '../layout/theme-look.ts'
import { SlideStage, type SlideStageProps } from './slide-stage.tsx'

/**
 * A minute is long enough for the transition to be still running when a test looks at it.
 */
const SLOW: Transition = { kind: 'crossfade', ms: 60_000 }
/**
 * The hash is only a fragment, so different media hashes give different addresses for one and the
 * same film.
 */
const mediaUrl = (hash: string) => `${videoUrl}#${hash}`

/** Draws with fresh copies of everything, as a page does. */
async function mountStage(first: SlideStageProps) {
  // Cloning gives each render new objects, so a frame or video that survives cannot owe it to an
  // unchanged reference. The props come after the defaults and may override `mode` and `width`.
  const stage = (props: SlideStageProps) => (
    <MediaUrlContext value={mediaUrl}>
      <SlideStage mode="output" width={960} {...structuredClone(props)} />
    </MediaUrlContext>
  )
  const view = await render(stage(first))
  return (props: SlideStageProps) => view.rerender(stage(props))
}

const frames = () =>
  all('[data-layer="content"]').map((frame) => `${frame.textContent} ${frame.dataset.phase}`)
const playingFrom = (offsetMs: number): VideoPlayback => ({ paused: false, offsetMs, at: Date.now() })

afterEach(() => vi.useRealTimers())

test('the canvas is centred in its host; the background bleeds, the mask cuts', async () => {
  // The host is 1000 wide, so the scale is 1000 / 1920 = 0.5208 and the canvas is 562.5 high,
  // starting at 218.75. The mask's top is 218.75 + 48 × 0.5208 = 243.75 and its left edge 96 ×
  // 0.5208 = 50.
  const mask = { x: 96, y: 48, w: 960, h: 540 }
  await render(
    <div style={{ width: 1000, height: 1000, transform: 'scale(0.5)' }}>
      <SlideStage fill slide={textSlide(['a'])} mask={mask} />
    </div>,
  )
  const host = one('[data-stage-scale]')
  expect([host.dataset.stageScale, host.style.clipPath]).toEqual([
    '0.5208',
    'inset(243.75px 450px 475px 50px)',
  ])
  // Drawn sizes include the outer `scale(0.5)`, while the stage's own scale above does not: the
  // background covers 500 by 500 and the text starts at 218.75 / 2, about 109.
  expect(drawnAt(one('[data-element="shape"]'))).toEqual({ x: 0, y: 0, w: 500, h: 500 })
  expect(drawnAt(one('[data-element="text"]'))).toEqual({ x: 0, y: 109, w: 500, h: 281 })
})

test('layers are stacked in order, and a look takes them away', async () => {
  const layers = {
    backgroundMedia: videoSlide(HASH_A),
    props: [{ ...DEFAULT_PROP, id: 'p', name: '', kind: 'clock' as const }],
    timer: countdown(5000, null),
    message: 'Hello',
  }
  const names = () => all('[data-layer]').map((layer) => layer.dataset.layer)
  const show = await mountStage({ slide: textSlide(['a']), layers })
  expect(names()).toEqual(['background', 'background-media', 'content', 'props', 'timer', 'message', 'black'])
  expect(drawnAt(one('[data-element="timer"]'))).toEqual({ x: 616, y: 24, w: 320, h: 70 })

  // With the other content taken away by the look, the timer grows from its corner to the full 960
  // by 540.
  await show({ slide: videoSlide(HASH_B), layers, look: { media: false, props: false, message: false } })
  expect(names()).toEqual(['background', 'timer', 'black'])
  expect(drawnAt(one('[data-element="timer"]'))).toEqual({ x: 0, y: 0, w: 960, h: 540 })

  // Without a width there is no scale to draw at, and only the black layer remains.
  await show({ slide: textSlide(['a']), layers, width: 0 })
  expect(names()).toEqual(['black'])
})

test('a leaving slide goes when its time is up, whatever else arrives meanwhile', async () => {
  // Only the timeouts are faked, so rendering and animations go on as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const transition: Transition = { kind: 'crossfade', ms: 400 }
  const show = await mountStage({ slide: textSlide(['a']), transition })
  // The first slide appears without a transition.
  expect(document.getAnimations()).toEqual([])

  await show({ slide: textSlide(['b']), transition })
  // The frame is removed after 480 ms, 80 more than the transition lasts. The render at 479 brings
  // new props; if it started the timeout again, the single millisecond below would not be enough.
  vi.advanceTimersByTime(479)
  await show({ slide: textSlide(['b']), transition, layers: { message: 'Hello', playback: playingFrom(0) } })
  expect(frames()).toEqual(['a out', 'b in'])
  vi.advanceTimersByTime(1)
  // Polling waits on real timeouts, so they must be back before `expect.poll`.
  vi.useRealTimers()
  await expect.poll(frames).toEqual(['b in'])
})

test('a cut ends a transition, and the slide on air never comes in a second time', async () => {
  const show = await mountStage({ slide: textSlide(['a']), transition: SLOW })
  await show({ slide: textSlide(['b']), transition: SLOW })
  const onAir = one('[data-phase="in"]')

  // The slide is the same, so no frame is added; the cut only ends the running transition. The
  // next render brings back the slow one with another theme, and must not start the entry again.
  await show({ slide: textSlide(['b']), transition: { kind: 'cut', ms: 0 } })
  await show({ slide: textSlide(['b']), transition: SLOW, theme: { ...FALLBACK_THEME, fontSize: 4 } })
  expect(all('[data-layer="content"]')).toEqual([onAir])
  expect(document.getAnimations()).toEqual([])
})

/**
 * The side from which the new slide comes, in canvas widths and heights: a push to the left brings
 * it in from the right.
 */
const STEP = { left: [1, 0], right: [-1, 0], up: [0, 1], down: [0, -1] } as const

test.each(TRANSITION_DIRECTIONS)(
  'half-way through a push %s the slides lie side by side',
  async (direction) => {
    const transition: Transition = { kind: 'push', ms: 60_000, direction }
    const show = await mountStage({ slide: textSlide(['a']), transition })
    await show({ slide: textSlide(['b']), transition })
    for (const animation of document.getAnimations()) {
      animation.pause()
      // Setting the time of paused animations makes the position exact: half of 60,000 ms puts
      // each slide half of 960 or 540 away.
      animation.currentTime = 30_000
    }
    const [x, y] = STEP[direction]
    expect(all('[data-element="text"]').map((text) => drawnAt(text))).toMatchObject([
      { x: 0 - 480 * x, y: 0 - 270 * y },
      { x: 480 * x, y: 270 * y },
    ])
  },
)

test('a leaving video keeps its own clock', async () => {
  const show = await mountStage({
    slide: videoSlide(HASH_A),
    transition: SLOW,
    layers: { playback: playingFrom(30_000) },
  })
  const leaving = oneVideo()
  // Until the video has data the polled value is `false`, which fails the comparison and leads to
  // another try.
  await expect.poll(() => leaving.readyState > 2 && leaving.currentTime).toBeGreaterThanOrEqual(30)

  const next = { slide: videoSlide(HASH_B, { media: { volume: 0.25 } }), transition: SLOW }
  await show({ ...next, layers: { playback: playingFrom(0) } })
  // The second record pauses the new video at 12 seconds. The leaving one must not follow it, and
  // so still plays beyond 30 at the end.
  await show({ ...next, layers: { playback: { paused: true, offsetMs: 12_000, at: null } } })
  const coming = oneVideo('[data-phase="in"]')
  await expect.poll(() => coming.readyState > 2 && coming.currentTime).toBe(12)

  expect([coming.paused, coming.volume, coming.crossOrigin]).toEqual([true, 0.25, 'anonymous'])
  expect([leaving.isConnected, leaving.paused, leaving.currentTime >= 30]).toEqual([true, false, true])
})

test("black covers a video and holds it; a theme's video ignores the playback record", async () => {
  const theme = { ...FALLBACK_THEME, backgroundType: 'video' as const, backgroundMedia: HASH_B }
  const props = { slide: videoSlide(HASH_A), theme, layers: { playback: playingFrom(30_000) } }
  const show = await mountStage(props)
  // The elements are collected once, the theme's video first, so the later checks also show that
  // black did not replace them.
  const videos = [...document.querySelectorAll('video')]
  const state = () =>
    videos.map(({ isConnected, paused, currentTime }) => [isConnected && !paused, currentTime >= 30])
  // The theme's video runs from its own beginning and is still short of 30 seconds; the slide's
  // video has been moved there by the record.
  const playing = [
    [true, false],
    [true, true],
  ]
  await expect.poll(state).toEqual(playing)

  await show({ ...props, paused: true, layers: { ...props.layers, black: true } })
  expect(videos.map(({ paused }) => paused)).toEqual([true, true])
  expect(getComputedStyle(one('[data-layer="black"]')).opacity).toBe('1')

  await show(props)
  await expect.poll(state).toEqual(playing)
})

// All three are muted whatever the slide says. Only the preview of a slide that is itself muted
// plays by itself; a thumbnail stays still even then.
test.each([
  ['preview', { loop: true, muted: true }, true],
  ['preview', { loop: true }, false],
  ['thumbnail', { loop: true, muted: true }, false],
] as const)('a video in a %s with %j is silent; it moves: %s', async (mode, media, autoplay) => {
  await mountStage({ slide: videoSlide(HASH_A, { media }), mode })
  const video = oneVideo()
  expect([video.muted, video.autoplay, video.crossOrigin]).toEqual([true, autoplay, 'anonymous'])
})

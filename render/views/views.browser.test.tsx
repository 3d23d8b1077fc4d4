/*
 * Renders slide stages and a transition sample in a real browser and checks what appears there:
 * drawn boxes, computed styles, fault texts, live states and animations. Small builders make the
 * slides, and contexts around a stage supply the clock offset, media addresses, fault texts and
 * live input. Much settles only after a file has failed or a camera has opened, so such results
 * are polled. Fake timers and spies are global, so a hook puts them back after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import type { DesignElement } from '#core/decks/design.ts'
import { DEFAULT_BACKGROUND_ANIMATION } from '#core/themes/theme.ts'
import { ClockOffsetContext, LiveInputContext, MediaUrlContext, FaultTextsContext } from '../contexts.ts'
import { all, drawnAt, one, oneVideo, texts } from '../fixtures/page.ts'
import { countdown, HASH_A, textSlide } from '../fixtures/show.ts'
import { FALLBACK_THEME } from '../layout/theme-look.ts'
import { SlideStage } from '../slide-stage/slide-stage.tsx'
import { TransitionSample } from '../transition-sample.tsx'

const designed = (...elements: DesignElement[]) =>
  textSlide([], { kind: 'design', design: { background: { color: 'transparent' }, elements } })
/**
 * No real device has this id, so a stage can find the camera by its label only. Another `id` makes
 * it another slide.
 */
const camera = (label: string, id = 's') =>
  textSlide([], { id, kind: 'live', live: { label, deviceId: 'gone' } })
const liveStates = () => all('[data-live-state]').map((view) => view.dataset.liveState)

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('a crop, a stroke and a QR code keep to their boxes', async () => {
  const box = { x: 100, y: 200, w: 400, h: 300 }
  const slide = designed(
    { id: 'i', box, kind: 'image', hash: HASH_A, fit: 'cover', crop: { x: -0.5, y: -1, w: 2, h: 3 } },
    { id: 's', box, kind: 'shape', shape: 'rect', fill: '#ffffff', stroke: { color: '#000000', width: 20 } },
    { id: 'q', box, kind: 'qr', value: 'welcome', fg: '#000000', bg: '#ffffff' },
    { id: 'too-long', box, kind: 'qr', value: '€'.repeat(1000), fg: '#000000', bg: '#ffffff' },
  )
  await render(<SlideStage slide={slide} layers={{ background: false }} width={1920} />)
  // A crop is measured in fractions of the box: x is 100 - 0.5 × 400 = -100, y is 200 - 1 × 300 =
  // -100, and the picture is 2 × 400 wide and 3 × 300 high.
  expect(drawnAt(one('[data-element-id="d-i"] img'))).toEqual({ x: -100, y: -100, w: 800, h: 900 })
  expect(drawnAt(one('[data-element="shape"]'))).toEqual(box)
  // The code is a centred square: side 300, x = 100 + (400 - 300) / 2 = 150. The list has one
  // entry because 1000 euro signs take 3000 bytes, more than a QR code can hold, and that element
  // draws no image.
  await expect
    .poll(() => all('[data-element="qr"] img').map((code) => drawnAt(code)))
    .toEqual([{ ...box, x: 150, w: 300 }])
})

const FAULT_TEXTS = { image: 'Cannot show', video: 'Cannot play' }

test('an image whose file is missing is marked for the operator and not for the audience', async () => {
  const stage = <SlideStage slide={textSlide([], { kind: 'image', mediaPath: HASH_A })} width={200} />
  await render(
    <>
      {stage}
      <FaultTextsContext value={FAULT_TEXTS}>{stage}</FaultTextsContext>
    </>,
  )
  await expect
    .poll(() => all('img').map((img) => getComputedStyle(img).visibility))
    .toEqual(['hidden', 'hidden'])
  // Both copies hide the broken image, but only the one inside the context has a text to show.
  expect(texts('[data-media-fault]')).toEqual(['Cannot show'])
})

/** A WAV file of four silent samples: like a video whose picture has no decoder, it loads without an error. */
const SOUND_ONLY = 'data:audio/wav;base64,UklGRigAAABXQVZFZm10IBAAAAABAAEAQB8AAEAfAAABAAgAZGF0YQQAAACAgICA'

test.each([
  ['damaged', 'data:video/mp4,nonsense'],
  ['without a picture', SOUND_ONLY],
])('a video that is %s is marked for the operator and not for the audience', async (_what, url) => {
  const stage = (
    <SlideStage slide={textSlide([], { kind: 'video', mediaPath: HASH_A })} mode="output" width={200} />
  )
  await render(
    <MediaUrlContext value={() => url}>
      {stage}
      <FaultTextsContext value={FAULT_TEXTS}>{stage}</FaultTextsContext>
    </MediaUrlContext>,
  )
  // A video has answered once it reports an error or has read its metadata, which lifts
  // `readyState` above 0.
  const answered = (video: HTMLElement) =>
    video instanceof HTMLVideoElement && !!(video.error ?? video.readyState)
  await expect.poll(() => all('video').map(answered)).toEqual([true, true])
  // Makes sure that the two cases fail in different ways: the damaged file sets an error, the
  // sound alone leaves it null.
  expect(oneVideo().error === null).toBe(url === SOUND_ONLY)
  await expect.poll(() => texts('[data-media-fault]')).toEqual(['Cannot play'])
})

test("timers and tokens flip together on the main process's clock, and what stands still sets no timer", async () => {
  // The page's clock reads 1,000,000, and the offset of 60,000 puts the main process at 1,060,000.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: 1_000_000 })
  const stage = (startedAt: number | null, message: string) => {
    const timer = countdown(1000, startedAt)
    return (
      <ClockOffsetContext value={60_000}>
        <SlideStage slide={null} width={480} layers={{ timer, timers: [timer], message }} />
      </ClockOffsetContext>
    )
  }
  const view = await render(stage(null, 'No tokens'))
  expect(vi.getTimerCount()).toBe(0)

  const running = stage(1_060_000 - 300, 'In {timer}')
  await view.rerender(running)
  const after = async (ms: number) => {
    await vi.advanceTimersByTimeAsync(ms)
    const timer = one('[data-element="timer"] span')
    return [timer.textContent, ...texts('[role="status"]'), getComputedStyle(timer).color]
  }
  // The countdown began 300 ms ago, so 999 of its 1000 ms have passed and the last one rounds up
  // to 0:01. At 1005 ms it shows 0:00, still white; at 2005 ms it is a second over and red.
  expect(await after(699)).toEqual(['0:01', 'In 0:01', 'rgb(255, 255, 255)'])
  expect(await after(6)).toEqual(['0:00', 'In 0:00', 'rgb(255, 255, 255)'])
  expect(await after(1000)).toEqual(['-0:01', 'In -0:01', 'rgb(255, 77, 79)'])
})

test.each([
  ['flow', 'preview', [1, 0.5, 0]],
  ['flow', 'thumbnail', []],
  ['aurora', 'thumbnail', [1, 1, 1]],
] as const)(
  "a %s background in a %s takes its phase from the main process's clock",
  async (style, mode, opacities) => {
    vi.useFakeTimers({ toFake: ['Date'], now: 400_000 + 5000 })
    const backgroundAnimation = { ...DEFAULT_BACKGROUND_ANIMATION, style }
    await render(
      <ClockOffsetContext value={10_000}>
        <SlideStage
          slide={null}
          theme={{ ...FALLBACK_THEME, backgroundType: 'animated', backgroundAnimation }}
          mode={mode}
        />
      </ClockOffsetContext>,
    )
    // Only `Date` is faked, so the animations have moved on in real time since they were drawn.
    // Back at 0, just the phase they were given at the start counts.
    for (const animation of document.getAnimations()) animation.currentTime = 0
    expect(all('[data-animation] > div').map((layer) => Number(getComputedStyle(layer).opacity))).toEqual(
      opacities,
    )
  },
)

async function cameraLabel(): Promise<string> {
  const [track] = (await navigator.mediaDevices.getUserMedia({ video: true })).getTracks()
  // Released at once, so that the test itself starts with the camera closed.
  track?.stop()
  return track?.label ?? ''
}

const liveTrack = () => (oneVideo().srcObject as MediaStream).getTracks()[0]

test('slides that show the same camera open it once, and it closes after the last', async () => {
  const label = await cameraLabel()
  // Set after `cameraLabel`, whose own call would otherwise count.
  const opened = vi.spyOn(navigator.mediaDevices, 'getUserMedia')
  const stages = (id: string) =>
    [1, 2].map((key) => <SlideStage key={key} slide={camera(label, id)} width={200} />)
  const view = await render(stages('first'))
  await expect.poll(liveStates).toEqual(['playing', 'playing'])
  // The keys stay the same, so both stages live on and only their slide changes. The camera must
  // stay open across that change.
  await view.rerender(stages('second'))
  await expect.poll(liveStates).toEqual(['playing', 'playing'])
  expect(opened).toHaveBeenCalledOnce()

  // Taken now, because the video is gone after the unmount.
  const track = liveTrack()
  await view.unmount()
  await expect.poll(() => track?.readyState).toBe('ended')
})

test('a camera unplugged on air shows as missing, and the next slide tries it again', async () => {
  const label = await cameraLabel()
  const view = await render(<SlideStage slide={camera(label)} width={200} />)
  await expect.poll(liveStates).toEqual(['playing'])
  const lost = liveTrack()
  // A track that code stops fires no such event, so the test sends it by hand.
  lost?.dispatchEvent(new Event('ended'))
  await expect.poll(liveStates).toEqual(['missing'])

  await view.rerender(<SlideStage slide={camera(label, 'again')} width={200} />)
  await expect.poll(liveStates).toEqual(['playing'])
  expect(liveTrack()).not.toBe(lost)
})

test('an unknown camera, a thumbnail and a page without cameras show the placeholder', async () => {
  const label = await cameraLabel()
  await render(
    <>
      <SlideStage slide={camera('Unplugged')} width={200} />
      <SlideStage slide={camera(label)} width={200} mode="thumbnail" />
      <LiveInputContext value={false}>
        <SlideStage slide={camera(label)} width={200} mode="output" />
      </LiveInputContext>
    </>,
  )
  await expect.poll(liveStates).toEqual(['missing', 'still', 'still'])
})

test('a transition sample stands part of the way, and swaps its cards while it plays', async () => {
  const timings = () =>
    document.getAnimations().map(({ playState, effect }) => {
      const { duration, delay = 0 } = effect?.getTiming() ?? {}
      return [playState, duration, Math.round(delay)]
    })
  const view = await render(<TransitionSample transition={{ kind: 'fade', ms: 5000 }} />)
  // The sample lasts 700 ms in place of the 5000. The negative delays start the cards part of the
  // way in, one whole duration apart: 770 - 70 = 700.
  expect(timings()).toEqual([
    ['paused', 700, -770],
    ['paused', 700, -70],
  ])

  await view.rerender(<TransitionSample transition={{ kind: 'cut', ms: 0 }} playing />)
  const bars = () => all('[style*="border-radius"]').length
  // The count has to go from three to two, which a sample that stands still would not do. A cut of
  // 0 ms plays too.
  await expect.poll(bars).toBe(3)
  await expect.poll(bars).toBe(2)
})

/*
 * Tests `OutputApp` in a real browser by playing the part of the main process. `mountOutput` draws
 * the app with a subscription of its own, and `send` passes it one state after another; the tests
 * then look at the text, styles, videos and positions on the page. The tables cover what each kind
 * of output draws, what happens when a part cannot be drawn, and which clock a timer follows. The
 * last test checks that foreign styles leave the layout alone.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { DEFAULT_LOWER_THIRD_LOOK, DEFAULT_STAGE_LOOK } from '#core/outputs/look.ts'
import type { OutputBlock, OutputRenderState } from '#core/outputs/render-state.ts'
import { DEFAULT_PROP } from '#core/show/prop.ts'
import type { Layers } from '#core/show/snapshot.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import type { ReferencePlacement } from '#core/themes/theme.ts'
import { LiveInputContext } from '#render/contexts.ts'
import VIDEO from '#render/fixtures/one-minute.webm?url'
import { all, drawnAt, leftToRight, one, oneVideo, texts } from '#render/fixtures/page.ts'
import { countdown, HASH_A, HASH_B, onAir, prose, textSlide, videoSlide } from '#render/fixtures/show.ts'
import operatorCss from '../styles/index.css?inline'
import { OutputApp } from './output-app.tsx'
import { stageLabels } from './stage-labels.ts'

const IMAGE = 'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 4 1"/>'
const SLIDE = textSlide(['Amazing grace'])

async function mountOutput(foreignClock = false) {
  const unsubscribe = vi.fn()
  // Does nothing until the app subscribes in its effect, which puts the app's callback here.
  let receive: (state: OutputRenderState) => void = () => {}
  // Made once for each mount: the app's effect depends on `subscribe`, so a new function at each
  // draw would unsubscribe and subscribe again.
  const subscribe = (callback: typeof receive) => ((receive = callback), unsubscribe)
  const app = (
    <LiveInputContext value={false}>
      <OutputApp
        outputId="o1"
        subscribe={subscribe}
        foreignClock={foreignClock}
        labels={stageLabels(() => null)}
        mediaUrl={(hash) => (hash === HASH_B ? VIDEO : IMAGE)}
      />
    </LiveInputContext>
  )
  const view = await render(app)
  // The element is the same, so the rerender changes no props; awaiting it lets the state just
  // received reach the page before a test looks.
  const send = (state: OutputRenderState) => {
    receive(state)
    return view.rerender(app)
  }
  return { view, send, unsubscribe }
}

test('an output is empty until its first state, then draws each as its kind', async () => {
  const { view, send, unsubscribe } = await mountOutput()
  // Before any state the page goes by the `outputId` prop; the states sent later carry the id
  // "main".
  expect(all('[data-output="o1"] [data-layer]').map((layer) => layer.dataset.layer)).toEqual(['black'])

  await send(onAir(SLIDE, {}, { transparent: true }))
  expect(texts('[data-output="main"] [data-layer="content"]')).toEqual(['Amazing grace'])
  expect(document.documentElement.dataset.transparent).toBe('')
  expect(getComputedStyle(one('[data-stage-scale]')).backgroundColor).toBe('rgba(0, 0, 0, 0)')

  await send(onAir(SLIDE, { nextIsEnd: true }, { kind: 'stage', stage: DEFAULT_STAGE_LOOK }))
  expect(texts('[data-region="next"]')).toEqual(['NextEnd'])
  // The attribute is removed, not set to false, once a state is not transparent.
  expect(document.documentElement.dataset.transparent).toBeUndefined()

  await send(onAir(SLIDE, {}, { kind: 'lowerThird', lowerThird: DEFAULT_LOWER_THIRD_LOOK }))
  expect(texts('[data-lower-third]')).toEqual(['Amazing grace'])

  await view.unmount()
  expect(unsubscribe).toHaveBeenCalledOnce()
})

/**
 * Replaces the named layers and leaves the others as `onAir` made them.
 */
const withLayers = (state: OutputRenderState, layers: Partial<Layers>): OutputRenderState => ({
  ...state,
  layers: { ...state.layers, ...layers },
})
const scripture = (line: string, referencePlacement: ReferencePlacement) =>
  onAir(textSlide([line], { reference: { primary: 'John 3:16' } }), {
    theme: { ...DEFAULT_THEMES[0], referencePlacement, referenceFormat: 'plain' },
  })
/**
 * All three options differ from a video element's defaults (sound on, no loop, volume 1), so
 * reading them back proves that they were applied.
 */
const QUIET_VIDEO = videoSlide(HASH_B, { media: { muted: true, loop: true, volume: 0.2 } })
const LOGO = { ...DEFAULT_PROP, id: 'p', name: '', kind: 'text', text: 'Logo' } as const

// Each row has a name, a state, a look at the page and what it should find. The look is a function
// because it can run only after the state is drawn. In the Hebrew row the "!" ends the line and so
// stands left of the word, while the reference begins it and stands on the right.
test.each<[string, OutputRenderState, () => unknown, unknown]>([
  ['a prop', onAir(SLIDE, { props: [LOGO] }), () => texts('[data-layer="props"]'), ['Logo']],
  ['a backdrop', onAir(SLIDE, { backgroundMedia: QUIET_VIDEO }), () => all('video').length, 1],
  [
    'a timer in a message',
    withLayers(onAir(SLIDE, { timers: [countdown(90_000, null)] }), { message: { text: 'In {timer}' } }),
    () => texts('[data-element="message"]'),
    ['In 1:30'],
  ],
  [
    'a transition',
    onAir(SLIDE, { transition: { kind: 'fade', ms: 700 } }),
    () => getComputedStyle(one('[data-layer="black"]')).transitionDuration,
    '0.7s',
  ],
  [
    'a mask',
    onAir(SLIDE, {}, { mask: { x: 0, y: 0, w: 960, h: 1080 } }),
    () => getComputedStyle(one('[data-stage-scale]')).clipPath !== 'none',
    true,
  ],
  [
    'the options of a video whose item has gone',
    onAir(QUIET_VIDEO, { slide: null }),
    () => [oneVideo().muted, oneVideo().loop, oneVideo().volume],
    [true, true, 0.2],
  ],
  ['a reference in the line', scripture('Amen', 'inlineEnd'), () => texts('p'), ['Amen John 3:16']],
  ['a reference below', scripture('Amen', 'lineBelow'), () => texts('p'), ['Amen', 'John 3:16']],
  [
    'Hebrew after a Latin reference',
    scripture('שלום!', 'inlineStart'),
    () => [leftToRight(one('p'), '!', 'שלום'), leftToRight(one('p'), 'שלום', 'John')],
    [true, true],
  ],
  [
    'an Arabic message with a Latin word',
    withLayers(onAir(SLIDE), { message: { text: 'السيارة ABC 123 فوراً' } }),
    () => leftToRight(one('[data-element="message"]'), 'فوراً', 'السيارة'),
    true,
  ],
])('the hall gets %s', async (_, state, look, expected) => {
  const { send } = await mountOutput()
  await send(state)
  expect(look()).toEqual(expected)
})

test('black holds a video only where that is wanted', async () => {
  const { send } = await mountOutput()
  await send(onAir(QUIET_VIDEO, { isBlack: true, videoOnBlack: 'keep-playing' }))
  // Waits until the video has really moved: one that never started would also count as paused, and
  // the check below would prove nothing.
  await expect.poll(() => oneVideo().currentTime).toBeGreaterThan(0)
  await send(onAir(QUIET_VIDEO, { isBlack: true, videoOnBlack: 'pause' }))
  expect(oneVideo().paused).toBe(true)
})

/**
 * Throws when turned into a string, since its `toString` is no function, and React refuses it as a
 * child too. `never` lets it stand in for a value of any type.
 */
const UNDRAWABLE = { toString: 1 } as never
const STAGE = { kind: 'stage', stage: DEFAULT_STAGE_LOOK } as const
/**
 * The title is switched on so that the broken `itemTitle` is drawn at all.
 */
const TITLED_BAND = {
  kind: 'lowerThird',
  lowerThird: { ...DEFAULT_LOWER_THIRD_LOOK, showTitle: true },
} as const

// Each row gives the damage to the state, the output to draw it on, and a selector for what must
// survive exactly once. With `layers` null nothing of the picture can be drawn, yet the frame
// around it remains.
test.each<[string, Partial<OutputRenderState>, Partial<OutputBlock>, string]>([
  [
    'a slide',
    { theme: { ...DEFAULT_THEMES[0], textTransform: UNDRAWABLE } },
    {},
    '[data-layer="background"]',
  ],
  ['the notes of a stage', { notes: UNDRAWABLE }, STAGE, '[data-region="current"] [data-element="text"]'],
  ['a lower third', { itemTitle: UNDRAWABLE }, TITLED_BAND, '[data-lower-third]'],
  ['a whole picture', { layers: null as never }, {}, '[data-output]'],
])(
  '%s that cannot be drawn is logged, costs nothing else and is back with the next state',
  async (_, damage, output, kept) => {
    // Keeps the expected errors out of the test's output and records that they were logged.
    const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
    onTestFinished(() => logged.mockRestore())
    const { send } = await mountOutput()
    const good = onAir(SLIDE, { notes: 'Slowly' }, output)
    await send(good)
    const drawn = all('[data-element]').length

    await send({ ...good, ...damage })
    expect(logged).toHaveBeenCalled()
    expect(all(kept)).toHaveLength(1)
    // Fewer elements than before show that the damage really hit something; otherwise the row
    // would pass without testing a failure.
    expect(all('[data-element]').length).toBeLessThan(drawn)

    // `OutputApp` resets its error boundary by the state object, so a new one has the drawing
    // tried again, and every element must return.
    await send({ ...good })
    expect(all('[data-element]')).toHaveLength(drawn)
  },
)

test.each([
  ["on another computer a timer counts on the state's clock", true, /^(40:00|39:\d\d)$/],
  ['on this computer a state that comes late does not hold a timer back', false, /^(35:00|34:\d\d)$/],
])('%s', async (_name, foreignClock, shown) => {
  const { send } = await mountOutput(foreignClock)
  // The state is five minutes old, and its timer of 50 minutes began ten minutes before that. By
  // the state's clock ten minutes have passed, which leaves 40:00; by this computer's clock
  // fifteen have, which leaves 35:00. The patterns allow for seconds that pass during the test.
  const now = Date.now() - 300_000
  const state = onAir(SLIDE, { now, timers: [countdown(3_000_000, now - 600_000)] })
  await send(withLayers(state, { timer: { id: 't' } }))
  expect(one('[data-element="timer"]').textContent).toMatch(shown)
})

test("the operator window's styles, and what a card hands down, move nothing in a slide", async () => {
  // Long prose, an empty line, a tab and a word of 40 letters: text whose layout shifts easily
  // when spacing, wrapping or alignment is inherited.
  const slide = textSlide([prose(9), '', `a\t${'W'.repeat(40)}`], {
    secondaryLines: [prose(12)],
    footer: '© 2020',
  })
  const props = [{ ...DEFAULT_PROP, id: 'p', name: '', kind: 'image' as const, hash: HASH_A }]
  const rest = {
    props,
    theme: { ...DEFAULT_THEMES[0], fontFamily: 'serif' },
    notes: prose(20),
    timers: [countdown(9000, null)],
  }
  const audience = onAir(slide, rest)
  // Nothing here may change by itself between the two measurings, so the timer is not running and
  // the stage's clock is off.
  const states = [
    withLayers(audience, { timer: { id: 't' }, message: { text: prose(30) } }),
    onAir({ ...slide, chords: ['[G]La [C]la', null, null] }, rest, {
      kind: 'stage',
      stage: { ...DEFAULT_STAGE_LOOK, showChords: true, showClock: false },
    }),
    onAir(textSlide([], { kind: 'live', live: { label: 'Camera' } }), { nextSlide: slide }),
  ]
  const { send } = await mountOutput()
  // Draws the states in a fixed order and notes where each element lies, so that two runs can be
  // compared entry by entry.
  const layouts = async () => {
    const seen = []
    for (const state of states) {
      await send(state)
      seen.push(all('[data-stage-scale] *').map((element) => drawnAt(element)))
    }
    return seen
  }
  const plain = await layouts()

  // Imported with `?inline`, the operator's styles are a mere string until they are put into this
  // element, so the first run was measured without them. The added rule sets properties that
  // children inherit: whatever a slide fails to set for itself would move.
  const sheet = document.head.appendChild(document.createElement('style'))
  sheet.textContent = `${operatorCss} [data-output] { font: italic small-caps 900 40px/3 monospace; letter-spacing: 9px;
    word-spacing: 9px; text-align: right; text-indent: 9px; text-transform: uppercase; white-space: nowrap;
    word-break: break-all; text-wrap-style: balance }`
  expect(await layouts()).toEqual(plain)
  sheet.remove()
})

/*
 * Checks what `applyLook` lets through to an output. One frozen state fills every layer and marks
 * most stage-only data with the word SECRET. The helper `through` sends that state, or a variation
 * of it, through a look and an output config. The tests then compare the result with the state
 * they started from, so a field that is lost, leaked or changed shows up as a difference.
 */
import { expect, test } from 'vitest'
import type { PropDef } from '../show/prop.ts'
import { emptyPresentationState, type PresentationState } from '../show/state.ts'
import type { Slide } from '../slide.ts'
import { DEFAULT_THEMES } from '../themes/default-themes.ts'
import { applyLook } from './apply-look.ts'
import type { OutputConfig } from './config.ts'
import { DEFAULT_STAGE_LOOK, defaultLook, normalizeLayers, OUTPUT_LAYERS, type OutputLook } from './look.ts'
import { output } from './outputs.fixture.ts'

const ref = { itemId: 'song', slideIndex: 0 }
const verse: Slide = { id: 'v', label: '', lines: ['Amazing grace'], chords: ['[G]SECRET'] }
const picture: Slide = { id: 'p', label: '', lines: [], kind: 'image', notes: 'SECRET' }
const media = { ref, kind: 'image', hash: 'h', slide: picture } as const

/**
 * A write to the state or its `layers` throws, since modules run in strict mode. Freezing is
 * shallow: the slides and the records inside the layers are not guarded.
 */
const state: PresentationState = Object.freeze({
  ...emptyPresentationState(),
  layers: Object.freeze({
    background: { themeId: null },
    media: { ...media, background: true as const },
    slide: { ref, slide: verse },
    props: { ids: ['logo'] },
    timer: { id: 't' },
    message: { text: 'Welcome' },
  }),
  slide: verse,
  backgroundMedia: picture,
  props: [{ id: 'logo' } as PropDef],
  theme: DEFAULT_THEMES[0],
  stageMessage: 'SECRET',
  nextSlide: { id: 'n', label: '', lines: ['SECRET'] },
  nextItemTitle: 'SECRET',
  nextIsEnd: true,
  notes: 'SECRET',
})

/**
 * The default patch makes a stage output, because other kinds lose the stage-only fields. A patch
 * that is given replaces that default whole, so without a `kind` the output is an audience one.
 * `look` comes after the patch and wins over any look in it.
 */
const through = (look: Partial<OutputLook>, patch: Partial<OutputConfig> = { kind: 'stage' }, base = state) =>
  applyLook(base, output('o', { ...patch, look: { ...defaultLook(), ...look } }), DEFAULT_THEMES)

test('a stage output gets everything, with the default stage look when it has none', () => {
  const { output: block, ...shown } = through({})
  expect(shown).toEqual(state)
  expect(block).toMatchObject({ stage: DEFAULT_STAGE_LOOK, lowerThird: null })
})

test.each(['audience', 'lowerThird'] as const)(
  'only what is meant for the stage is kept from the kind %s',
  (kind) => {
    const shown = through({ stage: DEFAULT_STAGE_LOOK }, { kind })
    // Searching the whole result as text also finds a leak in a nested slide. `nextIsEnd` is a
    // boolean and cannot carry the marker, so its key is searched for instead.
    expect(JSON.stringify(shown)).not.toMatch(/SECRET|nextIsEnd/)
    expect([shown.slide?.lines, shown.backgroundMedia?.id, shown.output.stage]).toEqual([
      verse.lines,
      'p',
      null,
    ])
    const { background, props, timer, message } = state.layers
    expect(shown.layers).toMatchObject({ background, props, timer, message })
  },
)

test.each(OUTPUT_LAYERS)('hiding the layer %s takes away that layer and what it carries', (layer) => {
  // Layers not listed here have no companion field in the state: hiding them changes only their
  // own entry in `layers`.
  const carried: Partial<Record<typeof layer, object>> = {
    slide: { slide: null },
    media: { backgroundMedia: null },
    props: { props: [] },
  }
  const { output: _block, ...shown } = through({ layers: normalizeLayers({ [layer]: false }) })
  expect(shown).toEqual({ ...state, ...carried[layer], layers: { ...state.layers, [layer]: null } })
})

test('a foreground picture follows the media flag, and hidden text does not uncover it', () => {
  // In `alone` the picture is the content, as there is no slide layer. In `underText` the verse is
  // the content and the picture lies beneath it. `media` has no `background` flag, which makes it
  // a foreground picture.
  const alone = { ...state, slide: picture, layers: { ...state.layers, media, slide: null } }
  const underText = { ...state, layers: { ...state.layers, media } }
  const content = (base: PresentationState, hidden: string) =>
    through({ layers: normalizeLayers({ [hidden]: false }) }, {}, base).slide?.id
  expect(content(alone, 'slide')).toBe('p')
  expect(content(alone, 'media')).toBeUndefined()
  expect(content(underText, 'slide')).toBeUndefined()
})

test('a theme override holds as long as its theme exists', () => {
  const other = DEFAULT_THEMES.at(-1)!
  // `toBe` compares identity, so the theme has to come through uncopied.
  expect(through({ themeOverrideId: other.id }).theme).toBe(other)
  expect(through({ themeOverrideId: 'deleted' }).theme).toBe(state.theme)
})

test('only the alpha option of the target in use makes the page transparent', () => {
  const browser = { token: '', alpha: true }
  // Only browser options are given, with alpha on. The NDI output must not borrow them, and a
  // display ignores them.
  const transparent = (['browser', 'ndi', 'display'] as const).map(
    (target) => through({}, { target, browser }).output.transparent,
  )
  expect(transparent).toEqual([true, false, false])
})

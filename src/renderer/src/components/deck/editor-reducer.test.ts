/*
 * Tests the reducer together with the key commands. One test runs seeded random edits and checks
 * after each that the deck is valid and the selection exists, then undoes and redoes them all. The
 * others fix single rules with small decks: merging of steps, copies, alignment, slide order and
 * keys. The helpers build a state, fold actions over it and read back the positions on the active
 * slide.
 */
import { expect, test } from 'vitest'
import { parseDeck, type SlideDeck } from '#core/decks/deck.ts'
import type { DesignElement } from '#core/decks/design.ts'
import { newDeck, newElement, newSlide } from './defaults.ts'
import type { EditorAction } from './editor-action.ts'
import { canvasCommand, type KeyCommand } from './editor-keys.ts'
import { editorReducer } from './editor-reducer.ts'
import { activeSlide, type EditorState, initEditor } from './editor-state.ts'

const box = (x: number, h = 100) => ({ x, y: 100, w: 200, h })
const shape = (id: string, x = 100): DesignElement => ({ ...newElement('shape'), id, box: box(x) })
const shapes = (count: number) => Array.from({ length: count }, (_, index) => shape(`e${index}`))

/**
 * Asks for a slide id that the deck does not have, so the tests also rely on initEditor falling
 * back to the first slide, s1.
 */
function opened(...elements: DesignElement[]): EditorState {
  const slides = [
    { ...newSlide('', elements), id: 's1' },
    { ...newSlide(), id: 's2' },
  ]
  return initEditor({ ...newDeck('Deck', ''), slides }, 'gone')
}
/**
 * Folds the actions from left to right, each one working on the state that the previous one
 * returned.
 */
const run = (state: EditorState, ...actions: EditorAction[]) => actions.reduce(editorReducer, state)
const elementsOf = (state: EditorState) => activeSlide(state).design.elements
const lefts = (state: EditorState) => elementsOf(state).map((element) => element.box.x)
const select = (...ids: string[]): EditorAction => ({ type: 'select', ids })
const drag = (x: number, key?: string): EditorAction => ({
  type: 'setBoxes',
  boxes: new Map([['a', box(x)]]),
  key,
})

function randomAction(state: EditorState, random: () => number): EditorAction {
  const pick = <T>(choices: readonly T[]) => choices[Math.floor(random() * choices.length)]!
  const slideId = pick(state.deck.slides).id
  const ids = elementsOf(state).map(({ id }) => id)
  // An empty slide has no id to pick, and "none" then exercises actions on an element that does
  // not exist.
  const id = pick(ids) ?? 'none'
  const key = pick([undefined, 'k'])
  // The whole list is built before one entry is picked, so the entries not chosen draw random
  // numbers too. Adding or moving an entry therefore changes the run that a given start produces.
  return pick<EditorAction>([
    { type: 'setName', name: `Name ${random()}` },
    { type: pick(['selectSlide', 'duplicateSlide', 'deleteSlide'] as const), id: slideId },
    { type: 'addSlide', slide: newSlide() },
    { type: 'moveSlide', id: slideId, delta: pick([-2, -1, 1]) },
    { type: 'updateSlide', patch: { notes: pick(['', 'Note']), duration: pick([undefined, 5]) }, key },
    { type: 'setBackground', background: { color: 'transparent' }, key },
    {
      type: 'addElement',
      element: newElement(pick(['text', 'image', 'clock', 'qr'] as const), 'a'.repeat(64)),
    },
    { type: 'updateElement', id, patch: { opacity: pick([undefined, 0.5]) }, key },
    { type: 'setCrop', id, box: box(5), crop: { x: 0, y: 0, w: 2, h: 1 }, key },
    { type: 'nudge', dx: 900, dy: -700 },
    select(...ids.filter(() => random() < 0.7), 'none'),
    { type: 'paste', elements: shapes(15) },
    { type: 'reorder', to: pick(['up', 'down', 'front', 'back'] as const) },
    { type: 'align', kind: pick(['left', 'centerH', 'bottom'] as const) },
    { type: pick(['deleteSelected', 'duplicateSelected', 'undo', 'redo', 'endGesture'] as const) },
  ])
}

test.for([1, 2, 3, 4, 5, 6, 7, 8])(
  'random edits stay valid, and are undone and redone whole (%i)',
  (start) => {
    let seed = start * 7919
    // A multiplicative generator makes a failing start repeatable. Start 1 seeds 7919, and 7919 *
    // 48271 = 382258049 is below the modulus, so the first number is about 0.178. The products
    // stay far below 2^53 and are exact.
    const random = () => (seed = (seed * 48_271) % 2_147_483_647) / 2_147_483_647
    const first = opened(shape('a'))
    // Pairs each deck object with a deep copy taken when it first appeared, to find out at the end
    // whether an action changed one in place.
    const copies = new Map<SlideDeck, SlideDeck>()
    let state = first
    for (let step = 0; step < 100; step++) {
      if (!copies.has(state.deck)) copies.set(state.deck, structuredClone(state.deck))
      state = editorReducer(state, randomAction(state, random))
      // A deck that parses to an equal deck has nothing that the parser would drop, correct or
      // refuse, undefined fields included.
      expect(parseDeck(state.deck)).toStrictEqual(state.deck)
      expect(activeSlide(state).id).toBe(state.slideId)
      expect(elementsOf(state).map(({ id }) => id)).toEqual(expect.arrayContaining([...state.selection]))
    }
    expect([...copies.keys()]).toEqual([...copies.values()])
    // A hundred actions record at most a hundred steps, which is as many as the history keeps, so
    // undoing them all must reach the first deck.
    const undone = run(state, ...state.past.map((): EditorAction => ({ type: 'undo' })))
    // Compared by identity: undo has to bring back the same deck object, not an equal one.
    expect(undone.deck).toBe(first.deck)
    expect(run(undone, ...state.past.map((): EditorAction => ({ type: 'redo' }))).deck).toBe(state.deck)
  },
)

test('a gesture is one step, a new change ends the redo, and a hundred steps are kept', () => {
  // The first two drags share a key and merge. endGesture closes that run, so the third drag is a
  // second step despite having the same key.
  const state = run(opened(shape('a')), drag(1, 'k'), drag(2, 'k'), { type: 'endGesture' }, drag(3, 'k'))
  expect(state.past).toHaveLength(2)
  const undone = run(state, { type: 'selectSlide', id: 's2' }, { type: 'undo' })
  // Undo also goes back to the slide of the change: s2 was selected and has no elements, yet the
  // box of s1 is read here, at 2 as the first gesture left it.
  expect(lefts(undone)).toEqual([2])
  expect(run(undone, drag(4)).future).toEqual([])
  expect(run(state, ...shapes(150).map(() => drag(5))).past).toHaveLength(100)
})

test('copies cascade, and stop where the slide is full', () => {
  const twice = run(
    opened(shape('a')),
    select('a'),
    { type: 'duplicateSelected' },
    { type: 'duplicateSelected' },
  )
  // Each duplicate becomes the selection, so the second starts from the first: 100, 100 + 24 =
  // 124, 124 + 24 = 148.
  expect(lefts(twice)).toEqual([100, 124, 148])
  // 38 elements leave room for two of the five, which fills the slide at 40.
  const full = run(opened(...shapes(38)), { type: 'paste', elements: shapes(5) })
  expect(full.selection).toEqual(
    elementsOf(full)
      .slice(38)
      .map(({ id }) => id),
  )
  expect(full.selection).toHaveLength(2)
  expect(run(full, { type: 'addElement', element: shape('z') })).toBe(full)
})

test('one element aligns on the canvas as it is seen, several on each other', () => {
  const state = opened(shape('a', 600), shape('b', 900), { ...shape('tall'), box: box(0, 3000) })
  // The canvas centre is at 960, so a width of 200 gives x 860.
  expect(lefts(run(state, select('a'), { type: 'align', kind: 'centerH' }))).toEqual([860, 900, 0])
  // Together the two boxes span 600 to 1100, so both right edges go to 1100 and both x to 900.
  expect(lefts(run(state, select('a', 'b'), { type: 'align', kind: 'right' }))).toEqual([900, 900, 0])
  // The height of 3000 is seen as 2160, and centring that around 540 gives y -540.
  const centred = run(state, select('tall'), { type: 'align', kind: 'centerV' })
  expect(elementsOf(centred)[2]?.box).toMatchObject({ y: -540, h: 2160 })
})

test('slides go in after the active one, and the last one stays', () => {
  const order = ({ deck, slideId }: EditorState) =>
    deck.slides.map(({ id }) => (id === slideId ? `[${id}]` : id))
  const added = run(opened(), { type: 'addSlide', slide: { ...newSlide(), id: 'n' } })
  expect(order(added)).toEqual(['s1', '[n]', 's2'])
  expect(order(run(added, { type: 'moveSlide', id: 's2', delta: -1 }))).toEqual(['s1', 's2', '[n]'])
  // Index 2 with a delta of -3 points before the first slide, so the move is refused rather than
  // shortened.
  expect(run(added, { type: 'moveSlide', id: 's2', delta: -3 })).toBe(added)
  expect(order(run(added, { type: 'deleteSlide', id: 'n' }))).toEqual(['s1', '[s2]'])
  // Deleting the active n at the end falls back to s1, and the deletion of s1, by then the last
  // slide, is refused.
  const emptied = run(added, ...['s2', 'n', 's1'].map((id): EditorAction => ({ type: 'deleteSlide', id })))
  expect(order(emptied)).toEqual(['[s1]'])
})

test.for<[string, string[], KeyCommand | null]>([
  ['Tab', [], select('a')],
  ['Tab', ['t'], select('a')],
  ['Shift+Tab', [], select('t')],
  ['Shift+Tab', ['b'], select('a')],
  ['Shift+ArrowUp', ['a'], { type: 'nudge', dx: 0, dy: -10 }],
  ['Enter', ['t'], { type: 'typeText', id: 't' }],
  ['Enter', ['a', 't'], null],
  ['Escape', [], null],
  ['Shift+Escape', ['a'], null],
  ['Mod+Shift+Z', [], { type: 'redo' }],
  ['Mod+c', [], null],
  ['Mod+Delete', ['a'], null],
  ['Mod+Alt+Delete', ['a'], { type: 'deleteSelected' }],
])('%s on the canvas with %j selected', ([keys, ids, command]) => {
  const state = run(opened(shape('a'), shape('b'), { ...newElement('text'), id: 't' }), select(...ids))
  // The plus sign is part of the match, so a name counts as held only when another key follows it.
  const held = (name: string) => keys.includes(`${name}+`)
  const press = {
    key: keys.split('+').at(-1)!,
    ctrlKey: held('Mod'),
    metaKey: false,
    altKey: held('Alt'),
    shiftKey: held('Shift'),
  }
  expect(canvasCommand(press, state, [])).toEqual(command)
})

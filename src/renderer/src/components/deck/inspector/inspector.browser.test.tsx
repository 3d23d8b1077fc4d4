/*
 * Runs the inspector in a browser together with the real reducer. Each test mounts it on a deck of
 * one slide, works the controls by pointer and keyboard, and reads the state that comes out. The
 * reader that `inspect` returns looks at the newest state at the moment of the call, so it has to
 * be called again after each action.
 */
import { useEffect, useReducer } from 'react'
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import type { DesignElement } from '#core/decks/design.ts'
import { byRole, press, show } from '../../../../gallery/testing.tsx'
import { newDeck, newElement, newSlide } from '../defaults.ts'
import { editorReducer } from '../editor-reducer.ts'
import { activeSlide, type EditorState, initEditor } from '../editor-state.ts'
import { Inspector } from './inspector.tsx'

/** Shows the inspector of the element, or else of a slide. Answers a reader of the newest state. */
async function inspect(...elements: DesignElement[]) {
  const deck = { ...newDeck('', ''), slides: [newSlide('', elements)] }
  // initEditor selects nothing, so the selection is filled in here. Without elements it stays
  // empty, and the inspector shows the slide's fields.
  let newest: EditorState = { ...initEditor(deck, null), selection: elements.map(({ id }) => id) }
  const keep = (state: EditorState) => void (newest = state)
  function Host() {
    const [state, dispatch] = useReducer(editorReducer, newest)
    // Without a dependency list the effect runs after every render of Host, so `newest` follows
    // each state that reaches the screen.
    useEffect(() => keep(state))
    return (
      <>
        <button type="button" onClick={() => dispatch({ type: 'addSlide', slide: newSlide() })}>
          Add slide
        </button>
        <Inspector state={state} dispatch={dispatch} qrRef={null} />
      </>
    )
  }
  await show(<Host />)
  // The active slide is spread out so that tests can read its duration and design directly.
  // `pictures` covers all slides, and `steps` counts what can be undone.
  return () => ({
    ...activeSlide(newest),
    element: activeSlide(newest).design.elements[0],
    pictures: newest.deck.slides.map(({ design }) => design.background.hash),
    steps: newest.past.length,
  })
}

async function type(name: string, keys: string) {
  const field = byRole('textbox', name).last()
  // The triple click selects the old content, so the keys replace it instead of adding to it.
  await userEvent.tripleClick(field)
  await press(keys)
  return field
}

test('a number is typed digit by digit as one step, and held to its limits', async () => {
  const now = await inspect(newElement('shape'))
  // The entries 1 and 12 are both reported as 16, then come 120 and 1200. The shared key makes the
  // four reports one step.
  await type('Width', '1200')
  expect(now()).toMatchObject({ element: { box: { w: 1200 } }, steps: 1 })
  const height = await type('Height', '5000')
  // A lone '-' is no number, so x keeps its 660. Moving to this field also blurs the height, which
  // then shows 2160 in place of the typed 5000.
  await type('X', '-')
  await expect.element(height).toHaveValue('2160')
  expect(now().element?.box).toMatchObject({ x: 660, h: 2160 })
})

test('only a whole colour is taken, and a fill keeps its transparency', async () => {
  const now = await inspect({ ...newElement('shape'), fill: '#2f66ff80' } as DesignElement)
  // Three digits are not accepted as a colour, and leaving the field brings the old one back.
  const fill = await type('Fill', '#FFF{Tab}')
  await expect.element(fill).toHaveValue('#2f66ff')
  await type('Fill', '#A1B2C3')
  expect(now().element).toMatchObject({ fill: '#a1b2c380' })
  // Tab moves on to the opacity slider, and End takes it to 100%, where the alpha digits
  // disappear.
  await press('{Tab}{End}')
  expect(now().element).toMatchObject({ fill: '#a1b2c3' })
})

test('a QR code cannot be emptied, but typed anew', async () => {
  await inspect(newElement('qr', 'give'))
  const content = await type('Content', '{Delete}')
  await expect.element(content).toHaveValue('give')
  await press('link')
  await expect.element(content).toHaveValue('link')
})

// Each row holds the keys, the text then shown and the seconds then stored. An entry below 1 stays
// visible but stores nothing.
test.for([
  ['2,5', '2,5', 2.5],
  ['12.0', '12.0', 12],
  ['0.5', '0.5', undefined],
  ['50000', '3600', 3600],
  ['7{Backspace}', '', undefined],
] as const)('the advance time %s', async ([keys, text, seconds]) => {
  const now = await inspect()
  await expect.element(await type('Advance after (seconds)', keys)).toHaveValue(text)
  expect(now().duration).toBe(seconds)
})

test('a click on the chosen kind of background keeps the colour', async () => {
  const now = await inspect()
  await type('Colour', '#123456')
  const colors = []
  for (const kind of ['Colour', 'Theme', 'Colour']) {
    await byRole('radio', kind).click()
    colors.push(now().design.background.color)
  }
  // The last colour is black because choosing the theme has overwritten '#123456'.
  expect(colors).toEqual(['#123456', 'transparent', '#000000'])
})

test('a crop goes with another fit, not with a click on the chosen one', async () => {
  const crop = { x: 0, y: 0, w: 2, h: 1 }
  const now = await inspect({ ...newElement('image', ''), crop } as DesignElement)
  await byRole('radio', 'Fit').click()
  expect(now().element).toMatchObject({ crop })
  await byRole('radio', 'Stretch').click()
  expect(now().element).not.toHaveProperty('crop')
})

test('a picture that is slow to copy goes to the slide that it was chosen for', async () => {
  // The promise is held open so that another slide can be added between the choice and the arrival
  // of the picture.
  const copying = Promise.withResolvers()
  vi.stubGlobal('api', { pickMediaFile: () => copying.promise, mediaList: async () => [] })
  const now = await inspect()
  await byRole('button', 'Choose image…').click()
  await byRole('button', 'Add slide').click()
  copying.resolve({ hash: 'picture' })
  await expect.poll(() => now().pictures).toEqual(['picture', undefined])
})

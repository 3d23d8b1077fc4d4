/*
 * Drives the real button, dialog, store and save queue in a browser, with `window.api` stubbed.
 * `open` fills the store, opens the dialog and records the lists that are sent. With `held`, a
 * test answers the saves by hand through `next`, in the order they were sent, which makes
 * overlapping and refused saves repeatable. The expectations look both at what was sent and at
 * what the dialog shows afterwards.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import type { OperatorApi } from '#bridge/operator-api.ts'
import type { OutputConfig } from '#core/outputs/config.ts'
import { DEFAULT_LOWER_THIRD_LOOK, DEFAULT_STAGE_LOOK, defaultLook } from '#core/outputs/look.ts'
import { output } from '#core/outputs/outputs.fixture.ts'
import type { OutputsSnapshot } from '#core/outputs/status.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import {
  button,
  byRole,
  expectFocusOn,
  expectGone,
  press,
  reachByKeyboard,
  show,
} from '../../../gallery/testing.tsx'
import { getState, setState, useStore } from '../../store/state.ts'
import { OutputsButton } from './outputs-button.tsx'
import { snapshotOf } from './snapshot.fixture.ts'

/**
 * Has the prefix that Electron puts before an error from the main process; the text shown to the
 * user must come without it.
 */
const REFUSAL = new Error("Error invoking remote method 'outputs-save': Error: Invalid output list")
const FAILURE_TEXT = 'The outputs could not be saved: Invalid output list'

const card = (name: string) => byRole('region', name)
/**
 * With several outputs this is the name field of the first card.
 */
const nameField = byRole('textbox', 'Name').first()
const toasts = () => getState().toasts.map(({ message, tone }) => [message, tone])

interface Setup {
  held?: boolean
  /**
   * Spread last over the stub, so a test can replace `outputsGet` or `outputsSave` as well as add
   * calls.
   */
  api?: Partial<OperatorApi>
  snapshot?: OutputsSnapshot
}

/** Opens the dialog. Saves are answered at once, unless `held` is set: then each waits in `waiting`. */
async function open(
  outputs: OutputConfig[],
  { held = false, api, snapshot = snapshotOf(outputs) }: Setup = {},
) {
  // Lists are recorded when they are sent, so a save that is refused later is in here too.
  const sent: OutputConfig[][] = []
  const waiting: PromiseWithResolvers<void>[] = []
  // The queue of saves outlives the dialog.
  onTestFinished(() => waiting.forEach((save) => save.resolve()))
  async function outputsSave(list: OutputConfig[]) {
    sent.push(list)
    // `push` returns the new length, so minus 1 is the index of the promise just added: the first
    // save gets length 1 and waits on index 0.
    if (held) await waiting[waiting.push(Promise.withResolvers()) - 1]?.promise
    return snapshotOf(list)
  }
  vi.stubGlobal('api', { outputsGet: () => Promise.resolve(snapshot), outputsSave, ...api })
  // Starts from the store's initial state, so that toasts or an open dialog from an earlier test
  // do not carry over.
  setState({
    ...useStore.getInitialState(),
    locale: 'en',
    outputs: snapshot,
    presentationThemes: DEFAULT_THEMES.map((theme, index) =>
      index === 1 ? { ...theme, id: 'paper', name: 'Paper' } : theme,
    ),
  })
  await show(<OutputsButton />)
  await button(/^Outputs/).click()
  // `shift` gives undefined while no save is waiting, so this polls until one has been sent and
  // then hands it over to be resolved or rejected.
  const next = () => vi.waitUntil(() => waiting.shift(), { timeout: 5000 })
  // `saved` is the first output of the list sent last, and undefined when nothing was sent.
  return { sent, next, saved: () => sent.at(-1)?.[0] }
}

/**
 * Waits for the list to go, so that the next step does not act on a list that is still closing.
 */
async function choose(select: string, option: string) {
  await button(select).click()
  await byRole('option', option).click()
  await expectGone(byRole('listbox'))
}

// Eight changes are made before the first answer: six to the settings and two new outputs.
test('changes made before an answer wait their turn, and none is lost', async () => {
  const { sent, next } = await open([output('Band', { kind: 'stage', target: 'ndi' })], { held: true })
  await button('Media').click()
  await button('Props').click()
  await byRole('switch', 'Clock').click()
  await byRole('switch', 'Chords over the words').click()
  await byRole('radio', '60').click()
  await byRole('switch', 'Transparent background').click()
  await button('Add output').click()
  await button('Add output').click()

  for (let count = 1; count <= 8; count++) {
    const save = await next()
    // The count must match exactly. A higher one would mean that a save set out before the
    // previous one was answered, with a list that lacks that change.
    expect(sent).toHaveLength(count)
    save.resolve()
  }
  // The last list has to contain all eight changes, because each save builds on the answer before
  // it.
  expect(sent.at(-1)).toMatchObject([
    {
      ndi: { fps: 60, alpha: true },
      look: {
        layers: { media: false, props: false, slide: true },
        stage: { showClock: false, showChords: true },
      },
    },
    { name: 'Main 2', kind: 'audience', target: 'display', displayId: null, enabled: true },
    { name: 'Main 3' },
  ])
  await expect.element(card('Main 3')).toBeInViewport()
})

// Three steps of 5 from 75% give 70, 65 and 60. The slider shows 60 at once, although no save has
// been answered.
test('the opacity slider loses no step while its saves wait, and goes back to what is in force', async () => {
  const { sent, next } = await open([output('Stream', { kind: 'lowerThird' })], { held: true })
  await reachByKeyboard(byRole('slider'))
  await press('{ArrowLeft}{ArrowLeft}{ArrowLeft}')
  await expectFocusOn(byRole('slider', 'Band opacity · 60%'))
  ;(await next()).resolve()
  ;(await next()).resolve()
  ;(await next()).reject(REFUSAL)
  // The third save is refused, so the slider falls back to 65, the last value that was accepted.
  await expect.element(byRole('slider')).toHaveValue('65')
  expect(sent.map(([stream]) => stream?.look.lowerThird?.bandOpacity)).toEqual([0.7, 0.65, 0.6])
})

test('a refused change is reported and undone, while the one behind it is still saved', async () => {
  const { next, saved } = await open([output('Main')], { held: true })
  await nameField.fill('Hall')
  // The click also takes the focus from the name field, which sends the name first; the refusal
  // below therefore hits the name and not the media layer.
  await button('Media').click()
  ;(await next()).reject(REFUSAL)
  ;(await next()).resolve()

  await expect.element(button('Media')).toHaveAttribute('aria-pressed', 'false')
  await expect.element(byRole('alert')).toHaveTextContent(FAILURE_TEXT)
  await expect.element(nameField).toHaveValue('Main')
  // The second save was applied to the snapshot still in force, so the refused "Hall" did not slip
  // into it.
  expect(saved()?.name).toBe('Main')
  // Any new save clears the error band before it is sent.
  await button('Props').click()
  await expectGone(byRole('alert'))
})

test('a name is saved when its field is left, by closing too, and only when it is a new one', async () => {
  const { sent, next } = await open([output('Main')], { held: true })
  // Blank text and the old name with spaces around it both fall back to "Main" without a save.
  for (const text of ['  ', ' Main ']) {
    await nameField.fill(text)
    await press('{Enter}')
    await expect.element(nameField).toHaveValue('Main')
  }
  await nameField.fill(' Hall ')
  await press('{Escape}')
  ;(await next()).reject(REFUSAL)
  // Exactly one list was sent, which also proves that the two attempts in the loop sent nothing.
  // The name arrives trimmed.
  expect(sent).toMatchObject([[{ name: 'Hall' }]])
  // By the time of the refusal the dialog is closed, so the error appears as a toast instead of
  // the band.
  await expect.poll(toasts).toEqual([[FAILURE_TEXT, 'error']])
})

test('an output is removed only when confirmed, and never the last', async () => {
  const { sent } = await open([output('Main'), output('Foyer')])
  const question = byRole('dialog', 'Remove the output “Foyer”?')
  // The same question is answered twice: "Cancel" must send nothing, so the single list below
  // comes from "Remove".
  for (const answer of ['Cancel', 'Remove']) {
    await button('Remove', card('Foyer')).click()
    await button(answer, question).click()
    await expectGone(question)
  }
  expect(sent).toMatchObject([[{ id: 'Main' }]])
  await expect.element(button('Remove')).toBeDisabled()
})

test('there is no ninth output, however fast it is asked for', async () => {
  const { sent, next } = await open(
    'abcdefg'.split('').map((id) => output(id)),
    { held: true },
  )
  // Both clicks land while the snapshot still has seven outputs, so the button cannot stop the
  // second. That change runs after the first answer, finds eight outputs and must send nothing.
  await button('Add output').dblClick()
  ;(await next()).resolve()
  await expectGone(button('Add output'))
  expect(sent.map((list) => list.length)).toEqual([8])
})

test('an output whose screen is unplugged says so, and offers the other screens and a window', async () => {
  // The snapshot has screens 1 and 2 only, so id 7 counts as unplugged while 2 is on air.
  const main = output('Main', { displayId: 7 })
  const { sent } = await open([main, output('Foyer', { displayId: 2 })])
  await expect.element(button('Outputs · 1 of 2 outputs on air · An output needs attention')).toBeVisible()
  await expect.element(card('Main').getByText('Screen unplugged')).toBeVisible()
  await button('Screen', card('Main')).click()
  // The operator's screen is listed but disabled, and the missing one is the selected row, so the
  // stored choice stays visible.
  expect(
    byRole('option', undefined, byRole('listbox'))
      .elements()
      .map((row) => [row.textContent, row.ariaDisabled, row.ariaSelected]),
  ).toEqual([
    ['Automatic (first free screen)', null, 'false'],
    ['Built-in display — operator screen · 1920×1080', 'true', 'false'],
    ['Screen 2 · 1920×1080', null, 'false'],
    ['Screen not connected', null, 'true'],
  ])
  await press('{Escape}')
  // Another screen is connected.
  expect(
    card('Main')
      .getByText(/No projector/)
      .elements(),
  ).toEqual([])
  await button('Use a window').click()
  // The stored `displayId` of 7 survives the change to a window; nothing but the target differs.
  expect(sent[0]?.[0]).toEqual({ ...main, target: 'window' })
})

// No timer has the id "gone". Choosing "No timer" must switch off `showTimer` and leave that id
// alone, and changing the type must add the lower third look beside the stage look.
test('a stage output keeps its settings, a timer that is gone among them, while it is of another type', async () => {
  const stage = { ...DEFAULT_STAGE_LOOK, timerId: 'gone' }
  const { saved } = await open([output('Band', { kind: 'stage', look: { ...defaultLook(), stage } })])
  const timer = button('Timer', byRole('group', 'Stage display'))
  await expect.element(timer).toHaveTextContent('Timer no longer available (automatic)')
  await timer.click()
  await byRole('option', 'No timer').click()
  await byRole('combobox', 'Type').selectOptions('lowerThird')
  await choose('Theme', 'Paper')
  expect(saved()?.look).toMatchObject({
    stage: { ...stage, showTimer: false },
    lowerThird: DEFAULT_LOWER_THIRD_LOOK,
    themeOverrideId: 'paper',
  })
})

test('a lower third offers the transparent key while the output has alpha or the key is chosen', async () => {
  const { saved } = await open([output('Stream', { kind: 'lowerThird', target: 'ndi' })])
  const transparent = byRole('radio', 'Transparent (alpha)')
  await expectGone(transparent)
  await byRole('switch', 'Transparent background').click()
  await transparent.click()
  // Alpha is turned off again after the transparent key was chosen. The key must stay on offer, or
  // the radio group would have no entry for the value in force.
  await byRole('switch', 'Transparent background').click()
  await reachByKeyboard(byRole('slider', 'Band opacity · 75%'))
  await press('{ArrowLeft}')
  await expectFocusOn(byRole('slider', 'Band opacity · 70%'))
  await expect.element(transparent).toBeChecked()
  expect(saved()).toMatchObject({
    ndi: { alpha: false },
    look: { lowerThird: { key: 'none', bandOpacity: 0.7 } },
  })
})

test('NDI that nobody has tried is probed, and the answer of the main process is shown', async () => {
  const outputs = [output('Foyer', { target: 'ndi', enabled: false })]
  const fresh = Promise.withResolvers<ReturnType<typeof snapshotOf>>()
  // `outputsGet` stays pending until the probe is called, so the link can appear only if the
  // dialog asks for the probe and then takes over the fresh snapshot.
  const outputsProbeNdi = () => Promise.resolve(fresh.resolve(snapshotOf(outputs))).then(() => false)
  await open(outputs, {
    snapshot: snapshotOf(outputs, { ndiAvailable: null }),
    api: { outputsGet: () => fresh.promise, outputsProbeNdi },
  })
  await expect.element(byRole('link', 'Get NDI Tools')).toBeVisible()
})

test('a browser source lists its address, and asks for a new key only when confirmed', async () => {
  // The clipboard is replaced, so the test needs no permission and leaves the real one untouched.
  const copy = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  onTestFinished(() => copy.mockRestore())
  const { saved } = await open([
    output('Stream', { target: 'browser', browser: { token: 'a/b', alpha: true } }),
  ])
  await expect.element(page.getByText('On air · 3 receivers')).toBeVisible()
  await button('Copy the address').click()
  // The token "a/b" must be encoded, or its slash would stand bare in the query.
  expect(copy).toHaveBeenCalledWith('http://127.0.0.1:7777/output/Stream?k=a%2Fb')
  await expect.poll(toasts).toEqual([['Address copied', 'success']])
  await button('New address').click()
  // The first click only opens the question; nothing is saved before it is confirmed.
  expect(saved()).toBeUndefined()
  await button('New address', byRole('dialog', 'Create a new address?')).click()
  await expect.poll(() => saved()?.browser).toEqual({ token: '', alpha: true })
})

// Each row holds a name, the server's answer (null makes the call fail), the expected
// `saveSettings` calls and the expected toasts. Settings are saved only when the server really
// runs, with the port from its answer.
test.for([
  ['runs', { enabled: true, port: 7778, urls: [] }, [[{ remoteEnabled: true, remotePort: 7778 }]], []],
  [
    'finds its port taken',
    { enabled: false, port: 0, error: 'EADDRINUSE' },
    [],
    [[expect.stringContaining('7777'), 'error']],
  ],
  ['cannot be asked', null, [], [['The remote server could not start.', 'error']]],
] as const)('turning on a server that %s', async ([, status, settings, said]) => {
  const log = vi.spyOn(console, 'error').mockReturnValue()
  onTestFinished(() => log.mockRestore())
  const saveSettings = vi.fn()
  const remoteStart = () =>
    status ? Promise.resolve({ ...status, urls: [] }) : Promise.reject(new Error('No handler'))
  await open([output('Stream', { target: 'browser' })], { api: { remoteStart, saveSettings } })
  await button('Turn on').click()
  // The busy mark goes away once the attempt has ended, so the calls and toasts are complete when
  // they are compared.
  await expect.element(button('Turn on')).not.toHaveAttribute('aria-busy')
  expect([saveSettings.mock.calls, toasts()]).toEqual([settings, said])
})

/*
 * Tests macros with a real controller and an in-memory database, while messages to the window are
 * only recorded. `start` builds the set-up with the items a and b, and `run` turns short scripts
 * such as "a0 goLive" into intents for the controller. Macros are started through the channels, by
 * id, or by registering `runItemMacro` as a listener of the controller. The listener acts in a
 * later turn of the event loop, so the tests of item macros await `nextTurn` before they look at
 * the outcome.
 */
import { setImmediate as nextTurn } from 'node:timers/promises'
import { afterEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { HASH, refName, script, song } from '#core/show/fixtures/running-order.ts'
import type { Intent } from '#core/show/intent.ts'
import type { MacroAction } from '#core/show/macro.ts'
import type { PresentResult } from '#core/show/result.ts'
import { migrate, openDatabase } from '../db/database.ts'
import { Repository } from '../db/repository.ts'
import { PresentationController } from '../presentation/controller.ts'
import { registerMacrosIpc } from './macros.ts'

afterEach(() => vi.restoreAllMocks())

/** The items "a" and "b" carry the macros of the same ids. */
function start(macros: Record<string, MacroAction[]>) {
  const db = openDatabase(':memory:')
  onTestFinished(() => db.close())
  migrate(db)
  const repo = new Repository(db)
  // An item whose id is missing from `macros` keeps a `macroId` that leads to nothing. The last
  // test relies on this for b.
  repo.replaceMacros(
    Object.entries(macros).map(([id, actions]) => ({ id, name: '', color: 'slate', actions })),
  )
  const controller = new PresentationController({
    themes: () => ({ themes: [], activeThemeId: null }),
    videoOnBlack: () => 'pause',
    crossItems: () => true,
  })
  controller.setPlaylist([
    { ...song('a', 2), macroId: 'a' },
    { ...song('b', 2), macroId: 'b' },
  ])
  const handlers = new Map<string, (...args: unknown[]) => unknown>()
  const notify = vi.fn()
  // Intents of macros pass through this mock, while `run` goes straight to the controller. A test
  // can therefore break the macros and still drive the show.
  const runIntent = vi.fn((intent: Intent): PresentResult => {
    const { error } = controller.dispatch(intent)
    return error ? { ok: false, error } : { ok: true }
  })
  const runner = registerMacrosIpc({
    repo,
    controller,
    notify,
    runIntent,
    storageReady: Promise.resolve(),
    handle: (channel, handler) => handlers.set(channel, handler),
  })
  // Calls a handler as a request from the window would, with at most one argument.
  const ask = (channel: string, argument?: unknown) => handlers.get(channel)?.(argument)
  const run = (words: string) => script(words).forEach((intent) => controller.dispatch(intent))
  return { ...runner, repo, controller, notify, runIntent, ask, run }
}

test('a saved list is answered as stored, and a refused one changes nothing', async () => {
  const { ask } = start({ old: [] })
  // The request below sends only ids, so the name, the colour and the empty action list are filled
  // in by parsing. The order z, a shows that the list is not sorted by id.
  const stored = ['z', 'a'].map((id) => ({ id, name: '', color: 'slate', actions: [] }))
  expect(await ask('macros-save', [{ id: 'z' }, { id: 'a' }])).toEqual(stored)
  // The duplicate is found while parsing, before anything is replaced, so the next read still
  // answers the first list.
  await expect(ask('macros-save', [{ id: 'a' }, { id: 'a' }])).rejects.toThrow('Duplicate macro id')
  expect(await ask('macros-get')).toEqual(stored)
  await expect(ask('macro-run', '../x')).rejects.toThrow('Invalid macro id')
  // Saving replaces the whole list, so the macro from `start` is gone. An unknown id is an answer,
  // whereas the malformed one above is a rejection.
  expect(await ask('macro-run', 'old')).toEqual({ ok: false, error: 'unknown-macro' })
})

test('a macro stops at its first refusal and keeps what it has done', async () => {
  const { ask, run, controller, notify } = start({
    m: [
      { type: 'prop', id: 'logo', on: true },
      { type: 'audioPlay', hash: HASH },
      { type: 'take' },
      { type: 'setStageMessage', text: 'Hi' },
    ],
  })
  const layers = { props: { ids: ['logo'] } }
  // The prop and the audio come before the refused `take` and stay done. The stage message comes
  // after it and is never reached, hence the null below.
  expect(await ask('macro-run', 'm')).toEqual({ ok: false, error: 'nothing-in-preview' })
  expect(controller.snapshotState).toMatchObject({ layers, stageMessage: null })
  expect(notify.mock.calls).toEqual([['macro-audio', { type: 'audioPlay', hash: HASH }]])
  // With a slide in the preview `take` succeeds, and the fourth action runs too.
  run('a0')
  expect(await ask('macro-run', 'm')).toEqual({ ok: true })
  expect(controller.snapshotState).toMatchObject({ layers, stageMessage: 'Hi' })
})

test('a timer action makes its timer from the preset once, and then no longer needs the preset', () => {
  const { runMacroById, repo, controller } = start({
    restart: (['reset', 'start', 'show'] as const).map((op) => ({ type: 'timer', presetId: 'sermon', op })),
  })
  const spec = { name: 'Sermon', mode: 'countdown', durationMs: 60_000, targetTime: null } as const
  repo.replaceTimerPresets([{ id: 'sermon', ...spec }])
  runMacroById('restart')
  // The first run has made the timer "pt-sermon" from the preset. The second run finds that timer
  // and succeeds although no preset is left.
  repo.replaceTimerPresets([])
  expect(runMacroById('restart')).toEqual({ ok: true })
  expect(controller.snapshotState).toMatchObject({
    timers: [{ id: 'pt-sermon', ...spec, running: true }],
    layers: { timer: { id: 'pt-sermon' } },
  })
  // Without the timer the preset is needed again, and as it is gone the run is refused.
  controller.dispatch({ type: 'timerDelete', id: 'pt-sermon' })
  expect(runMacroById('restart')).toEqual({ ok: false, error: 'unknown-timer' })
})

describe('item macros', () => {
  // Each run of this macro sends one message through `notify`, so counting the calls counts the
  // runs.
  const counted: MacroAction[] = [{ type: 'audioStop' }]

  // A comma lets the event loop turn.
  test.each([
    ['a0 goLive, next', 1],
    ['a0 goLive, black, black', 2],
    ['a0 goLive, offAir, goLive', 2],
    ['a0 goLive, b0 take, prev', 2],
    ['a0 take, black', 0],
    ['a0 goLive b0 take', 0],
    ['a0 goLive offAir', 0],
  ])('"%s" runs the macro of a %i times', async (turns, runs) => {
    const { controller, runItemMacro, run, notify } = start({ a: counted, b: [] })
    controller.onChange(runItemMacro)
    // In "a0 goLive, black, black" the macro runs when a goes live and again when the second
    // `black` shows it once more, which makes 2. In "a0 goLive offAir" both intents fall into one
    // turn, so a is no longer shown when the listener acts, and the count is 0.
    for (const words of turns.split(',')) {
      run(words)
      await nextTurn()
    }
    expect(notify).toHaveBeenCalledTimes(runs)
  })

  test.each<[MacroAction, string, number]>([
    [{ type: 'black', on: true }, 'a0 goLive, black', 1],
    [{ type: 'black', on: true }, 'a0 goLive, b0, black', 1],
    [{ type: 'black', on: true }, 'a0 goLive, black, black, black', 2],
    [{ type: 'offAir' }, 'a0 goLive, goLive', 1],
    [{ type: 'offAir' }, 'a0 goLive, b0 take a0 take goLive', 2],
  ])('an item that hides itself with %j can be shown again: "%s"', async (hide, turns, runs) => {
    // The hiding action comes first and the counted one second, so a run is counted even though
    // the item has just hidden itself. In "a0 goLive, black" the operator's `black` undoes the
    // macro's own, and that must not start a second run, or the item could never be seen. Two more
    // `black` hide and show it once again, which counts as a new showing and gives 2.
    const { controller, runItemMacro, run, notify } = start({ a: [hide, ...counted], b: [] })
    controller.onChange(runItemMacro)
    for (const words of turns.split(',')) {
      run(words)
      await nextTurn()
    }
    expect(notify).toHaveBeenCalledTimes(runs)
  })

  test('two items that send the show to each other do not bounce', async () => {
    const { controller, runItemMacro, run } = start({ a: [{ type: 'next' }], b: [{ type: 'prev' }] })
    controller.onChange(runItemMacro)
    // Waits two turns: one for the macro of the item just shown, and one in which the other item's
    // macro would answer if the two did bounce.
    const programAfter = async (words: string) => {
      run(words)
      await nextTurn()
      await nextTurn()
      return refName(controller.snapshotState.program)
    }
    // The macro of a moves on from its last slide, a1, to b0. The macro of b would go back to a1,
    // but it does not run for a move made by a macro.
    expect(await programAfter('a1 goLive')).toBe('b0')
    expect(await programAfter('first')).toBe('b0')
    // Hiding and showing b counts as a new showing, so now its macro runs and goes back to a1,
    // where the macro of a stays quiet in turn.
    expect(await programAfter('black black')).toBe('a1')
  })

  test('a show that is taken off air from inside its broadcast runs the macro when it really returns', async () => {
    const { controller, runItemMacro, run, notify } = start({ a: counted })
    // Goes off air from within the very change that reports the show as live. Calling `plugIn`
    // later removes this listener, so that `resumeLive` is not undone again.
    const plugIn = controller.onChange(({ isLive }) => isLive && controller.goOffAir())
    controller.onChange(runItemMacro)
    run('a0 goLive')
    await nextTurn()
    expect(notify).not.toHaveBeenCalled()
    plugIn()
    controller.resumeLive()
    await nextTurn()
    expect(notify).toHaveBeenCalledOnce()
  })

  test('a macro that throws or has been deleted only leaves a warning', async () => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
    const { controller, runItemMacro, run, runIntent } = start({ a: [{ type: 'next' }] })
    controller.onChange(runItemMacro)
    // Replaced only after `start`, so the set-up is intact and just the intents sent by macros
    // throw.
    runIntent.mockImplementation(() => {
      throw new Error('broken')
    })
    for (const words of ['a0 goLive', 'b0 take']) {
      run(words)
      await nextTurn()
    }
    // The first warning comes from the macro of a, whose intent throws. The second comes from b,
    // whose macro is not stored, which is a refused result and not an error. That it appears at
    // all shows that the listener outlives the throw.
    expect(warn.mock.calls).toEqual([
      ['[macros] item macro stopped:', new Error('broken')],
      ['[macros] item macro stopped:', 'unknown-macro'],
    ])
  })
})

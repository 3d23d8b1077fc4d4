/*
 * Lets the window read, save and run macros, and gives the main process a runner that starts them
 * by id or when an item is shown. Each of these ways ends in `runMacroById`, which reads the macro
 * from the repository at every call, so a saved change counts from the next run on. The channels
 * wait for the storage, but `runMacroById` does not.
 */
import { parseMacrosInput } from '#core/show/macro.ts'
import type { PresentResult } from '#core/show/result.ts'
import { runMacro } from '#core/show/run-macro.ts'
import type { MainContext } from '../context.ts'
import type { StateListener } from '../presentation/controller.ts'
import { itemMacroListener } from '../presentation/item-macros.ts'
import { assertId } from '../security/guards.ts'

export interface MacroRunner {
  /** Call it only after `storageReady`. */
  runMacroById: (id: string) => PresentResult
  /** To be registered with the controller. It ignores older states by itself. */
  runItemMacro: StateListener
}

export function registerMacrosIpc(
  ctx: Pick<MainContext, 'repo' | 'controller' | 'storageReady' | 'handle' | 'notify' | 'runIntent'>,
): MacroRunner {
  function runMacroById(id: string): PresentResult {
    const macro = ctx.repo.listMacros().find((entry) => entry.id === id)
    // A well-formed id without a macro is a normal answer, so callers must look at `ok` and not
    // only catch errors.
    if (!macro) return { ok: false, error: 'unknown-macro' }
    return runMacro(macro, {
      runIntent: ctx.runIntent,
      timerPresets: () => ctx.repo.listTimerPresets(),
      // Reads the controller's state at each call, so a timer made by an earlier action of the
      // same macro can be found.
      hasTimer: (timerId) => ctx.controller.snapshotState.timers.some((timer) => timer.id === timerId),
      audio: (action) => ctx.notify('macro-audio', action),
    })
  }

  ctx.handle('macros-get', async () => {
    await ctx.storageReady
    return ctx.repo.listMacros()
  })
  ctx.handle('macros-save', async (macros) => {
    await ctx.storageReady
    // Parsing throws before anything is replaced, for example on a duplicate id, so a refused list
    // leaves the stored macros alone.
    ctx.repo.replaceMacros(parseMacrosInput(macros))
    return ctx.repo.listMacros()
  })
  ctx.handle('macro-run', async (id) => {
    await ctx.storageReady
    return runMacroById(assertId(id, 'macro id'))
  })

  return { runMacroById, runItemMacro: itemMacroListener({ controller: () => ctx.controller, runMacroById }) }
}

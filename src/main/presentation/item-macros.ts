import type { PresentResult } from '#core/show/result.ts'
import { skipOlderStates } from '#core/show/skip-older-states.ts'
import type { PresentationState } from '#core/show/state.ts'
import type { PresentationController, StateListener } from './controller.ts'

interface ItemMacroDeps {
  controller: () => Pick<PresentationController, 'items' | 'snapshotState'>
  runMacroById: (id: string) => PresentResult
}

const STOPPED = '[macros] item macro stopped:'

/** Runs an item's macro each time the audience gets to see the item. */
export function itemMacroListener({ controller, runMacroById }: ItemMacroDeps): StateListener {
  let macroProgramItem: string | undefined
  // Two items whose macros move the show to each other must not bounce for ever.
  let inItemMacro = false
  // Lifting the black that the item's own macro set is no new entry, or the macro would set it again at once.
  let hiddenByMacro = false

  function run(itemId: string, macroId: string): void {
    const { program, isLive } = controller().snapshotState
    if (!isLive || program?.itemId !== itemId) return
    inItemMacro = true
    try {
      const result = runMacroById(macroId)
      if (!result.ok) console.warn(STOPPED, result.error)
    } catch (error) {
      console.warn(STOPPED, error)
    } finally {
      inItemMacro = false
    }
  }

  return skipOlderStates(({ isLive, isBlack, program }: PresentationState) => {
    const itemId = isLive && !isBlack ? program?.itemId : undefined
    hiddenByMacro = !itemId && (inItemMacro || hiddenByMacro) && program?.itemId === macroProgramItem
    if (hiddenByMacro || itemId === macroProgramItem) return
    macroProgramItem = itemId
    if (!itemId || inItemMacro) return
    const macroId = controller().items.find(({ id }) => id === itemId)?.macroId
    // Not from inside this broadcast: the other listeners have yet to hear of it.
    if (macroId) setImmediate(run, itemId, macroId)
  })
}

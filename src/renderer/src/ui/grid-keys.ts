import type { KeyboardEvent } from 'react'
import { clamp } from '#core/numbers.ts'
import { widgetOwnsNavKeys } from '../utils/input/focus-modality.ts'

const COLUMNS = 4
const STEPS: Record<string, number> = { ArrowRight: 1, ArrowLeft: -1, ArrowDown: COLUMNS, ArrowUp: -COLUMNS }

/** The key handler of a radio group of tiles in four columns, each marked `data-choice`. The arrows stop at the ends. */
export const chooseOnArrows =
  <Choice extends string>(choices: readonly Choice[], chosen: Choice, choose: (choice: Choice) => void) =>
  (event: KeyboardEvent): void => {
    const step = STEPS[event.key]
    if (!step || !widgetOwnsNavKeys(event.target)) return
    event.preventDefault()
    event.stopPropagation()
    const next = choices[clamp(choices.indexOf(chosen) + step, 0, choices.length - 1)] ?? chosen
    if (next !== chosen) choose(next)
    event.currentTarget.querySelector<HTMLElement>(`[data-choice="${next}"]`)?.focus()
  }

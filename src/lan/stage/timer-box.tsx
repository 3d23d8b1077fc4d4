/*
 * Shows one timer as a button that moves on to the next when tapped. The chosen id lives in
 * component state and in storage, and each render looks it up among the current timers, so a
 * choice whose timer is missing is passed over but not forgotten.
 */
import { useState } from 'react'
import { isTimerOverrun, timerDisplay } from '#core/timers/display.ts'
import type { Timer } from '#core/timers/timer.ts'
import { load, store } from '../shared/storage.ts'
import { withNumber, withTitle } from '../shared/texts.ts'
import { L } from './show.ts'

const CHOSEN_TIMER_KEY = 'qp-stage-timer'

/** One timer; a tap shows the next, and this screen remembers it. */
export function TimerBox({ timers, now }: { timers: readonly Timer[]; now: number }) {
  const [chosenId, setChosenId] = useState(() => load(CHOSEN_TIMER_KEY))
  // The chosen timer comes first, then the first running one, then the first of all. Only an empty
  // list leaves none.
  const timer = timers.find(({ id }) => id === chosenId) ?? timers.find(({ running }) => running) ?? timers[0]
  if (!timer) return null
  const position = timers.indexOf(timer) + 1
  const value = timerDisplay(timer, now)

  function cycleTimer(): void {
    // `position` counts from 1 and is therefore already the index of the next timer: of three, the
    // second leads to index 2, and the third to 3 % 3 = 0, the first.
    const next = timers[position % timers.length]
    // A lone timer is its own successor, so a tap stores nothing.
    if (!next || next === timer) return
    store(CHOSEN_TIMER_KEY, next.id)
    setChosenId(next.id)
  }

  return (
    <button className="timer" title={L.timerHint} onClick={cycleTimer}>
      <span className="eyebrow cut">{timer.name}</span>
      <span
        role="timer"
        data-long={value.length > '0:00:00'.length}
        data-overrun={isTimerOverrun(timer, now)}
        data-paused={!timer.running && timer.mode !== 'toTime'}
      >
        {value}
      </span>
      {timers.length > 1 && (
        <small>{withTitle(withNumber(L.timerOf, position), String(timers.length))}</small>
      )}
    </button>
  )
}

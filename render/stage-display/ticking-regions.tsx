/*
 * Draws the stage regions whose content follows a clock: a message band, the time of day and a
 * timer. Each component gets its text or time from a hook and is placed by the box it is given.
 * The message passes through TextView and may be shrunk to fit, while the clock and the timer use
 * fixed font sizes. For a timer, stageTimerState picks the key that selects its colour.
 */
import type { Rect } from '#core/canvas.ts'
import {
  formatTimeOfDay,
  isTimerOverrun,
  timerDisplay,
  timerRemainingMs,
  timerSeconds,
} from '#core/timers/display.ts'
import type { Timer } from '#core/timers/timer.ts'
import { isTimerCounting, useMessageText, useStageClock, useTimerClock } from '../clock.ts'
import { runStyle } from '../text/run-style.ts'
import { boxStyle, COLUMN, DIGITS, ONE_LINE } from '../views/styles.ts'
import { TextView } from '../views/text-view.tsx'
import { captionRun, STAGE_PALETTE, stageRun, stageText } from './stage-style.ts'

const WARNING_SECONDS = 60

const TIMER_COLORS = {
  normal: STAGE_PALETTE.timer,
  warning: STAGE_PALETTE.timerWarning,
  overrun: STAGE_PALETTE.timerOverrun,
}

const centredRows = (box: Rect) => ({ ...boxStyle(box), ...COLUMN, justifyContent: 'center' })

export function StageMessageBand({
  text,
  timers,
  box,
}: {
  text: string
  timers: readonly Timer[]
  box: Rect
}) {
  const lines = [useMessageText(text, timers)]
  const style = stageRun(84, STAGE_PALETTE.messageText, { fontWeight: 800 })
  return (
    <div
      data-region="message"
      role="status"
      style={{ ...boxStyle(box), background: STAGE_PALETTE.messageBg }}
    >
      <TextView
        el={stageText(box.w, box.h, [{ role: 'primary', lines, style }], { padding: { x: 24, y: 24 } })}
      />
    </div>
  )
}

export function StageClock({ box }: { box: Rect }) {
  const now = useStageClock()
  return (
    <div data-region="clock" style={centredRows(box)}>
      <div style={{ ...runStyle(stageRun(170, STAGE_PALETTE.clock, { lineHeight: 1 })), ...DIGITS }}>
        {formatTimeOfDay(now)}
        <span style={{ fontSize: 96, opacity: 0.55 }}>{formatTimeOfDay(now, true).slice(-3)}</span>
      </div>
    </div>
  )
}

/**
 * Overrun is tested first, as it outranks the warning. A remaining time of null leaves the timer
 * normal; otherwise 59 seconds give a warning and exactly 60 do not.
 */
export function stageTimerState(timer: Timer, now: number): keyof typeof TIMER_COLORS {
  if (isTimerOverrun(timer, now)) return 'overrun'
  const remaining = timerRemainingMs(timer, now)
  return remaining !== null && timerSeconds(remaining, timer.mode) < WARNING_SECONDS ? 'warning' : 'normal'
}

export function StageTimer({ timer, box }: { timer: Timer; box: Rect }) {
  // One reading of the clock serves both the state and the digits, so colour and number belong to
  // the same moment.
  const now = useTimerClock(timer)
  const state = stageTimerState(timer, now)
  // A named timer shares its box with a caption row, so its digits get 156 px instead of 180. A
  // timer that is not counting is dimmed.
  const value = stageRun(timer.name ? 156 : 180, TIMER_COLORS[state], {
    fontWeight: 800,
    lineHeight: 1,
    opacity: isTimerCounting(timer) ? 1 : 0.6,
  })
  return (
    <div
      data-region="timer"
      data-timer-id={timer.id}
      data-timer-state={state}
      data-running={timer.running}
      style={{ ...centredRows(box), textAlign: 'right', overflow: 'hidden' }}
    >
      {timer.name && <div style={{ ...runStyle(captionRun(36)), ...ONE_LINE }}>{timer.name}</div>}
      <div style={{ ...runStyle(value), ...DIGITS }}>{timerDisplay(timer, now)}</div>
    </div>
  )
}

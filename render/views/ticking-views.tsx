/*
 * Draws the elements whose text changes by itself: the time of day, a timer and a message. Each
 * view takes its current value from a clock hook, which makes it render again, and formats it in
 * its own style. Clock and timer share `alignedLine` and fixed-width digits, so that the line does
 * not shift sideways as the digits change.
 */
import { formatTimeOfDay, isTimerOverrun, timerDisplay } from '#core/timers/display.ts'
import { useMessageText, useStageClock, useTimerClock } from '../clock.ts'
import type { ClockElement, MessageElement, TimerElement } from '../elements.ts'
import { runStyle } from '../text/run-style.ts'
import { CENTERED, COLUMN, DIGITS, FLEX_ALIGN, placement } from './styles.ts'

/**
 * In a column `alignItems` is the horizontal axis. The vertical one stays centred unless a view
 * overrides `justifyContent`, as the clock does.
 */
const alignedLine = (el: ClockElement | TimerElement) => ({
  ...placement(el),
  ...CENTERED,
  alignItems: FLEX_ALIGN[el.align],
})

export function ClockElementView({ el }: { el: ClockElement }) {
  const now = useStageClock()
  return (
    <div
      data-element="clock"
      style={{ ...alignedLine(el), justifyContent: FLEX_ALIGN[el.verticalAlign ?? 'center'] }}
    >
      <span style={{ ...runStyle(el.style), ...DIGITS }}>
        {formatTimeOfDay(now, el.format === 'HH:mm:ss')}
      </span>
    </div>
  )
}

export function TimerElementView({ el }: { el: TimerElement }) {
  const { timer, backdrop } = el
  // The hook must run before the return below, even without a timer, since React needs the same
  // hooks in every render.
  const now = useTimerClock(timer)
  if (!timer) return null
  // An overrun changes the colour only if the element has one for it; otherwise the normal colour
  // stays.
  const overrun = isTimerOverrun(timer, now)
  return (
    <div
      data-element="timer"
      data-timer-id={timer.id}
      data-running={timer.running}
      data-overrun={overrun}
      style={alignedLine(el)}
    >
      <span
        style={{
          ...runStyle(el.style),
          ...DIGITS,
          color: (overrun && el.overrunColor) || el.style.color,
          ...(backdrop && {
            background: backdrop.color,
            borderRadius: backdrop.radius,
            padding: `${backdrop.padY}px ${backdrop.padX}px`,
          }),
        }}
      >
        {timerDisplay(timer, now)}
      </span>
    </div>
  )
}

/**
 * The band lies at the bottom of the element's box and grows upwards with its text. `pre-line`
 * keeps the line breaks of the message but folds repeated spaces.
 */
export function MessageElementView({ el }: { el: MessageElement }) {
  const text = useMessageText(el.text, el.timers)
  return (
    <div
      data-element="message"
      role="status"
      style={{ ...placement(el), ...COLUMN, justifyContent: 'flex-end' }}
    >
      <div
        style={{
          ...runStyle(el.style),
          background: el.background,
          padding: `${el.padding.y}px ${el.padding.x}px`,
          textAlign: 'center',
          whiteSpace: 'pre-line',
          overflowWrap: 'anywhere',
        }}
      >
        {text}
      </div>
    </div>
  )
}

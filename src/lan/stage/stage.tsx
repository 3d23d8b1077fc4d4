/*
 * Lays out the stage screen: clock, status, message, timer, the current and next slides, and
 * notes. Everything is drawn from the last state and a single ticking time, so the clock, the
 * message's tokens and the timer agree within a render. Before the first state the cards stand
 * empty.
 */
import { formatTimeOfDay } from '#core/timers/display.ts'
import { expandMessageTokens } from '#core/timers/message-tokens.ts'
import { tickPhasesMs } from '#core/timers/phases.ts'
import { useTickingClock } from '#render/clock.ts'
import { StatusBadge } from '../shared/status-badge.tsx'
import { L, useLink, useShow } from './show.ts'
import { SlideCard } from './slide-card.tsx'
import { TimerBox } from './timer-box.tsx'

export function Stage() {
  // A lost connection does not clear the state: the last one stays on screen under the
  // reconnecting badge until a new one replaces it.
  const { state, offsetMs } = useShow()
  // Matters to the badge only once there is a state; until then it reads offline, not
  // reconnecting.
  const connected = useLink((link) => link.connected)
  // The empty list lets the clock hook below run before any state has come, and makes `TimerBox`
  // draw nothing.
  const timers = state?.timers ?? []
  const now = useTickingClock(offsetMs, 1000, true, tickPhasesMs(timers))

  return (
    <main className="stage">
      <header className="top">
        <time aria-label={L.clock}>{formatTimeOfDay(now)}</time>
        <StatusBadge texts={L} state={state} reconnecting={state !== null && !connected} />
      </header>
      <div role="status" aria-label={L.message} className="message">
        {state?.stageMessage && expandMessageTokens(state.stageMessage, timers, now)}
      </div>
      <TimerBox timers={timers} now={now} />
      <div className="slides">
        <SlideCard
          place="current"
          title={state?.slide ? state.itemTitle : ''}
          slide={state && !state.isBlack ? state.slide : null}
          empty={state ? L[state.isBlack ? 'blackSlide' : 'noSlide'] : ''}
        />
        <SlideCard
          place="next"
          title={state?.nextSlide ? state.nextItemTitle : ''}
          slide={state?.nextSlide ?? null}
          empty={state ? L.nothingNext : ''}
        />
      </div>
      {state?.notes && (
        <section className="card notes" aria-label={L.notes}>
          <h2 className="eyebrow">{L.notes}</h2>
          <p dir="auto">{state.notes}</p>
        </section>
      )}
    </main>
  )
}

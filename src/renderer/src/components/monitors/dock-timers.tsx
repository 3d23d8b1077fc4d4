/*
 * Shows the timers in the dock, or keys for quick countdowns while there are none. TimerLines
 * reads the clock once and hands the same now to each line, so the lines change together. The
 * buttons act on the store by timer id, and the new state returns through the timers subscription;
 * the result of each action goes through checked.
 */
import { MINUTE_MS } from '#core/day.ts'
import { isTimerOverrun, timerDisplay } from '#core/timers/display.ts'
import { tickPhasesMs } from '#core/timers/phases.ts'
import type { Timer } from '#core/timers/timer.ts'
import { isTimerCounting, useStageClock } from '#render/clock.ts'
import { useT } from '../../i18n.tsx'
import { setLibraryTab } from '../../store/panels.ts'
import { clearLayer } from '../../store/show.ts'
import { useStore } from '../../store/state.ts'
import { pauseTimer, showTimer, startTimer } from '../../store/timers.ts'
import { cn, Icon, IconButton } from '../../ui/index.ts'
import { SHORTCUT_KEYS } from '../../utils/input/shortcuts.ts'
import { addTimer, checked } from '../timers/timer-actions.ts'
import { countdownSpec, QUICK_MINUTES } from '../timers/timer-specs.ts'
import { DockKey, DockRow, keepFocusInRow } from './dock-row.tsx'

/**
 * Limits the lines shown, not the timers: the rest are counted on a button that opens the timers
 * tab.
 */
const DOCK_TIMERS = 3

function QuickCountdowns() {
  const t = useT()
  return (
    <div role="group" aria-label={t('timers.quickAdd')} className="flex flex-wrap gap-1 py-px">
      {QUICK_MINUTES.map((min) => {
        // Used twice: as the key's visible text and as the name passed to countdownSpec.
        const name = t('timers.minutes', { min })
        return (
          <DockKey
            key={min}
            aria-label={t('timers.quickMinutesHint', { min })}
            className="gap-1 px-1.5"
            onClick={(event) => {
              // The first timer replaces all these keys with timer lines, so the focus has to move
              // before the clicked key is gone.
              keepFocusInRow(event)
              void addTimer(countdownSpec(min, name))
            }}
          >
            <Icon name="plus" size={12} />
            {name}
          </DockKey>
        )
      })}
    </div>
  )
}

function TimerLine({ timer, now }: { timer: Timer; now: number }) {
  const t = useT()
  const { id, name, running } = timer
  // The selector yields a boolean, so a change of the timer layer redraws only the lines whose
  // answer changes.
  const onScreen = useStore((state) => state.presentation.layers.timer?.id === id)
  // Worked out from now at each render, not stored; the same now decides below whether the timer
  // is overrun.
  const value = timerDisplay(timer, now)
  return (
    <div className="flex h-6.5 items-center tall:h-7">
      <span className="flex-1 truncate text-caption text-ink-2">{name}</span>
      <span
        role="timer"
        aria-label={t('timers.valueLabel', { name, value })}
        className={cn(
          'mx-1.5 font-semibold tabular-nums',
          isTimerOverrun(timer, now) ? 'text-danger-ink' : running ? 'text-brand-ink' : 'text-ink-3',
        )}
      >
        {value}
      </span>
      <IconButton
        size="iconSm"
        icon={running ? 'pause' : 'play'}
        label={t(running ? 'timers.pause' : timer.accumulatedMs > 0 ? 'timers.resume' : 'timers.start')}
        className={cn(!running && 'text-brand-ink')}
        onClick={() => void (running ? pauseTimer(id) : startTimer(id)).then(checked)}
      />
      <IconButton
        size="iconSm"
        icon="monitor"
        pressed={onScreen}
        label={t(onScreen ? 'timers.hideFromScreen' : 'timers.showOnScreen')}
        shortcut={onScreen ? SHORTCUT_KEYS.clearTimer : undefined}
        onClick={() => void (onScreen ? clearLayer('timer') : showTimer(id)).then(checked)}
      />
    </div>
  )
}

/**
 * Asks the clock for a step of one second if at least one timer counts, otherwise of one minute.
 * All timers take part in this, also those beyond the lines shown.
 */
function TimerLines({ timers }: { timers: Timer[] }) {
  const t = useT()
  // A time of day counts without having been started.
  const now = useStageClock(timers.some(isTimerCounting) ? 1000 : MINUTE_MS, true, tickPhasesMs(timers))
  // toSorted works on a copy, so the store's array keeps its order. Running timers come first, and
  // equal ones stay in store order: with A and C stopped and B and D running, the lines are B, D
  // and A, and the button counts 1 more.
  const listed = timers.toSorted((a, b) => Number(b.running) - Number(a.running)).slice(0, DOCK_TIMERS)
  return (
    <>
      {listed.map((timer) => (
        <TimerLine key={timer.id} timer={timer} now={now} />
      ))}
      {timers.length > DOCK_TIMERS && (
        <button
          type="button"
          onClick={() => setLibraryTab('timers')}
          className="rounded-inner py-1 text-2xs text-ink-3 hover:text-ink"
        >
          {t('dock.moreTimers', { count: timers.length - DOCK_TIMERS })}
        </button>
      )}
    </>
  )
}

/**
 * Subscribes to the whole list, so adding the first timer or removing the last one swaps the row's
 * content.
 */
export function DockTimers() {
  const timers = useStore((state) => state.timers)
  return (
    <DockRow tab="timers" icon="timer" lineClassName="h-6.5">
      {timers.length === 0 ? <QuickCountdowns /> : <TimerLines timers={timers} />}
    </DockRow>
  )
}

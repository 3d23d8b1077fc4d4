/*
 * Shows the first running timer with its current value, and its name while the bar has room for
 * words. Further running timers are only counted in the tooltip, and with none running nothing is
 * drawn.
 */
import { isTimerOverrun, timerDisplay } from '#core/timers/display.ts'
import { useTimerClock } from '#render/clock.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { cn, Icon, Tooltip } from '../../ui/index.ts'
import { DENSITY } from './use-bar-density.ts'

/** The only thing in the show bar that is drawn again every second. */
export function RunningTimerReadout({ density }: { density: number }) {
  const t = useT()
  // The filter stays outside the selector because it builds a new array on each call, while
  // `state.timers` keeps its reference until the timers change. An empty result makes `timer` null
  // through the default.
  const [timer = null, ...others] = useStore((state) => state.timers).filter(({ running }) => running)
  // This hook has to run before the early return, also with a null timer, so that the order of
  // hooks stays the same on each render.
  const now = useTimerClock(timer)
  if (!timer) return null
  const value = timerDisplay(timer, now)
  const overrun = isTimerOverrun(timer, now)
  const label = t(overrun ? 'controls.timerOverrun' : 'controls.timerRunning', { name: timer.name, value })
  return (
    <Tooltip
      label={others.length > 0 ? `${label} · ${t('controls.timersMore', { count: others.length })}` : label}
    >
      <div
        role="timer"
        aria-label={label}
        className={cn(
          'items-center gap-1.5',
          // The name is cut before the words of the bar's buttons go.
          density === DENSITY.labels
            ? 'grid grid-cols-[auto_minmax(2rem,max-content)_auto]'
            : 'flex shrink-0',
          overrun ? 'text-danger-ink' : 'text-ink-3',
        )}
      >
        <Icon name="timer" size={16} />
        {density < DENSITY.icons && <span className="max-w-30 truncate">{timer.name}</span>}
        <span className={cn('font-semibold tabular-nums', !overrun && 'text-ink')}>{value}</span>
      </div>
    </Tooltip>
  )
}

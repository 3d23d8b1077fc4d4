/*
 * Draws one row per timer from a single shared clock reading, so all rows show the same instant.
 * Value and overrun are worked out here and passed as plain values, which lets a memoized row skip
 * ticks that change nothing for it.
 */
import { isTimerOverrun, timerDisplay } from '#core/timers/display.ts'
import { tickPhasesMs } from '#core/timers/phases.ts'
import type { Timer } from '#core/timers/timer.ts'
import { useStageClock } from '#render/clock.ts'
import { useT } from '../../i18n.tsx'
import { RowList } from '../library/row-list.tsx'
import type { EditorRequest } from './timer-actions.ts'
import { TimerRow } from './timer-row.tsx'

interface TimerListProps {
  timers: readonly Timer[]
  /** False while the section is out of sight. */
  active: boolean
  onEdit: (request: EditorRequest) => void
}

export function TimerList({ timers, active, onEdit }: TimerListProps) {
  const t = useT()
  // Out of sight, the clock is asked for once a minute instead of once a second.
  const now = useStageClock(active ? 1000 : 60_000, true, tickPhasesMs(timers))
  return (
    <RowList aria-label={t('timers.listLabel')}>
      {timers.map((timer) => (
        <TimerRow
          key={timer.id}
          timer={timer}
          value={timerDisplay(timer, now)}
          overrun={isTimerOverrun(timer, now)}
          onEdit={onEdit}
        />
      ))}
    </RowList>
  )
}

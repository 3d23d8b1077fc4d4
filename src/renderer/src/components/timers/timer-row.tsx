/*
 * Draws one timer with its time, its state and the controls to start, pause, reset, show, edit,
 * save as a preset or delete it. Time and overrun come ready-made from the parent, while the row
 * itself asks the store whether it is on screen and whether the show is live. Each control is
 * described once as a menu item and reused as a button. Store results go through checked, so
 * refusals are reported in one place.
 */
import { memo } from 'react'
import type { PresentResult } from '#core/show/result.ts'
import { type Timer, timerSpecOf } from '#core/timers/timer.ts'
import { useT } from '../../i18n.tsx'
import { clearLayer } from '../../store/show.ts'
import { useStore } from '../../store/state.ts'
import { deleteTimer, pauseTimer, resetTimer, showTimer, startTimer } from '../../store/timers.ts'
import {
  Badge,
  cn,
  type DropdownMenuItem,
  Icon,
  IconButton,
  MENU_SEPARATOR,
  titleIfCut,
  useConfirm,
} from '../../ui/index.ts'
import { suppressSpaceClick } from '../../utils/input/list-keys.ts'
import { SHORTCUT_KEYS } from '../../utils/input/shortcuts.ts'
import { LibraryRow } from '../library/library-row.tsx'
import { confirmDelete, editEntry } from '../library/row-entries.ts'
import { addPreset, checked, type EditorRequest } from './timer-actions.ts'
import { specSummary, TIMER_MODE_META } from './timer-specs.ts'

interface TimerRowProps {
  timer: Timer
  value: string
  overrun: boolean
  onEdit: (request: EditorRequest) => void
}

/** Twenty timers wake the list twenty times a second; a row is drawn only when its own second flips. */
export const TimerRow = memo(function TimerRow({ timer, value, overrun, onEdit }: TimerRowProps) {
  const { id, name, running } = timer
  const t = useT()
  const confirm = useConfirm()
  // Selects a boolean, not the layer, so the row is drawn again only when its own answer changes.
  // There is one timer layer, so showing another timer makes this false.
  const onScreen = useStore((state) => state.presentation.layers.timer?.id === id)
  const isLive = useStore((state) => state.isLive)
  // A stopped timer is "paused" once it has gathered some time, for example 1500 ms, and "ready"
  // at 0. Overrun is kept apart and takes precedence only in the colours and the status text.
  const status = running ? 'running' : timer.accumulatedMs > 0 ? 'paused' : 'ready'

  // Makes a click handler from a store action, filling in this timer's id and passing the result
  // to checked.
  const send = (action: (id: string) => Promise<PresentResult>) => () => void action(id).then(checked)
  // Resuming and starting are the same action under different labels; only pausing differs.
  const transport = {
    icon: running ? 'pause' : 'play',
    label: t(({ running: 'timers.pause', paused: 'timers.resume', ready: 'timers.start' } as const)[status]),
    onSelect: send(running ? pauseTimer : startTimer),
  } satisfies DropdownMenuItem
  const reset = {
    icon: 'undo',
    label: t('timers.reset'),
    disabled: status === 'ready',
    onSelect: send(resetTimer),
  } satisfies DropdownMenuItem
  // Hiding clears the whole timer layer and ignores the id that send supplies, whereas showing
  // needs it.
  const screen = {
    icon: 'monitor',
    label: t(onScreen ? 'timers.hideFromScreen' : 'timers.showOnScreen'),
    shortcut: onScreen ? SHORTCUT_KEYS.clearTimer : undefined,
    onSelect: send(onScreen ? () => clearLayer('timer') : showTimer),
  } satisfies DropdownMenuItem
  // Copies only what both forms share. The disabled flag and the shortcut are left out here and
  // handed to the buttons separately, where disabled becomes inactive.
  const asButton = ({ icon, label, onSelect }: typeof transport | typeof reset | typeof screen) =>
    ({ icon, label, onClick: onSelect, onKeyUp: suppressSpaceClick, size: 'iconSm' }) as const

  async function remove() {
    // Deletion waits for the confirmation; a refused one is reported like any other action.
    if (await confirmDelete(t, confirm, name, t('timers.deleteBody'))) checked(await deleteTimer(id))
  }

  return (
    <LibraryRow
      name={name}
      menuLabel={t('timers.actions', { name })}
      directActions={[transport, reset, screen, MENU_SEPARATOR]}
      menu={[
        editEntry(t, () => onEdit({ kind: 'editTimer', id, spec: timerSpecOf(timer) })),
        { label: t('timers.saveAsPreset'), icon: 'copy', onSelect: () => void addPreset(timer) },
      ]}
      onDelete={remove}
      tally={onScreen ? (isLive ? 'live' : 'dim') : undefined}
      className={cn(
        'grid h-auto grid-cols-[minmax(0,1fr)_repeat(4,auto)] py-1 pl-2',
        overrun ? 'bg-danger-tint hover:bg-danger-tint' : running && 'bg-brand-tint hover:bg-brand-tint',
      )}
    >
      <div className="col-span-full flex items-center gap-2 pr-1.5">
        <Icon name={TIMER_MODE_META[timer.mode].icon} className="text-ink-3" />
        <span className="truncate font-medium" onMouseEnter={titleIfCut}>
          {name}
        </span>
        {onScreen && <Badge tone={isLive ? 'live' : 'neutral'}>{t('timers.onScreen')}</Badge>}
        <span
          role="timer"
          aria-label={t('timers.valueLabel', { name, value })}
          className={cn(
            'ml-auto text-heading font-semibold tabular-nums',
            overrun ? 'text-danger-ink' : running ? 'text-ink' : 'text-ink-2',
          )}
        >
          {value}
        </span>
      </div>
      <span className="text-2xs leading-3.5 text-ink-3">
        {specSummary(t, timer)}
        {'\u00a0· '}
        <span className={cn('whitespace-nowrap', overrun && 'font-semibold text-danger-ink')}>
          {t(`timers.status.${overrun ? 'overrun' : status}`)}
        </span>
      </span>
      <IconButton data-nav {...asButton(transport)} />
      <IconButton {...asButton(screen)} pressed={onScreen} shortcut={screen.shortcut} />
      <IconButton {...asButton(reset)} inactive={reset.disabled} />
    </LibraryRow>
  )
})

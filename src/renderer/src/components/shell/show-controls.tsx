/*
 * Draws the show bar: slide navigation, going live, black, standby and clear, with the running
 * timer and the player at the right end. One density value, worked out for the whole row, is
 * handed down and decides how much the buttons and the timer spell out. The buttons read their
 * state from the store and call its actions directly, except for standby, which goes through
 * `standbyOrChoose`.
 */
import { useRef } from 'react'
import { STANDBY_ITEM_ID } from '#core/running-order/playlist.ts'
import { useLocale, useT } from '../../i18n.tsx'
import { clearPresentation, navigateSlide, toggleBlack } from '../../store/show.ts'
import { useStore } from '../../store/state.ts'
import { Button, type ButtonProps, cn, Icon, type IconName, Kbd, Tooltip } from '../../ui/index.ts'
import { useAudio } from '../../utils/audio-player/index.ts'
import { type LiveShortcut, SHORTCUT_KEYS } from '../../utils/input/shortcuts.ts'
import { airState, GoLiveControl, WARNING_OUTLINE } from './go-live-control.tsx'
import { Overlay } from './guards.tsx'
import { standbyOrChoose } from './live-keys.ts'
import { RunningTimerReadout } from './running-timer-readout.tsx'
import { useSlots } from './slots.ts'
import { DENSITY, useBarDensity } from './use-bar-density.ts'

/**
 * `action` only picks the key shown in the tooltip and on the key cap, and turns the layout round
 * for `next`. What a press does comes from the `onClick` that is passed on to the button.
 */
interface BarButtonProps extends ButtonProps {
  action: LiveShortcut
  icon: IconName
  label: string
  hint: string
  density: number
}

function BarButton({ action, icon, label, hint, density, className, ...props }: BarButtonProps) {
  // A higher density says less: the key cap appears at `full` alone, the words at values below
  // `icons`, and after that the icon stands by itself. The `aria-label` therefore always carries
  // the name.
  const hasWords = density < DENSITY.icons
  return (
    <Tooltip label={hint} shortcut={SHORTCUT_KEYS[action]}>
      <Button
        variant="outline"
        aria-label={label}
        className={cn(action === 'next' && 'flex-row-reverse', className)}
        {...props}
      >
        <Icon name={icon} size={16} />
        {hasWords && label}
        {density === DENSITY.full && <Kbd aria-hidden keys={SHORTCUT_KEYS[action]} />}
      </Button>
    </Tooltip>
  )
}

/** It never wraps and none of its controls is ever disabled. */
export function ShowControls() {
  const t = useT()
  const { showBarPlayer } = useSlots()
  const air = useStore(airState)
  const hasStandby = useStore((state) => state.standby !== null)
  // Both conditions count: a standby item left in the program while the output is not live does
  // not light the button.
  const onStandby = useStore(
    ({ presentation }) => presentation.isLive && presentation.program?.itemId === STANDBY_ITEM_ID,
  )
  // Joined into one string because strings compare by value. A fresh array would differ on each
  // store change, while this changes only when the names of the running timers or their order do.
  const runningTimers = useStore(({ timers }) =>
    timers
      .filter(({ running }) => running)
      .map(({ name }) => name)
      .join('\n'),
  )
  const hasTrack = useAudio(({ index }) => index >= 0)
  // Yields a boolean instead of the duration, so the bar is drawn again when a track crosses 3600
  // and not for each other change of length.
  const trackHasHours = useAudio(({ duration }) => duration >= 3600)
  const rowRef = useRef<HTMLDivElement>(null)
  // The language, the air state, the timer names and the track all affect how wide the content is.
  // Joined into one string they stay equal between renders until one of them changes. Something
  // new in the row whose width can vary belongs in this list too.
  const density = useBarDensity(rowRef, [useLocale(), air, runningTimers, hasTrack, trackHasHours].join())
  const hasWords = density < DENSITY.icons
  // Previous and next never show a key cap: `full` is raised to `labels`, while a density that is
  // already higher stays as it is and can still drop the words.
  const withoutKeyCap = Math.max(density, DENSITY.labels)
  // Without words this is `false`, which React draws as nothing, so the separators go together
  // with the labels.
  const divider = hasWords && <span aria-hidden className="h-5 w-px shrink-0 bg-line" />

  return (
    <section aria-label={t('controls.label')} className="h-(--h-show-bar) shrink-0 border-t px-3">
      <div
        ref={rowRef}
        className={cn('flex h-full items-center *:not-last:shrink-0', hasWords ? 'gap-2' : 'gap-1')}
      >
        <div role="group" aria-label={t('controls.navigation')} className="flex">
          <BarButton
            action="prev"
            icon="chevronLeft"
            label={t('live.prev')}
            hint={t('shortcuts.prev')}
            density={withoutKeyCap}
            className="rounded-r-none"
            onClick={() => navigateSlide('prev')}
          />
          <BarButton
            action="next"
            icon="chevronRight"
            label={t('live.next')}
            hint={t('shortcuts.next')}
            density={withoutKeyCap}
            className="-ml-px rounded-l-none"
            onClick={() => navigateSlide('next')}
          />
        </div>
        {divider}
        <GoLiveControl />
        <BarButton
          action="black"
          icon="black"
          label={t('live.black')}
          hint={t(air === 'black' ? 'controls.unblackHint' : 'controls.blackHint')}
          density={density}
          aria-pressed={air === 'black'}
          className={cn(air === 'black' && [WARNING_OUTLINE, 'bg-warning-tint hover:bg-warning-tint'])}
          onClick={() => void toggleBlack()}
        />
        <BarButton
          action="standby"
          icon="home"
          label={t('controls.standby')}
          hint={t(hasStandby ? 'controls.standbyHint' : 'controls.standbySetupHint')}
          density={density}
          aria-pressed={onStandby}
          className={cn(
            !hasStandby && 'text-ink-3',
            onStandby && 'border-live-ring bg-live-tint text-live-ink hover:bg-live-tint',
          )}
          onClick={standbyOrChoose}
        />
        {divider}
        <BarButton
          action="clear"
          icon="eraser"
          label={t('controls.clearAll')}
          hint={t('controls.clearAllHint')}
          density={density}
          className="text-danger-ink"
          onClick={() => void clearPresentation()}
        />
        <div className="ml-auto flex min-w-0 items-center gap-2 pl-2 empty:hidden">
          <RunningTimerReadout density={density} />
          {hasTrack && <Overlay view={showBarPlayer} />}
        </div>
      </div>
    </section>
  )
}

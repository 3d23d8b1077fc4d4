/*
 * Shows one control in the show bar, whose form follows the state of the output. airState reduces
 * the store to one of four names, and the component draws the matching form: lift the black, an
 * on-air sign, go live, or set up a screen. The button's action changes the store, which in turn
 * brings the next form.
 */
import { useId } from 'react'
import { useT } from '../../i18n.tsx'
import { setOutputsPanelOpen } from '../../store/panels.ts'
import { goLive, setBlack } from '../../store/show.ts'
import { type StoreState, useStore } from '../../store/state.ts'
import { Button, cn, Dot, Icon, Tooltip } from '../../ui/index.ts'
import { SHORTCUT_KEYS } from '../../utils/input/shortcuts.ts'

/**
 * Marks the two forms in which the audience output needs the operator to act: blacked out, or
 * without a screen.
 */
export const WARNING_OUTLINE = 'border-warning/50 text-warning-ink'

/**
 * Shared by all four forms, so that the bar does not fall below one width when they change places.
 */
const WIDTH = 'min-w-37'

/**
 * The order decides: black wins over live, and live over the state of the screens. While outputs
 * is still unset the answer is 'no-screen'.
 */
export function airState({ isBlack, isLive, outputs }: StoreState) {
  if (isBlack) return 'black'
  if (isLive) return 'live'
  return outputs?.canGoLive ? 'ready' : 'no-screen'
}

/** None of its forms clears anything, and on air it cannot be pressed. */
export function GoLiveControl() {
  const t = useT()
  // Used by the last form alone, but hooks have to run in the same order at each render and so
  // cannot move into a case.
  const hintId = useId()
  switch (useStore(airState)) {
    case 'black':
      return (
        <Tooltip key="black" label={t('controls.unblackHint')} shortcut={SHORTCUT_KEYS.black}>
          <Button
            variant="outline"
            className={cn(WIDTH, WARNING_OUTLINE)}
            onClick={() => void setBlack(false)}
          >
            <Icon name="eye" size={16} />
            {t('controls.unblack')}
          </Button>
        </Tooltip>
      )
    // A plain div and not a disabled button, so there is nothing here to focus or press.
    case 'live':
      return (
        <Tooltip key="live" label={t('controls.onAirHint')}>
          <div
            className={cn(
              WIDTH,
              'flex h-[calc(var(--h-show-bar)-1px)] items-center justify-center gap-2 bg-live-tint px-3 shadow-[inset_0_2px_0] shadow-live-signal',
              'text-caption font-bold tracking-[0.08em] whitespace-nowrap text-live-ink uppercase',
            )}
          >
            <Dot tone="live" pulse />
            {t('controls.onAir')}
          </div>
        </Tooltip>
      )
    case 'ready':
      return (
        <Button variant="live" className={WIDTH} onClick={() => void goLive()}>
          <Icon name="live" size={16} />
          {t('live.goLive')}
        </Button>
      )
    // The hint is written out a second time in a hidden span, because aria-describedby can read
    // hidden text even while the tooltip is closed.
    case 'no-screen':
      return (
        <Tooltip key="no-screen" label={t('controls.noDisplayHint')}>
          <Button
            variant="outline"
            aria-describedby={hintId}
            className={cn(WIDTH, WARNING_OUTLINE)}
            onClick={() => setOutputsPanelOpen(true)}
          >
            <Icon name="monitor" size={16} />
            {t('controls.setupScreen')}
            <span id={hintId} hidden>
              {t('controls.noDisplayHint')}
            </span>
          </Button>
        </Tooltip>
      )
  }
}

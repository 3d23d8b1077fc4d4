/*
 * Shows the presentation as the main output would, with its live or black state above it. The
 * presentation goes through the look of that output, then the slide is picked from the result, and
 * both go to the monitor together with the other layers. The caption and the state come from the
 * presentation before the look is applied, so a look that hides the slide does not remove its
 * caption. When there is a slide but the show is neither live nor black, a notice offers the next
 * step.
 */
import { useMemo } from 'react'
import { applyLook } from '#core/outputs/apply-look.ts'
import { primaryOutput } from '#core/outputs/primary-output.ts'
import { resolveScreenTimer } from '#core/outputs/timer-choice.ts'
import { programSlide } from '#render/program-slide.ts'
import { useT } from '../../i18n.tsx'
import { setOutputsPanelOpen } from '../../store/panels.ts'
import { goLive } from '../../store/show.ts'
import { useStore } from '../../store/state.ts'
import { Badge, Button, Icon } from '../../ui/index.ts'
import { aimDoubleClick } from '../../utils/input/double-click.ts'
import { publishedItem } from '../slides/item-pages.ts'
import { captionFor, Monitor, MonitorHeader } from './monitor.tsx'

function NotProjectedNotice() {
  const t = useT()
  // Undefined until the outputs are known, which counts as not ready: the button then opens the
  // outputs panel.
  const canGoLive = useStore((state) => state.outputs?.canGoLive)
  return (
    <p
      role="status"
      data-wants-room
      className="mt-2 flex flex-wrap items-center gap-x-2 gap-y-1 text-caption text-ink-2 short:mt-0 short:text-2xs short:leading-3.5"
    >
      <Icon name="info" size={14} className="text-ink-4" />
      <span className="min-w-32 flex-1">{t('live.notProjected')}</span>
      <Button
        variant={canGoLive ? 'live' : 'outline'}
        // The show bar has the same button, and a short window needs the room for the preview.
        className="ml-auto h-7 rounded-inner px-2 text-caption short:hidden"
        onClick={(event) => {
          // The notice goes and the clear buttons move up under the pointer.
          aimDoubleClick(event)
          // The label and the variant of the button follow the same flag, so the three must change
          // together or the button would do something other than it says.
          if (canGoLive) void goLive()
          else setOutputsPanelOpen(true)
        }}
      >
        {t(canGoLive ? 'live.goLive' : 'controls.setupScreen')}
      </Button>
    </p>
  )
}

/** What the room sees: the presentation through the look of the main output. */
export function ProgramMonitor() {
  const t = useT()
  const presentation = useStore((state) => state.presentation)
  const output = useStore((state) => primaryOutput(state.outputs))
  const themes = useStore((state) => state.presentationThemes)
  const itemType = useStore((state) => publishedItem(state, state.presentation.program?.itemId)?.type)
  // Without a main output there is no look to apply, and the presentation is shown as it is. The
  // memo keeps the result, and with it the slide derived below, until one of its three inputs
  // changes.
  const looked = useMemo(
    () => (output ? applyLook(presentation, output, themes) : presentation),
    [presentation, output, themes],
  )
  const shown = useMemo(() => programSlide(looked), [looked])
  const { isLive, isBlack } = presentation
  // Black wins over live: when both are set, the frame and the dot are idle, the live badge goes
  // and only the black badge stays.
  const tone = isLive && !isBlack ? 'live' : 'idle'

  return (
    <>
      <MonitorHeader tone={tone} label={t('live.program')} className="h-10 short:h-7.5">
        {tone === 'live' && (
          <Badge tone="live" dot="pulse" caps>
            {t('live.live')}
          </Badge>
        )}
        {isBlack && (
          <Badge tone="warning" icon="black" caps>
            {t('live.black')}
          </Badge>
        )}
      </MonitorHeader>
      <Monitor
        name={t('live.monitorProgram')}
        tone={tone}
        slide={shown?.slide ?? null}
        frameKey={shown?.key}
        theme={looked.theme}
        itemType={itemType}
        layers={{
          background: looked.layers.background !== null,
          backgroundMedia: looked.backgroundMedia,
          props: looked.props,
          timer: resolveScreenTimer(looked),
          message: looked.layers.message?.text,
          timers: looked.timers,
        }}
        caption={captionFor(presentation.slide?.label, presentation.itemTitle)}
        emptyText={t('live.noSlide')}
        black={isBlack}
      />
      {!isLive && !isBlack && shown && <NotProjectedNotice />}
    </>
  )
}

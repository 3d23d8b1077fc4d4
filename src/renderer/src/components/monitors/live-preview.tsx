import { memo, type RefObject, useEffect, useRef } from 'react'
import { resolveSlide } from '#core/show/refs.ts'
import { useT } from '../../i18n.tsx'
import { openSlidePreview } from '../../store/panels.ts'
import { take } from '../../store/show.ts'
import { type StoreState, useStore } from '../../store/state.ts'
import { Button, Icon, Kbd, Tooltip } from '../../ui/index.ts'
import { SHORTCUT_KEYS } from '../../utils/input/shortcuts.ts'
import { VideoTransport } from '../media/video-transport.tsx'
import { TransitionPicker } from '../shell/transition-picker.tsx'
import { itemTheme, publishedItem } from '../slides/item-pages.ts'
import { LiveDock } from './live-dock.tsx'
import { captionFor, Monitor, MonitorHeader } from './monitor.tsx'
import { ProgramLayers } from './program-layers.tsx'
import { ProgramMonitor } from './program-monitor.tsx'

const cueSlide = (state: StoreState) => resolveSlide(state, state.presentation.preview) ?? null

function cueTheme(state: StoreState) {
  const item = state.serviceItems.find(({ id }) => id === state.presentation.preview?.itemId)
  return item && itemTheme(state, item)
}

function TakeRow() {
  const t = useT()
  const canTake = useStore((state) => cueSlide(state) !== null)
  return (
    <div className="mt-2.5 grid grid-cols-1 gap-1.5 short:mt-1 short:gap-1 tall:mt-3.5 @xs:grid-cols-[minmax(0,1fr)_auto]">
      <Tooltip
        label={t(canTake ? 'shortcuts.take' : 'live.takeDisabled')}
        shortcut={canTake ? SHORTCUT_KEYS.take : undefined}
      >
        <Button
          variant="cue"
          size="lg"
          disabled={!canTake}
          aria-label={t('live.take')}
          onClick={() => void take()}
          className="w-full px-2 uppercase short:h-10"
        >
          {/* Beside a long word the key cap wraps out of sight. */}
          <span className="flex h-5 flex-wrap items-center justify-center gap-x-2.5 overflow-hidden">
            <span className="flex min-w-0 items-center gap-1.5">
              {/* The preview lies under the program, so the cue goes up. */}
              <Icon name="take" size={18} strokeWidth={2} className="-rotate-90" />
              <span className="truncate tracking-wider">{t('live.take')}</span>
            </span>
            <Kbd keys={SHORTCUT_KEYS.take} className="border-on-solid/20 bg-on-solid/15 text-on-solid" />
          </span>
        </Button>
      </Tooltip>
      <TransitionPicker
        ariaLabel={t('live.transition')}
        className="min-w-0 @xs:h-auto @xs:rounded-cta @xs:px-2.5"
        summaryClassName="@xs:hidden"
      />
    </div>
  )
}

function PreviewMonitor() {
  const t = useT()
  const item = useStore((state) => publishedItem(state, state.presentation.preview?.itemId))
  const slide = useStore(cueSlide)
  const theme = useStore(cueTheme)
  const tone = slide ? 'cue' : 'idle'
  return (
    <>
      <MonitorHeader tone={tone} label={t('live.preview')} className="h-8 short:h-6 tall:mt-1 tall:h-10" />
      <Monitor
        compact
        name={t('live.monitorPreview')}
        tone={tone}
        slide={slide}
        theme={theme}
        itemType={item?.type}
        caption={captionFor(slide?.label, item?.title)}
        emptyText={t('live.nothingInPreview')}
        open={{ label: t('live.openPreview'), action: openSlidePreview }}
      />
    </>
  )
}

/** In a low window the dock scrolls the program out of sight. It comes back when the show goes on without the dock. */
function useReturnToProgram(columnRef: RefObject<HTMLElement | null>): void {
  useEffect(
    () =>
      useStore.subscribe(({ presentation }, before) => {
        if (presentation.program === before.presentation.program) return
        const column = columnRef.current
        if (column && !column.matches(':hover, :has(input:focus)')) column.scrollTo({ top: 0 })
      }),
    [columnRef],
  )
}

/** The right-hand column: what the room sees, what comes next, and the tools of a running service. */
export const LivePreview = memo(function LivePreview() {
  const columnRef = useRef<HTMLDivElement>(null)
  useReturnToProgram(columnRef)
  return (
    // A scroll bar that came and went with the dock would resize the monitors and move Take.
    // In a short window it is always there, and says that the dock lies below.
    <div
      ref={columnRef}
      className="h-full scroll-py-2 overflow-x-hidden overflow-y-auto [scrollbar-width:none] short:[scrollbar-width:thin]"
    >
      <div className="group/monitors @container px-3 pb-2.5 tall:pb-4">
        <ProgramMonitor />
        <div className="mt-1.5 empty:hidden">
          <VideoTransport />
        </div>
        <ProgramLayers />
        <TakeRow />
        <PreviewMonitor />
      </div>
      <LiveDock />
    </div>
  )
})

// Prepare and Live share their panes: the splits only collapse, hide or float them, so searches and edits survive.
import { useEffect, useState } from 'react'
import { DEFAULT_UI_LAYOUT, UI_LAYOUT_LIMITS, type UiLayout } from '#core/settings/ui-layout.ts'
import { type MessageKey, useT } from '../../i18n.tsx'
import { setLayout } from '../../store/layout.ts'
import { useStore } from '../../store/state.ts'
import { useActivated } from '../../ui/index.ts'
import { afterPaint } from '../../utils/after-paint.ts'
import { useMediaQuery } from '../../utils/hooks/use-media-query.ts'
import { Pane } from './guards.tsx'
import { ResizableSplit, type ResizableSplitProps } from './resizable-split.tsx'
import { useSlots } from './slots.ts'
import { useLiveHint } from './use-live-hint.ts'

/**
 * Matches up to and including 1399px. Outside Live a match holds the monitors at their smallest
 * and lets the Live hint apply.
 */
const NARROW_WINDOW = '(max-width: 1399px)'
/**
 * Pixels kept for the centre. Each split that has the centre on its unsized side counts this in
 * its `minRest`, so dragging a neighbour cannot squeeze the slides away.
 */
const CENTRE_MIN = 360
/** The grid's header and one row of thumbnails. */
const GRID_MIN = 300

const PANE = 'flex min-h-0 min-w-0 flex-1 flex-col overflow-hidden'

/**
 * The size props are left out because `StoredSplit` derives them all from `field`, and the label
 * becomes a message key that it translates itself.
 */
type StoredSplitProps = Omit<
  ResizableSplitProps,
  'size' | 'min' | 'max' | 'defaultSize' | 'onResize' | 'label'
> & {
  field: keyof UiLayout
  label: MessageKey
  /** Holds the pane at its smallest, and leaves the stored size alone. */
  smallest?: boolean
}

/** It alone reads its size, so a drag draws none of the panes again. */
function StoredSplit({ field, label, smallest, ...split }: StoredSplitProps) {
  const t = useT()
  // Selects a single number, so resizing one split does not redraw the splits that store another
  // field.
  const size = useStore((state) => state.layout[field])
  // With `smallest`, `max` drops to `min` while the stored size is still passed on, so the
  // operator's width returns once the window is wide again.
  const { min, max } = UI_LAYOUT_LIMITS[field]
  return (
    <ResizableSplit
      {...split}
      label={t(label)}
      size={size}
      min={min}
      max={smallest ? min : max}
      defaultSize={DEFAULT_UI_LAYOUT[field]}
      onResize={(value) => setLayout({ [field]: value })}
    />
  )
}

/** The window's first paint is the running order's. The panes beside it, a third of the work, follow at once. */
function useIsPainted(): boolean {
  // Goes from false to true once and never back, so the library and the monitors stay mounted
  // afterwards.
  const [isPainted, setPainted] = useState(false)
  // `void` makes the effect return undefined; React would otherwise take the promise for a cleanup
  // function.
  useEffect(() => void afterPaint().then(() => setPainted(true)), [])
  return isPainted
}

export function Workspace() {
  const t = useT()
  const { panes = {} } = useSlots()
  const inLive = useStore((state) => state.workspace === 'live')
  const inShow = useStore((state) => state.mode === 'show')
  // Leaving show mode collapses the library without touching `libraryOpen`, so it comes back as it
  // was.
  const libraryShown = useStore((state) => state.libraryOpen) && inShow
  // In Live a preview item swaps the flow for the slide grid; clearing it brings the flow back.
  const showsFlow = useStore((state) => !state.previewItem) && inLive
  const cramped = useMediaQuery(NARROW_WINDOW) && !inLive
  // The themes pane mounts on the first visit and is only hidden after that, so it costs nothing
  // until it is needed.
  const themesVisited = useActivated(!inShow)
  const isPainted = useIsPainted()
  useLiveHint(cramped)

  // One element with two places: under the slides in Prepare, and in the outermost left column in
  // Live. The two `inLive` tests exclude each other, so it is never in both.
  const runningOrder = (
    <section aria-label={t('shell.service')} data-show-surface className={PANE}>
      <Pane view={panes.runningOrder} />
    </section>
  )
  const slides = (
    <main aria-label={t('shell.slides')} data-show-surface className={PANE}>
      <Pane view={showsFlow ? panes.showFlow : panes.slideGrid} />
    </main>
  )
  const library = (
    <aside aria-label={t('shell.library')} data-library-pane className={PANE}>
      {isPainted && <Pane view={panes.library} />}
    </aside>
  )
  const monitors = (
    <aside
      aria-label={t('shell.monitors')}
      className="flex min-h-0 flex-1 flex-col overflow-x-hidden overflow-y-auto"
    >
      {isPainted && <Pane view={panes.monitors} />}
    </aside>
  )
  // Both halves stay in the tree and `hidden` picks one, so a switch of mode does not unmount the
  // themes or the slides.
  const centre = (
    <>
      <main aria-label={t('shell.modeThemes')} hidden={inShow} className={PANE}>
        {themesVisited && <Pane view={panes.themes} />}
      </main>
      <div hidden={!inShow} className={PANE}>
        <StoredSplit
          field="serviceHeight"
          label="shell.resizeService"
          direction="column"
          sized="second"
          minRest={GRID_MIN}
          collapsed={inLive}
          first={slides}
          second={!inLive && runningOrder}
        />
      </div>
    </>
  )
  // In Live the library floats over the centre and takes no width from it, hence a `minRest` of 0
  // there.
  const libraryAndCentre = (
    <StoredSplit
      field="libraryWidth"
      label="shell.resizeLibrary"
      direction="row"
      sized="first"
      minRest={inLive ? 0 : CENTRE_MIN}
      floating={inLive}
      collapsed={!libraryShown}
      first={library}
      second={centre}
    />
  )
  // The rest holds the centre and perhaps the library: 360 alone, or 360 plus the library's
  // minimum when it is docked. A floating library adds nothing.
  const allButColumn = (
    <StoredSplit
      field="rightWidth"
      label="shell.resizeMonitors"
      direction="row"
      sized="second"
      smallest={cramped}
      minRest={CENTRE_MIN + (libraryShown && !inLive ? UI_LAYOUT_LIMITS.libraryWidth.min : 0)}
      first={libraryAndCentre}
      second={monitors}
    />
  )
  // This column opens only in Live and in show mode. While the themes are open in Live the running
  // order is still passed in, but collapsed.
  return (
    <StoredSplit
      field="serviceWidth"
      label="shell.resizeService"
      direction="row"
      sized="first"
      minRest={CENTRE_MIN + UI_LAYOUT_LIMITS.rightWidth.min}
      collapsed={!(inLive && inShow)}
      first={inLive && runningOrder}
      second={allButColumn}
    />
  )
}

// The operator page for now: it runs the stored running order and edits nothing but the outputs.
import { useEffect } from 'react'
import { resolveLocale } from '#i18n/index.ts'
import { ClockOffsetContext } from '#render/contexts.ts'
import { ProgramStage } from '#render/program-stage.tsx'
import { I18nProvider, useT } from '../../i18n.tsx'
import {
  Badge,
  BrandMark,
  Callout,
  cn,
  ConfirmProvider,
  Panel,
  PanelBody,
  PanelHeader,
  SkeletonGrid,
} from '../../ui/index.ts'
import { trackFocusModality } from '../../utils/focus-modality.ts'
import { OutputsTool } from './outputs-tool.tsx'
import { ShowBar } from './show-bar.tsx'
import { SlideList } from './slide-list.tsx'
import { useShow } from './store.ts'

/**
 * Black is tested before live, so a blacked show reads as black even while on air. The dot pulses
 * by `isLive` alone and still tells the two apart.
 */
function AirStatus() {
  const t = useT()
  const { isLive, isBlack } = useShow(({ state }) => state)
  return (
    <Badge
      role="status"
      caps
      size="md"
      tone={isBlack ? 'warning' : isLive ? 'live' : 'neutral'}
      dot={isLive ? 'pulse' : true}
    >
      {t(isBlack ? 'app.statusBlack' : isLive ? 'app.statusLive' : 'app.statusOffline')}
    </Badge>
  )
}

/**
 * Shows what the program holds, with the latest problem or a hint below it.
 */
function Monitor() {
  const t = useT()
  // Reads the whole store, so it redraws at every change. It is a component of its own to keep
  // those redraws away from the slide list.
  const { state, outputs, problem } = useShow()
  // Compared with false on purpose: before the first snapshot `outputs` is null, and the hint
  // about a missing display must not flash up. A reported problem takes the hint's place.
  const noScreen = outputs?.canGoLive === false
  return (
    <Panel aria-label={t('live.monitorProgram')} className="w-90 shrink-0 border-l">
      <PanelHeader title={t('live.program')} actions={<AirStatus />} />
      <PanelBody className="flex flex-col gap-3 p-3">
        <figure>
          <ProgramStage
            state={state}
            className={cn('rounded-field ring-2', state.isLive ? 'ring-live-signal' : 'ring-line-strong')}
          />
          <figcaption className="mt-2 truncate text-caption text-ink-2">
            {[state.slide?.label, state.itemTitle].filter(Boolean).join(' — ') || t('live.noSlide')}
          </figcaption>
        </figure>
        {problem && (
          <Callout role="alert" tone="danger">
            {t(problem)}
          </Callout>
        )}
        {noScreen && !problem && <Callout role="status">{t('controls.noDisplayHint')}</Callout>}
      </PanelBody>
    </Panel>
  )
}

/**
 * Lays out the title bar, the slides, the monitor and the show bar. The header is a drag region
 * for the window, so controls in it must opt out, as `OutputsTool` does with `no-drag`.
 */
function Workspace() {
  const t = useT()
  // The fields are selected one by one, so a step of the show, which changes only `state` and
  // `clockOffset`, does not redraw this layout.
  const library = useShow((show) => show.library)
  const playlist = useShow((show) => show.playlist)
  // The library arrives in the store before the playlist, so the list waits for both. The skeleton
  // stands in meanwhile, but not after a problem, when it would promise slides that may not come.
  // A later problem leaves a loaded list in place.
  const failed = useShow((show) => show.problem !== null)
  return (
    <div className="flex h-full flex-col">
      <header className="ml-[env(titlebar-area-x,0px)] flex h-(--h-title-bar) w-[env(titlebar-area-width,100%)] shrink-0 items-center gap-3 px-5 [app-region:drag]">
        <BrandMark size={22} />
        <h1 className="mr-auto font-brand font-bold uppercase">{t('shell.appName')}</h1>
        <OutputsTool />
      </header>
      <main className="mx-2 mb-2 flex min-h-0 flex-1 flex-col overflow-hidden rounded-card border bg-surface">
        <div className="flex min-h-0 flex-1">
          <Panel className="flex-1">
            <PanelHeader
              title={t('service.title')}
              actions={<span className="text-2xs text-ink-4">{t('grid.cueHint')}</span>}
            />
            <PanelBody>
              {library && playlist ? (
                <SlideList library={library} playlist={playlist} />
              ) : (
                !failed && <SkeletonGrid />
              )}
            </PanelBody>
          </Panel>
          <Monitor />
        </div>
        <ShowBar />
      </main>
    </div>
  )
}

/**
 * Wraps the page in its language, its confirm dialogs and the clock offset that is set with each
 * received state.
 */
export function ShowPage() {
  // Until the library is there the browser's language is used, so loading and error texts are
  // readable. The page changes language if the stored locale differs.
  const locale = useShow(({ library }) => library?.locale ?? resolveLocale(navigator.language))
  const clockOffset = useShow((show) => show.clockOffset)
  // The tracker's return value becomes the effect's cleanup. `ShowBar` relies on focus modality to
  // leave Enter and Space to a button reached with Tab.
  useEffect(() => trackFocusModality(), [])
  return (
    <I18nProvider locale={locale}>
      <ConfirmProvider>
        <ClockOffsetContext value={clockOffset}>
          <Workspace />
        </ClockOffsetContext>
      </ConfirmProvider>
    </I18nProvider>
  )
}

import { useEffect, useLayoutEffect, useState } from 'react'
import type { OutputSubscribe } from '#bridge/output-api.ts'
import type { OutputRenderState, StageLabels } from '#core/outputs/render-state.ts'
import { emptyPresentationState } from '#core/show/state.ts'
import { clockOffsetFrom } from '#render/clock.ts'
import { ClockOffsetContext, MediaUrlContext } from '#render/contexts.ts'
import { ErrorBoundary } from '#render/error-boundary.tsx'
import { defaultFontUrl, defaultMediaUrl, type FileUrl } from '#render/file-url.ts'
import { registerCustomFonts } from '#render/fonts/custom-fonts.ts'
import { LowerThirdLayout } from '#render/lower-third.tsx'
import { ProgramStage } from '#render/program-stage.tsx'
import { StageLayout } from '#render/stage-display/stage-layout.tsx'

export interface OutputAppProps {
  outputId: string
  subscribe: OutputSubscribe
  labels: StageLabels
  /** Until the first state says which it is, the page is transparent instead of black. */
  startsTransparent?: boolean
  /**
   * For a page that may be on another computer: it sets its clock by each state. One on this computer has the main
   * process's clock already, and a state that arrives late would only put it behind.
   */
  foreignClock?: boolean
  mediaUrl?: FileUrl
  fontUrl?: FileUrl
}

const emptyState = (id: string, transparent: boolean): OutputRenderState => ({
  ...emptyPresentationState(),
  output: { id, name: '', kind: 'audience', mask: null, stage: null, lowerThird: null, transparent },
})

function useTransparentPage(transparent: boolean): void {
  useLayoutEffect(() => {
    document.documentElement.toggleAttribute('data-transparent', transparent)
  }, [transparent])
}

function Picture({ state, labels }: { state: OutputRenderState; labels: StageLabels }) {
  const { output } = state
  if (output.kind === 'stage' && output.stage) {
    return <StageLayout fill state={state} stage={output.stage} labels={labels} />
  }
  if (output.kind === 'lowerThird' && output.lowerThird) {
    return <LowerThirdLayout fill state={state} look={output.lowerThird} />
  }
  const style = output.transparent ? { background: 'transparent' } : undefined
  return <ProgramStage fill mode="output" state={state} mask={output.mask} style={style} />
}

/** The root of an output window, an NDI page and a browser source. */
export function OutputApp({
  outputId,
  subscribe,
  labels,
  startsTransparent = false,
  foreignClock = false,
  mediaUrl = defaultMediaUrl,
  fontUrl = defaultFontUrl,
}: OutputAppProps) {
  const [{ state, clockOffset }, setReceived] = useState(() => ({
    state: emptyState(outputId, startsTransparent),
    clockOffset: 0,
  }))

  useEffect(
    () =>
      subscribe((next) => {
        // First, so that this state's text is fitted with its own faces.
        registerCustomFonts(next.output.fonts ?? [], fontUrl)
        setReceived({ state: next, clockOffset: foreignClock ? clockOffsetFrom(next.now) : 0 })
      }),
    [subscribe, fontUrl, foreignClock],
  )
  useTransparentPage(state.output.transparent)

  return (
    <div data-output={state.output.id || outputId} style={{ width: '100vw', height: '100vh' }}>
      <MediaUrlContext value={mediaUrl}>
        <ClockOffsetContext value={clockOffset}>
          <ErrorBoundary resetKey={state}>
            <Picture state={state} labels={labels} />
          </ErrorBoundary>
        </ClockOffsetContext>
      </MediaUrlContext>
    </div>
  )
}

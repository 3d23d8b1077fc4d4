/*
 * Lays out the monitor for the people on stage: message, clock, timer, current slide, next slide
 * and notes. The state says what there is to show and the look says what is wanted; stageRegions
 * turns both into boxes, and a part without a box is not drawn. Everything is placed in canvas
 * units inside a scaled canvas, so the sizes here are the same on a thumbnail and on a monitor.
 * The slides, the notes and the end note share one frame, a caption with a body below it.
 */
import { type ReactNode, useRef } from 'react'
import type { Rect } from '#core/canvas.ts'
import type { StageLook } from '#core/outputs/look.ts'
import type { StageLabels } from '#core/outputs/render-state.ts'
import { pickStageTimer } from '#core/outputs/timer-choice.ts'
import type { PresentationState } from '#core/show/state.ts'
import type { StageMode } from '../elements.ts'
import { ErrorBoundary } from '../error-boundary.tsx'
import { type HostSizing, type HostStyling, ScaledCanvas, useHost } from '../host.tsx'
import { programSlide } from '../program-slide.ts'
import { runStyle } from '../text/run-style.ts'
import { boxStyle, ONE_LINE } from '../views/styles.ts'
import { TextView } from '../views/text-view.tsx'
import { stageRegions } from './regions.ts'
import { StageSlideView } from './stage-slide-view.tsx'
import { captionRun, STAGE_PALETTE, stageRun, stageText } from './stage-style.ts'
import { StageClock, StageMessageBand, StageTimer } from './ticking-regions.tsx'

/**
 * Used for the caption itself and taken off the height of each body, so the two cannot drift
 * apart.
 */
const CAPTION_HEIGHT = 64

/**
 * The sums in panelContent repeat these numbers: 62 across is twice 3 of border and 28 of padding,
 * and 38 down is twice 3 of border with 8 and 24 of padding. Change them together.
 */
const PANEL = {
  background: STAGE_PALETTE.panel,
  border: `3px solid ${STAGE_PALETTE.panelBorder}`,
  borderRadius: 24,
  padding: '8px 28px 24px',
}

/** What a panel's border, padding and caption leave of it. */
const panelContent = ({ w, h }: Rect) => ({ w: w - 62, h: h - 38 - CAPTION_HEIGHT })

/**
 * One line high with the overflow hidden, so a label that wraps to a second row vanishes instead
 * of pushing the body down.
 */
const CAPTION = {
  ...runStyle(captionRun(38)),
  display: 'flex',
  overflow: 'hidden',
  height: CAPTION_HEIGHT,
  lineHeight: `${CAPTION_HEIGHT}px`,
}

/**
 * Parts that are missing leave no separator behind.
 */
const joined = (...parts: (string | undefined)[]) => parts.filter(Boolean).join(' · ')

/** A passage, an image and a video often give their page their own name. */
const labelBeside = (title: string | undefined, label: string | undefined) =>
  label === title ? undefined : label

interface Caption {
  lead: string | undefined
  label?: string | undefined
  /** Where both do not fit, the label goes whole. Otherwise the lead is cut: the singers know which song they sing. */
  leadMatters?: boolean
  /** A word of ours, which is never cut. */
  leadIsFixed?: boolean
}

/**
 * Three ways to share the line. A fixed lead keeps its width and the label shrinks. Otherwise the
 * label keeps its width, up to 70% of the line beside a lead, and the lead shrinks. With
 * leadMatters the line may also wrap, which drops the whole label out of sight before the lead is
 * cut.
 */
function StageCaption({ lead, label, leadMatters, leadIsFixed }: Caption) {
  const labelRoom = leadIsFixed ? {} : { flex: 'none', maxWidth: lead ? '70%' : '100%' }
  return (
    <div style={{ ...CAPTION, flexWrap: leadMatters ? 'wrap' : 'nowrap' }}>
      <span style={{ ...ONE_LINE, flexShrink: leadIsFixed ? 0 : 1 }}>{lead}</span>
      {label && (
        <span style={{ ...ONE_LINE, whiteSpace: 'pre', ...labelRoom }}>{lead ? ` · ${label}` : label}</span>
      )}
    </div>
  )
}

interface RegionProps {
  name: 'current' | 'next' | 'notes'
  box: Rect
  caption: Caption
  children: ReactNode
}

/**
 * The current slide has no panel, so its body uses the full width and loses only the caption's
 * height. The error boundary is around the body alone, which leaves the caption outside it.
 */
function Region({ name, box, caption, children }: RegionProps) {
  return (
    <div data-region={name} style={{ ...boxStyle(box), ...(name !== 'current' && PANEL) }}>
      <StageCaption {...caption} />
      <div style={{ position: 'relative' }}>
        <ErrorBoundary resetKey={children}>{children}</ErrorBoundary>
      </div>
    </div>
  )
}

function Notes({ text, w, h }: { text: string; w: number; h: number }) {
  const style = stageRun(60, STAGE_PALETTE.notes, { fontWeight: 600, lineHeight: 1.25 })
  // The pair \r\n is matched as one break, so such notes get no empty line between their lines.
  const lines = text.split(/\r\n?|\n/)
  return (
    <TextView
      el={stageText(w, h, [{ role: 'primary', lines, style }], { align: 'left', verticalAlign: 'top' })}
    />
  )
}

const END_NOTE = { ...runStyle(stageRun(56, STAGE_PALETTE.caption, { fontWeight: 600 })), paddingTop: 24 }

interface StageLayoutProps extends Omit<HostSizing, 'aspectRatio'>, HostStyling {
  state: PresentationState
  stage: StageLook
  labels: StageLabels
  mode?: StageMode | undefined
}

/** The monitor of the singers and the speaker. It never plays sound. */
export function StageLayout({ state, stage, labels, mode, className, style, ...sizing }: StageLayoutProps) {
  const ref = useRef<HTMLDivElement>(null)
  // The className and the style are taken out of the sizing and applied to the element below,
  // where the caller's style comes last and wins.
  const host = useHost(ref, sizing)

  const { theme, nextSlide } = state
  const slide = programSlide(state)?.slide
  // Two missing titles also count as the same item. If the current slide is hidden, the title is
  // written over the next one even within the same item.
  const sameItem = state.nextItemTitle === state.itemTitle
  // Within one item the title stands over the current slide already.
  const nextTitle = sameItem && stage.showCurrent ? undefined : state.nextItemTitle
  const timer = pickStageTimer(state.timers, stage)
  // A message that is switched off or empty reserves no band, and the other regions move up into
  // its room.
  const message = stage.showMessage ? state.stageMessage : null
  const regions = stageRegions(stage, { message: Boolean(message), timer: timer !== null })
  const { current, next, notes } = regions

  // The next region has three cases: a slide, the end label when nothing follows, or an empty
  // panel. Its lead is fixed when it holds only our own word. When another item follows, its title
  // matters more than the label, which may then wrap away. The current slide is drawn in preview
  // mode unless the whole layout is a thumbnail, while the next one is drawn as a thumbnail in
  // either case.
  return (
    <div
      ref={ref}
      className={className}
      data-stage-layout={stage.layout}
      data-stage-scale={host.geometry.scale.toFixed(4)}
      style={{ ...host.style, background: STAGE_PALETTE.background, ...style }}
    >
      <ScaledCanvas geometry={host.geometry}>
        {regions.message && message && (
          <StageMessageBand text={message} timers={state.timers} box={regions.message} />
        )}
        {regions.clock && <StageClock box={regions.clock} />}
        {regions.timer && timer && <StageTimer timer={timer} box={regions.timer} />}
        {current && (
          <Region
            name="current"
            box={current}
            caption={{ lead: state.itemTitle, label: labelBeside(state.itemTitle, slide?.label) }}
          >
            {slide && (
              <StageSlideView
                slide={slide}
                theme={theme}
                w={current.w}
                h={current.h - CAPTION_HEIGHT}
                big
                mediaMode={mode === 'thumbnail' ? mode : 'preview'}
                chords={stage.showChords}
              />
            )}
          </Region>
        )}
        {next && (
          <Region
            name="next"
            box={next}
            caption={{
              lead: joined(labels.next, nextTitle),
              label: labelBeside(nextTitle, nextSlide?.label),
              leadMatters: !sameItem,
              leadIsFixed: !nextTitle,
            }}
          >
            {nextSlide ? (
              <StageSlideView slide={nextSlide} theme={theme} {...panelContent(next)} mediaMode="thumbnail" />
            ) : (
              state.nextIsEnd && <div style={END_NOTE}>{labels.end}</div>
            )}
          </Region>
        )}
        {notes && (
          <Region name="notes" box={notes} caption={{ lead: labels.notes }}>
            {state.notes && <Notes text={state.notes} {...panelContent(notes)} />}
          </Region>
        )}
      </ScaledCanvas>
    </div>
  )
}

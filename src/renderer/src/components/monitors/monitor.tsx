/*
 * Draws a monitor as two separate pieces: a header with a coloured dot, and a figure that holds
 * the slide stage or a placeholder text, with a caption. A tone picks the classes of both through
 * one table, so a caller gives the same tone to each. The aspect ratio comes from the store and
 * goes to the stage and the placeholder alike, which keeps the shape of the frame when the content
 * goes.
 */
import type { ReactNode } from 'react'
import { SlideStage, type SlideStageProps } from '#render/slide-stage/slide-stage.tsx'
import { useStore } from '../../store/state.ts'
import { cn, Dot } from '../../ui/index.ts'

const TONES = {
  cue: { dot: 'cue', ink: 'text-cue-ink', frame: 'border-cue-ring' },
  live: { dot: 'live', ink: 'text-live-ink', frame: 'border-live-signal' },
  idle: { dot: 'off', ink: '', frame: 'border-line-strong' },
} as const

export type MonitorTone = keyof typeof TONES

/**
 * Without a label there is no caption, even when a title is known. The Set drops a title that
 * equals the label, and the filter drops a missing or empty part: 'Verse 1' with 'Grace' gives
 * 'Verse 1 — Grace', while 'Welcome' with 'Welcome' gives 'Welcome'.
 */
export function captionFor(label: string | undefined, title: string | undefined): string | null {
  return label === undefined ? null : [...new Set([label, title])].filter(Boolean).join(' — ')
}

interface MonitorHeaderProps {
  tone: MonitorTone
  label: string
  className?: string
  /** The status at the right end. */
  children?: ReactNode
}

export function MonitorHeader({ tone, label, className, children }: MonitorHeaderProps) {
  return (
    <header className={cn('flex items-center gap-1.75', className)}>
      <Dot tone={TONES[tone].dot} />
      <h2 className={cn('mr-auto truncate eyebrow', TONES[tone].ink)}>{label}</h2>
      {children}
    </header>
  )
}

interface MonitorProps extends Pick<SlideStageProps, 'slide' | 'frameKey' | 'theme' | 'itemType' | 'layers'> {
  name: string
  tone: MonitorTone
  compact?: boolean
  caption: string | null
  emptyText: string
  /** Veiled rather than black: the operator still reads what lies under it. */
  black?: boolean
  /**
   * Turns the picture into a button, but only while there is a slide: a message or timer alone
   * stays a plain frame.
   */
  open?: { label: string; action: () => void }
}

export function Monitor({ name, tone, compact, caption, emptyText, black, open, ...stage }: MonitorProps) {
  const aspectRatio = useStore((state) => state.outputAspectRatio)
  const { message, backgroundMedia, props, timer } = stage.layers ?? {}
  // The background flag of the layers does not count by itself, and neither does an empty props
  // list, so with only those the placeholder text shows.
  const hasContent = stage.slide || message || backgroundMedia || props?.length || timer
  const frame = cn(
    'relative block shrink-0 overflow-hidden rounded-field bg-projector-black bg-clip-padding',
    compact ? 'w-3/5 border' : 'border-2',
    TONES[tone].frame,
  )
  // The veil comes last and is positioned against the frame, so it covers the stage and the
  // placeholder alike.
  const picture = (
    <>
      {hasContent ? (
        <SlideStage {...stage} aspectRatio={aspectRatio} />
      ) : (
        <span
          style={{ aspectRatio }}
          className="grid place-items-center px-2 text-center text-caption text-on-solid/55"
        >
          {emptyText}
        </span>
      )}
      {black && <span data-veil className="absolute inset-0 bg-projector-dim" />}
    </>
  )
  return (
    <figure aria-label={name} className={cn(compact && 'flex items-start gap-2.5')}>
      {open && stage.slide ? (
        <button
          type="button"
          aria-label={open.label}
          onClick={open.action}
          className={cn(frame, 'cursor-zoom-in')}
        >
          {picture}
        </button>
      ) : (
        <div className={frame}>{picture}</div>
      )}
      <figcaption
        className={cn(
          'text-caption text-ink-2',
          compact ? 'line-clamp-4 min-w-0 wrap-break-word' : 'mt-1 h-4 truncate short:mt-0.5 tall:mt-1.5',
          // Below it stand a video's controls, which name it again, or a notice, and the preview needs the room.
          !compact && 'short:group-has-data-wants-room/monitors:hidden',
        )}
      >
        {caption}
      </figcaption>
    </figure>
  )
}

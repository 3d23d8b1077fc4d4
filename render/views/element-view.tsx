/*
 * Chooses the view for a stage element by its `kind` and hands on only what that view uses: `mode`
 * goes to the kinds that draw differently in a thumbnail or an output, and `paused` to videos
 * alone.
 */
import type { StageElement, StageMode } from '../elements.ts'
import { AnimatedBackgroundView } from './animated-background-view.tsx'
import { ImageElementView } from './image-view.tsx'
import { LiveInputView } from './live-view.tsx'
import { QrElementView } from './qr-view.tsx'
import { ShapeElementView } from './shape-view.tsx'
import { TextView } from './text-view.tsx'
import { ClockElementView, MessageElementView, TimerElementView } from './ticking-views.tsx'
import { VideoElementView } from './video-view.tsx'

export function ElementView({ el, mode, paused }: { el: StageElement; mode: StageMode; paused: boolean }) {
  // There is no default, so a new kind needs a case here to be drawn.
  switch (el.kind) {
    case 'text':
      return <TextView el={el} />
    case 'shape':
      return <ShapeElementView el={el} />
    case 'image':
      return <ImageElementView el={el} mode={mode} />
    case 'video':
      return <VideoElementView el={el} mode={mode} paused={paused} />
    case 'animatedBackground':
      // The view reads its start time only when mounted, so a changed animation or mode must mount
      // it again. The key is the content, not the object: a fresh but equal copy leaves the
      // animation running.
      return <AnimatedBackgroundView key={JSON.stringify([el.animation, mode])} el={el} mode={mode} />
    case 'qr':
      return <QrElementView el={el} />
    case 'clock':
      return <ClockElementView el={el} />
    case 'timer':
      return <TimerElementView el={el} />
    case 'message':
      return <MessageElementView el={el} />
    case 'live':
      return <LiveInputView el={el} mode={mode} />
  }
}

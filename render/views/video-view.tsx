/*
 * Shows a video according to where it is drawn. On an output, `OutputVideo` follows the playback
 * record and the shared clock by way of `stepVideo`. Elsewhere a silent loop is drawn as a plain
 * video, which plays only in a preview, and any other video stands still under a play sign.
 * `VideoElementView` finds the source and lays a fault mark over whichever is drawn.
 */
import { useContext, useEffect, useLayoutEffect, useRef } from 'react'
import { clampNumber } from '#core/parse.ts'
import { ClockOffsetContext, MediaUrlContext, PlaybackContext } from '../contexts.ts'
import type { StageMode, VideoElement } from '../elements.ts'
import { BACKDROP_COLOR } from '../layout/overlays.ts'
import { useByValue } from '../use-by-value.ts'
import { FaultMark, type FaultWatch, useVideoFault } from './media-fault.tsx'
import { CENTERED, FILL, placement } from './styles.ts'
import { stepVideo } from './video-step.ts'

/**
 * How often a playing output is compared with its record, to correct drift that has built up.
 */
const RECHECK_MS = 5000

/** Without `crossOrigin`, the second byte range of a file can be refused. */
const EVERY_VIDEO = { crossOrigin: 'anonymous', playsInline: true } as const
const SILENT_VIDEO = { ...EVERY_VIDEO, muted: true, preload: 'metadata' } as const

interface Source {
  el: VideoElement
  src: string
  watch: FaultWatch
}

function OutputVideo({ el, src, watch, paused }: Source & { paused: boolean }) {
  const ref = useRef<HTMLVideoElement>(null)
  // The effect below depends on the record, so an equal copy must keep its identity, or each new
  // state would set up the listener and timer again.
  const playback = useByValue(useContext(PlaybackContext))
  const offset = useContext(ClockOffsetContext)
  const { loop, volume } = el

  useLayoutEffect(() => {
    // React has no `volume` attribute, so it is set on the element itself.
    if (ref.current) ref.current.volume = clampNumber(volume, 0, 1, 1)
  }, [volume])

  useEffect(() => {
    const video = ref.current
    if (!video) return undefined
    // Set before the first step, because `moveTo` reads `loop` to choose between wrapping and
    // stopping at the end.
    video.loop = loop
    const step = () => stepVideo(video, playback, Date.now() + offset, paused)
    step()
    // Before the metadata arrives the length is unknown, and a position past the end can be
    // neither wrapped nor stopped. The step is therefore repeated once the length is there.
    video.addEventListener('loadedmetadata', step)
    // A paused or held video cannot drift, and one without a record has nothing to be compared
    // with.
    const recheck = playback && !playback.paused && !paused ? setInterval(step, RECHECK_MS) : undefined
    return () => {
      video.removeEventListener('loadedmetadata', step)
      clearInterval(recheck)
    }
  }, [playback, offset, paused, loop])

  return (
    <video
      {...EVERY_VIDEO}
      {...watch}
      ref={ref}
      data-element="video"
      src={src}
      autoPlay={!playback?.paused}
      muted={el.muted}
      style={{ ...placement(el), objectFit: el.fit }}
    />
  )
}

function StillVideo({ el, src, watch }: Source) {
  return (
    <div data-element="video" style={{ ...placement(el), ...CENTERED }}>
      <video {...SILENT_VIDEO} {...watch} src={src} style={{ ...FILL, objectFit: el.fit }} />
      <svg viewBox="0 0 120 120" aria-hidden style={{ position: 'relative', width: 120, maxHeight: '40%' }}>
        <circle cx="60" cy="60" r="60" fill={BACKDROP_COLOR} />
        <path d="M42 28l52 32-52 32z" fill="#fff" />
      </svg>
    </div>
  )
}

interface VideoViewProps {
  el: VideoElement
  mode: StageMode
  paused: boolean
}

function Video({ mode, paused, ...source }: VideoViewProps & Source) {
  const { el, src, watch } = source
  if (mode === 'output') return <OutputVideo {...source} paused={paused} />
  // Only a muted loop may move outside an output. One with sound or an end is shown as a still.
  if (!el.loop || !el.muted) return <StillVideo {...source} />
  return (
    <video
      // A video heeds `autoPlay` only while it loads.
      key={mode}
      {...SILENT_VIDEO}
      {...watch}
      data-element="video"
      src={src}
      loop
      autoPlay={mode === 'preview'}
      style={{ ...placement(el), objectFit: el.fit }}
    />
  )
}

export function VideoElementView(props: VideoViewProps) {
  const src = useContext(MediaUrlContext)(props.el.hash)
  const { faulty, watch } = useVideoFault(src)
  if (!src) return null
  // The mark comes second and so covers the video, which stays mounted: its later events can still
  // clear the fault.
  return (
    <>
      <Video {...props} src={src} watch={watch} />
      {faulty && <FaultMark el={props.el} kind="video" />}
    </>
  )
}

/*
 * Shows a live input, or a placeholder where none may be opened or none is there. `LiveInputView`
 * decides whether a stream may be opened at all. `Camera` then acquires it in an effect, moves
 * from starting to playing or missing, and releases it when it unmounts or its source changes.
 */
import { useContext, useEffect, useRef, useState } from 'react'
import { compact } from '#core/parse.ts'
import { LiveInputContext } from '../contexts.ts'
import type { LiveElement, StageMode } from '../elements.ts'
import { acquireLiveStream, liveSourceKey, onStreamEnded } from '../live-streams.ts'
import { SYSTEM_FONT } from '../text/model.ts'
import { CENTERED, FILL, ONE_LINE, placement } from './styles.ts'

export function LivePlaceholder({
  label,
  state,
}: {
  label: string
  state: 'still' | 'starting' | 'missing'
}) {
  return (
    <div
      data-element="live"
      data-live-state={state}
      style={{ ...FILL, ...CENTERED, containerType: 'size', background: '#111111', color: '#9a9a9a' }}
    >
      <svg
        viewBox="0 0 24 24"
        aria-hidden
        fill="none"
        stroke="currentColor"
        strokeWidth="1.5"
        strokeLinecap="round"
        strokeLinejoin="round"
        style={{ width: '22cqmin', height: '22cqmin', marginBottom: '3cqmin' }}
      >
        <rect x="2" y="6" width="14" height="12" rx="2" />
        <path d="M16 10.5l6-3v9l-6-3" />
        {state === 'missing' && <path d="M2 2l20 20" />}
      </svg>
      <div style={{ ...ONE_LINE, maxWidth: '80%', font: `600 6cqmin ${SYSTEM_FONT}` }}>{label}</div>
    </div>
  )
}

/**
 * The video element stays mounted but hidden until the stream plays, because the effect needs its
 * ref from the start. The `data-` marks move to it from the placeholder, so that only one of the
 * two carries them.
 */
function Camera({ el: { deviceId, label, fit } }: { el: LiveElement }) {
  const ref = useRef<HTMLVideoElement>(null)
  const [state, setState] = useState<'starting' | 'playing' | 'missing'>('starting')

  useEffect(() => {
    const video = ref.current
    if (!video) return undefined
    // Marks the end of this effect's interest. A stream that arrives or ends after the cleanup
    // must no longer touch the state or the video.
    const interest = new AbortController()
    const { signal } = interest
    // Serves both a stream that could not be acquired and one that ended while it was shown.
    const lose = () => signal.aborted || setState('missing')
    const show = (stream: MediaStream) => {
      if (signal.aborted) return
      video.srcObject = stream
      // `play` rejects when it is interrupted, for example by a new source. That is no reason to
      // call the input missing.
      video.play().catch(() => {})
      onStreamEnded(stream, lose, { signal })
      setState('playing')
    }
    const { stream, release } = acquireLiveStream(compact({ deviceId, label }))
    stream.then(show, lose)
    // The abort comes first, so that an end of the stream brought about by the release is not
    // taken for a lost input. Each acquisition is paired with one release.
    return () => {
      interest.abort()
      video.srcObject = null
      release()
    }
  }, [deviceId, label])

  const playing = state === 'playing'
  return (
    <>
      <video
        ref={ref}
        {...(playing && { 'data-element': 'live', 'data-live-state': state })}
        crossOrigin="anonymous"
        autoPlay
        muted
        playsInline
        style={{ ...FILL, objectFit: fit, display: playing ? 'block' : 'none' }}
      />
      {!playing && <LivePlaceholder label={label} state={state} />}
    </>
  )
}

export function LiveInputView({ el, mode }: { el: LiveElement; mode: StageMode }) {
  // A thumbnail never opens a device, even where the context allows it.
  const mayOpen = useContext(LiveInputContext) && mode !== 'thumbnail'
  // A key for the source gives another input a new `Camera`, which begins at 'starting' and not in
  // the state of the last one.
  return (
    <div style={placement(el)}>
      {mayOpen ? (
        <Camera key={liveSourceKey(el)} el={el} />
      ) : (
        <LivePlaceholder label={el.label} state="still" />
      )}
    </div>
  )
}

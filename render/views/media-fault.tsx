/*
 * Notices media that cannot be shown and draws a warning in its place. `useVideoFault` gives
 * handlers to spread onto a video and tells whether its current source has failed; `FaultMark`
 * covers the element's box with a sign and a text.
 */
import { type SyntheticEvent, useContext, useState } from 'react'
import { FaultTextsContext } from '../contexts.ts'
import type { Placed } from '../elements.ts'
import { SYSTEM_FONT } from '../text/model.ts'
import { CENTERED, placement } from './styles.ts'

/** Spread `watch` onto the video. One whose picture cannot be decoded but whose sound can reports no error. */
export function useVideoFault(src: string) {
  // Keeps the failed source and not a flag, so a new `src` counts as sound at once, without a
  // reset.
  const [faultySrc, setFaultySrc] = useState<string>()
  return {
    faulty: faultySrc === src,
    watch: {
      onError: () => setFaultySrc(src),
      // Once the metadata is known, a width of 0 means that there is no picture to show. A real
      // width clears an earlier fault.
      onLoadedMetadata: ({ currentTarget }: SyntheticEvent<HTMLVideoElement>) =>
        setFaultySrc(currentTarget.videoWidth > 0 ? undefined : src),
    },
  }
}

export type FaultWatch = ReturnType<typeof useVideoFault>['watch']

const AMBER = '#f5b942'

export function FaultMark({ el, kind }: { el: Placed; kind: 'image' | 'video' }) {
  // The texts come from the context; where it gives none for this kind, no mark is drawn.
  const text = useContext(FaultTextsContext)?.[kind]
  if (!text) return null
  return (
    <div
      data-media-fault
      style={{ ...placement(el), ...CENTERED, containerType: 'size', background: '#111111', color: AMBER }}
    >
      <svg
        viewBox="0 0 24 24"
        aria-hidden
        fill="none"
        stroke="currentColor"
        strokeWidth="1.75"
        strokeLinecap="round"
        strokeLinejoin="round"
        style={{ width: '28cqmin', height: '28cqmin', marginBottom: '3cqmin' }}
      >
        <path d="M12 3l10 18H2zM12 10v5M12 18h.01" />
      </svg>
      <div style={{ maxWidth: '90%', textAlign: 'center', font: `600 10cqmin ${SYSTEM_FONT}` }}>{text}</div>
    </div>
  )
}

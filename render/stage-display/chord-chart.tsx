import { useLayoutEffect, useRef } from 'react'
import type { Slide } from '#core/slide.ts'
import { chordSegments } from '#core/songs/chords.ts'
import { fitScale } from '../text/fit-scale.ts'
import { fitted, setFit } from '../text/keep-fitted.ts'
import { runStyle } from '../text/run-style.ts'
import { COLUMN } from '../views/styles.ts'
import { isRightToLeft, keepLettersJoined } from './right-to-left.ts'
import { STAGE_MIN_SCALE, STAGE_PALETTE, stageRun } from './stage-style.ts'

const MIN_SIZE = 28
const MAX_SIZE = 96
/** In em: a line with its chords and its gap, and an average letter. */
const LINE_HEIGHT = 2.15
const LETTER_WIDTH = 0.56

const CHORD = {
  color: STAGE_PALETTE.chords,
  fontSize: '0.8em',
  minHeight: '1.05em',
  paddingInlineEnd: '0.3em',
}
const ROW = { display: 'flex', flexWrap: 'wrap', alignItems: 'flex-end', textAlign: 'start' } as const

function estimatedSize(lines: readonly string[], w: number, h: number): number {
  const longest = Math.max(1, ...lines.map((line) => line.length))
  const fitting = Math.min(MAX_SIZE, h / (lines.length * LINE_HEIGHT), w / (longest * LETTER_WIDTH))
  return Math.max(MIN_SIZE, Math.floor(fitting))
}

/** Each chord is one piece with its syllables, so it stays over them wherever a line wraps. */
function ChordRow({ line, rightToLeft }: { line: string; rightToLeft: boolean }) {
  const segments = chordSegments(line)
  const syllables = keepLettersJoined(segments.map(({ text }) => text))
  return (
    <div style={{ ...ROW, direction: rightToLeft ? 'rtl' : 'ltr' }}>
      {segments.map(({ chord }, index) => (
        <span key={index} style={COLUMN}>
          <span style={CHORD}>
            <bdi dir="ltr">{chord}</bdi>
          </span>
          <span style={{ whiteSpace: 'pre-wrap' }}>{syllables[index] || '\u00a0'}</span>
        </span>
      ))}
    </div>
  )
}

export function StageChordChart({ slide: { lines, chords }, w, h }: { slide: Slide; w: number; h: number }) {
  const size = estimatedSize(lines, w, h)
  const style = stageRun(size, STAGE_PALETTE.text, { lineHeight: 1.05 })
  const ref = useRef<HTMLDivElement>(null)

  // A wide font or crowded chords wrap lines that the estimate counted once, and would push words out of sight.
  useLayoutEffect(() => {
    const chart = ref.current
    if (!chart) return
    const measure = (scale: number) => {
      setFit(chart, scale)
      return { width: w, height: chart.offsetHeight }
    }
    setFit(chart, fitScale(measure, { width: w, height: h }, { minScale: STAGE_MIN_SCALE }))
  })

  return (
    <div style={{ ...COLUMN, justifyContent: 'center', width: w, height: h, overflow: 'hidden' }}>
      <div
        ref={ref}
        data-chord-chart=""
        style={{ ...runStyle(style, fitted(size)), ...COLUMN, gap: '0.15em' }}
      >
        {lines.map((line, row) => (
          // A line of chords alone runs as the rest of the slide does.
          <ChordRow
            key={row}
            line={chords?.[row] || line}
            rightToLeft={isRightToLeft(line + lines.join(''))}
          />
        ))}
      </div>
    </div>
  )
}

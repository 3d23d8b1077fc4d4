import type { Slide } from '#core/slide.ts'
import { chordSegments } from '#core/songs/chords.ts'
import { runStyle } from '../text/run-style.ts'
import { COLUMN } from '../views/styles.ts'
import { STAGE_PALETTE, stageRun } from './stage-style.ts'

/** In em: a line with its chords and its gap, and an average letter. */
const LINE_HEIGHT = 2.15
const LETTER_WIDTH = 0.56

const CHORD = { color: STAGE_PALETTE.chords, fontSize: '0.8em', minHeight: '1.05em', paddingRight: '0.3em' }

function chartFontSize(lines: readonly string[], w: number, h: number): number {
  const longest = Math.max(1, ...lines.map((line) => line.length))
  return Math.max(
    28,
    Math.floor(Math.min(96, h / (lines.length * LINE_HEIGHT), w / (longest * LETTER_WIDTH))),
  )
}

/** Each chord is one piece with its syllables, so it stays over them wherever a line wraps. */
export function StageChordChart({ slide: { lines, chords }, w, h }: { slide: Slide; w: number; h: number }) {
  const size = chartFontSize(lines, w, h)
  return (
    <div
      data-chord-chart=""
      style={{
        ...runStyle(stageRun(size, STAGE_PALETTE.text, { lineHeight: 1.05 })),
        ...COLUMN,
        justifyContent: 'center',
        width: w,
        height: h,
        gap: 0.15 * size,
        overflow: 'hidden',
      }}
    >
      {lines.map((line, row) => (
        <div key={row} style={{ display: 'flex', flexWrap: 'wrap', alignItems: 'flex-end' }}>
          {chordSegments(chords?.[row] ?? line).map(({ chord, text }, index) => (
            <span key={index} style={COLUMN}>
              <span style={CHORD}>{chord}</span>
              <span style={{ whiteSpace: 'pre-wrap' }}>{text || '\u00a0'}</span>
            </span>
          ))}
        </div>
      ))}
    </div>
  )
}

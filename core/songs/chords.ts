/** Longer brackets are a remark, not a chord. */
export const CHORD_TOKEN_RE = /\[([^\]\r\n]{1,16})\]/

export interface ChordSegment {
  chord: string | null
  text: string
}

/** A chord line as pieces that each begin at a chord, so that a chart can write it above its syllable. */
export function chordSegments(line: string): ChordSegment[] {
  const [lead, ...rest] = line.split(CHORD_TOKEN_RE)
  const segments: ChordSegment[] = lead ? [{ chord: null, text: lead }] : []
  for (let index = 0; index < rest.length; index += 2) {
    segments.push({ chord: rest[index] ?? null, text: rest[index + 1] ?? '' })
  }
  return segments
}

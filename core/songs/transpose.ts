import { isIntegerIn } from '../parse.ts'

const MAX_SEMITONES = 11

/** 0 is the song's own key. */
export const normalizeTranspose = (raw: unknown): number =>
  isIntegerIn(raw, -MAX_SEMITONES, MAX_SEMITONES) ? raw : 0

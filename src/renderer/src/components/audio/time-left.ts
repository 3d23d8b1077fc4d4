/*
 * Gives the time that remains, as text behind a minus sign.
 */
import type { AudioState } from '../../utils/audio-player/index.ts'
import { formatSeconds } from '../../utils/library/media.ts'

export const timeLeft = ({ duration, position }: AudioState): string =>
  `−${formatSeconds(duration - position)}`

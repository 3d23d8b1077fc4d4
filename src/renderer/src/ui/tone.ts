/** A tinted ground with its readable ink. Green (cue) and red (live) are for what is next and what is on air only. */
export const TONE_CLASSES = {
  neutral: 'bg-surface-3 text-ink-2',
  brand: 'bg-brand-tint text-brand-ink',
  success: 'bg-success-tint text-success-ink',
  danger: 'bg-danger-tint text-danger-ink',
  warning: 'bg-warning-tint text-warning-ink',
  info: 'bg-info-tint text-info-ink',
  cue: 'bg-cue-tint text-cue-ink',
  live: 'bg-live-tint text-live-ink',
  song: 'bg-song-tint text-song-ink',
  bible: 'bg-bible-tint text-bible-ink',
  image: 'bg-image-tint text-image-ink',
  video: 'bg-video-tint text-video-ink',
  header: 'bg-header-tint text-header-ink',
  deck: 'bg-deck-tint text-deck-ink',
} as const

export type Tone = keyof typeof TONE_CLASSES

export const DOT_CLASSES: Record<Tone, string> = {
  neutral: 'bg-ink-3',
  brand: 'bg-brand-1',
  cue: 'bg-cue-signal',
  live: 'bg-live-signal',
  success: 'bg-success',
  danger: 'bg-danger',
  warning: 'bg-warning',
  info: 'bg-info',
  song: 'bg-song',
  bible: 'bg-bible',
  image: 'bg-image',
  video: 'bg-video',
  header: 'bg-header',
  deck: 'bg-deck',
}

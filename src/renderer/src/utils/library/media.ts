import { fold } from '#core/fold.ts'
import { isMediaHash } from '#core/ids.ts'
import type { MediaRecord } from '#core/library/media.ts'
import { formatTimerSeconds } from '#core/timers/display.ts'
import type { Formatter } from '#i18n/formatter.ts'
import { defaultMediaUrl } from '#render/file-url.ts'
import { useAnswer } from '../hooks/use-answer.ts'

export { isMediaHash }

/** Empty for anything but a hash, so that a path from an old library loads nothing. */
export const mediaUrl = (ref: string | null | undefined): string => (ref ? defaultMediaUrl(ref) : '')

export function useMediaName(ref: string | null | undefined): string {
  const record = useAnswer(ref, async () =>
    isMediaHash(ref) ? window.api.getMedia(ref).catch(() => null) : null,
  )
  if (!ref) return ''
  const lastSegment = ref.split(/[/\\]/).at(-1)
  if (!isMediaHash(ref)) return `${lastSegment} (missing)`
  return record?.originalName ?? `${ref.slice(0, 12)}…`
}

export function filesNamed<File extends MediaRecord>(
  files: readonly File[],
  search: string,
): readonly File[] {
  const wanted = fold(search.trim())
  return wanted ? files.filter(({ originalName }) => fold(originalName).includes(wanted)) : files
}

/** In decimal units, as file managers count. */
export function fileSizeText({ number }: Formatter, bytes: number): string {
  return bytes >= 1e6
    ? number(bytes / 1e6, { style: 'unit', unit: 'megabyte', maximumFractionDigits: 1 })
    : number(Math.max(1, Math.round(bytes / 1000)), { style: 'unit', unit: 'kilobyte' })
}

/** A position in a track or a video. */
export const formatSeconds = (seconds: number): string => formatTimerSeconds(Math.max(0, seconds))

/** A player keeps its file, and its place among the page's few players, until it has loaded nothing. */
export function releasePlayer(player: Pick<HTMLMediaElement, 'removeAttribute' | 'load'>): void {
  player.removeAttribute('src')
  player.load()
}

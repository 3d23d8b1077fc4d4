// A plan as a running order. Of an item only its title gets this far: never its details, key or the person assigned.
import { twoDigits } from '../day.ts'
import { compact } from '../parse.ts'
import { parseServiceItemPlan, type ServiceItem } from '../running-order/service-item.ts'
import type { Song } from '../songs/song.ts'
import { songSlideId } from '../songs/structure.ts'
import { inPlanOrder, isTimestamp, type OrvantaPlan, type OrvantaPlanItem } from './records.ts'

type SongsByRemoteId = ReadonlyMap<string, Song>

function toServiceItem(item: OrvantaPlanItem, songs: SongsByRemoteId, reading: string): ServiceItem {
  const { id, kind, title, songId } = item
  const titleSlide = (label: string) => [{ id: songSlideId(id, 0), label, lines: [title] }]
  if (kind === 'READING') return { id, type: 'scripture', title, slides: titleSlide(reading) }
  if (kind !== 'SONG') return { id, type: 'announcement', title, slides: titleSlide(title) }

  const song = songId ? songs.get(songId) : undefined
  const content = song?.slides.length
    ? { slides: song.slides, songId: song.id }
    : { slides: titleSlide(title) }
  return { id, type: 'song', title: title || (song?.title ?? ''), ...content }
}

const wallClock = (at: Date): string => `${twoDigits(at.getHours())}:${twoDigits(at.getMinutes())}`

/** Each item starts when the one before it ends; after an item without a length nothing has a planned time. */
export function planToServiceItems(
  { items, event }: Pick<OrvantaPlan, 'items' | 'event'>,
  songs: SongsByRemoteId,
  labels = { reading: 'Reading' },
): ServiceItem[] {
  let clock = event && isTimestamp(event.startAt) ? new Date(event.startAt) : undefined
  return inPlanOrder(items).map((item) => {
    const { durationMin } = parseServiceItemPlan({ durationMin: Math.round(item.durationMin ?? 0) })
    const plannedTime = clock && wallClock(clock)
    clock = clock && durationMin ? new Date(clock.getTime() + durationMin * 60_000) : undefined
    return { ...toServiceItem(item, songs, labels.reading), ...compact({ durationMin, plannedTime }) }
  })
}

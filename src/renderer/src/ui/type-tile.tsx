/*
 * Maps each type of service item to an icon, a tone and a message key, and draws the first two as
 * a square tile. The tile is hidden from assistive technology, so the type has to be named in text
 * elsewhere.
 */
import type { ServiceItemType } from '#core/running-order/service-item.ts'
import { cn } from './cn.ts'
import { Icon, type IconName } from './icon.tsx'
import { type Tone, TONE_CLASSES } from './tone.ts'

export const ITEM_TYPE_META: Record<ServiceItemType, { icon: IconName; tone: Tone }> = {
  song: { icon: 'music', tone: 'song' },
  scripture: { icon: 'book', tone: 'bible' },
  'scripture-bilingual': { icon: 'book', tone: 'bible' },
  announcement: { icon: 'announcement', tone: 'header' },
  image: { icon: 'image', tone: 'image' },
  video: { icon: 'video', tone: 'video' },
  deck: { icon: 'slides', tone: 'deck' },
  live: { icon: 'webcam', tone: 'video' },
}

/** A type's name is the message `itemType.<key>`. */
export const ITEM_TYPE_KEY = {
  song: 'song',
  scripture: 'scripture',
  'scripture-bilingual': 'scriptureBilingual',
  announcement: 'announcement',
  image: 'image',
  video: 'video',
  deck: 'deck',
  live: 'live',
} as const satisfies Record<ServiceItemType, string>

const SIZES = {
  sm: { box: 'size-6 rounded-inner', glyph: 13 },
  md: { box: 'size-9 rounded-field', glyph: 16 },
  lg: { box: 'size-11 rounded-cta', glyph: 19 },
}

interface TypeTileProps {
  type: ServiceItemType
  size?: keyof typeof SIZES | undefined
  className?: string | undefined
}

export function TypeTile({ type, size = 'md', className }: TypeTileProps) {
  // The compiler sees no missing entry, but a type unknown at run time would make the
  // destructuring throw, so it is drawn as an announcement. A `deck` at `lg` gives the slides icon
  // at 19 in a size-11 box.
  const { icon, tone } = ITEM_TYPE_META[type] ?? ITEM_TYPE_META.announcement
  return (
    <span
      aria-hidden
      className={cn('grid shrink-0 place-items-center', SIZES[size].box, TONE_CLASSES[tone], className)}
    >
      <Icon name={icon} size={SIZES[size].glyph} />
    </span>
  )
}

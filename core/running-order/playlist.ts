import { isValidId, validId } from '../ids.ts'
import { PLAYLIST_LIMITS } from '../limits.ts'
import { asRecord, compact, cutText, isList } from '../parse.ts'
import { normalizeTransition, type Transition } from '../show/transition.ts'
import { parseSlides, type Slide } from '../slide.ts'

export const STANDBY_ITEM_ID = 'standby'

/** One item of the published running order: its slides are the pages as they are projected. */
export interface PlaylistItem {
  id: string
  title: string
  /** A `ServiceItemType`, or "blank" for a standby screen of the theme's background. */
  type: string
  slides: Slide[]
  themeId?: string
  loop?: true
  transition?: Transition
  macroId?: string
  /** Marks the hidden last item that holds the standby screen. */
  standby?: true
}

export interface SlideRef {
  itemId: string
  slideIndex: number
}

/** Throws on the first structural fault: half a running order must never go on air. */
export function parsePlaylist(raw: unknown): PlaylistItem[] {
  if (!isList(raw)) throw new Error('Invalid playlist')
  // The standby item comes on top of a full running order.
  const last = asRecord(raw[raw.length - 1])
  const hidden = last.id === STANDBY_ITEM_ID && last.standby === true ? 1 : 0
  if (raw.length - hidden > PLAYLIST_LIMITS.items) throw new Error('Invalid playlist')
  const seen = new Set<string>()
  return Array.from(raw, (entry): PlaylistItem => {
    const input = asRecord(entry)
    const { id, transition } = input
    if (!isValidId(id) || seen.has(id)) throw new Error('Invalid playlist item id')
    seen.add(id)
    return compact({
      id,
      title: cutText(input.title, 300),
      type: cutText(input.type, 40) || 'song',
      slides: parseSlides(input.slides),
      themeId: validId(input.themeId),
      loop: input.loop === true || undefined,
      transition: transition && typeof transition === 'object' ? normalizeTransition(transition) : undefined,
      macroId: validId(input.macroId),
      standby: (input.standby === true && id === STANDBY_ITEM_ID) || undefined,
    })
  })
}

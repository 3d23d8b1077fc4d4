/*
 * Draws one slide as a button with its thumbnail, number, state chip and label strip, and reports
 * clicks and context menus with the slide's index. The button itself carries the size, the ring
 * and the accessible name, so these hold at any distance from the view. The face inside it is
 * mounted only while the card is near, since it holds the thumbnail and the rest of what is drawn.
 */
import { memo, type MouseEvent, useRef } from 'react'
import { twoDigits } from '#core/day.ts'
import type { ServiceItemType } from '#core/running-order/service-item.ts'
import type { Slide } from '#core/slide.ts'
import { groupOf } from '#core/songs/groups.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { type Translator, useT } from '../../i18n.tsx'
import { cn, Dot, Kbd, useNearView } from '../../ui/index.ts'
import { STRIP_HEIGHT } from './card-layout.ts'
import { GROUP_TEXT, groupKey } from './song-groups.ts'
import { Thumbnail } from './thumbnail.tsx'

/**
 * Its keys make up CardState, so a new state starts with a ring here. Rings are box shadows, so
 * their different widths do not move the neighbouring cards. The program state has a ring but no
 * chip.
 */
const CARD_RING = {
  live: 'ring-[2.5px] ring-live-signal',
  cue: 'ring-[2.5px] ring-cue-signal',
  program: 'ring-2 ring-live-dim',
  idle: 'ring-1 ring-line hover:ring-ink-4',
}

export type CardState = keyof typeof CARD_RING

/**
 * Leaves out the left or right offset and the background, which the number and the state chips add
 * for themselves.
 */
const CHIP =
  'absolute top-1.25 flex h-4 items-center gap-1 rounded-inner px-1.25 text-micro font-semibold text-on-solid tabular-nums'

/**
 * The index counts from 0 and the spoken number from 1, so index 0 is announced as slide 1. The
 * label is added only when there is one.
 */
export const slideName = (t: Translator, { label }: Slide, index: number): string =>
  label ? t('grid.slideAriaLabel', { n: index + 1, label }) : t('grid.slideAria', { n: index + 1 })

interface FaceProps {
  slide: Slide
  index: number
  state: CardState
  theme: PresentationTheme | undefined
  itemType: ServiceItemType
  aspectRatio: number
}

/**
 * Built from spans alone because it sits inside a button, where HTML does not allow block
 * elements.
 */
function CardFace({ slide, index, state, theme, itemType, aspectRatio }: FaceProps) {
  const t = useT()
  // A kind without a colour still gets a border, only a transparent one, so that labels line up
  // from card to card.
  const ink = GROUP_TEXT[groupOf(slide).kind]
  // False for anything but a song, and then no key is drawn.
  const key = itemType === 'song' && groupKey(slide)
  return (
    <span className="pointer-events-none absolute inset-0 flex flex-col overflow-hidden rounded-field">
      <Thumbnail slide={slide} theme={theme} itemType={itemType} aspectRatio={aspectRatio} />
      <span
        className={cn(
          CHIP,
          'left-1.25 bg-projector-black/72',
          state === 'idle' && 'bg-projector-black/60 text-on-solid/85',
        )}
      >
        {twoDigits(index + 1)}
      </span>
      {state === 'live' && (
        <span className={cn(CHIP, 'right-1.25 bg-live')}>
          <Dot tone="live" pulse className="size-1.25 bg-on-solid" />
          {t('live.live')}
        </span>
      )}
      {state === 'cue' && <span className={cn(CHIP, 'right-1.25 bg-cue')}>{t('live.preview')}</span>}
      <span
        className={cn(
          'flex flex-1 items-center gap-1 border-l-3 pr-1 pl-1.5 text-2xs font-semibold',
          ink ? [ink, 'border-current'] : 'border-transparent text-ink-2',
        )}
      >
        <span className="flex-1 truncate">{slide.label}</span>
        {key && <Kbd className="h-4 min-w-4 bg-transparent">{key}</Kbd>}
      </span>
    </span>
  )
}

interface SlideCardProps extends FaceProps {
  /** Whether it is the cue; absent in a library preview. */
  pressed: boolean | undefined
  /**
   * The index is handed back so that a parent can give the same function to all its cards; a new
   * function per card on each render would undo the memo.
   */
  onClick: (index: number, event: MouseEvent) => void
  onContextMenu: (index: number, event: MouseEvent) => void
}

/** Far from the view it is an empty button of the final size: an item may have two thousand. */
export const SlideCard = memo(function SlideCard({
  pressed,
  onClick,
  onContextMenu,
  ...face
}: SlideCardProps) {
  const t = useT()
  const ref = useRef<HTMLButtonElement>(null)
  const near = useNearView(ref)
  // The face gets these values too, but the button needs them itself while the face is not
  // mounted.
  const { slide, index, state, aspectRatio } = face
  // With box-content the aspect ratio applies to the picture alone and the strip's height is added
  // below: at 16:9 a card 160 wide has 90 for the picture plus the strip. With border-box the
  // strip would be cut out of the 90.
  return (
    <li>
      <button
        ref={ref}
        type="button"
        aria-label={slideName(t, slide, index)}
        aria-current={state === 'live' || undefined}
        aria-pressed={pressed}
        onClick={(event) => onClick(index, event)}
        onContextMenu={(event) => onContextMenu(index, event)}
        style={{ aspectRatio, paddingBottom: STRIP_HEIGHT }}
        className={`relative box-content block w-full scroll-mt-(--card-clearance) scroll-mb-3 rounded-field bg-surface text-left outline-offset-4 ${CARD_RING[state]}`}
      >
        {near && <CardFace {...face} />}
      </button>
    </li>
  )
})

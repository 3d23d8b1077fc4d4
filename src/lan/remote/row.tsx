/*
 * Draws one tappable list row: a type icon, a title over a meta line, an optional tally mark and a
 * chevron. The caller supplies the texts and the click handler. Only the tally mark reads the
 * show's state, so a row without a tally has no subscription of its own here.
 */
import type { ComponentProps } from 'react'
import { Icon, type IconName } from './icon.tsx'
import { type Tally, useShow } from './show.ts'
import { L } from './texts.ts'

/**
 * A type that is missing here, such as the `song` that the songs panel passes, gets the music icon
 * in `Row`.
 */
const TYPE_ICONS: Partial<Record<string, IconName>> = {
  scripture: 'book',
  'scripture-bilingual': 'book',
  announcement: 'announcement',
  image: 'image',
  video: 'video',
  deck: 'slides',
  live: 'webcam',
}

/** A take before the show goes live puts a slide on program, and nothing on air. */
function TallyMark({ tally }: { tally: Tally }) {
  const isLive = useShow(({ state }) => state.isLive)
  const onProgram = isLive ? L.onAir : L.program
  return <span className="tally">{tally === 'live' ? onProgram : L.inPreview}</span>
}

interface RowProps extends Pick<ComponentProps<'button'>, 'onClick' | 'aria-expanded'> {
  type: string
  title: string
  meta: string
  tally?: Tally
}

export function Row({ type, title, meta, tally, ...props }: RowProps) {
  return (
    <button className="row" data-tally={tally} {...props}>
      <span className="tile" data-type={type}>
        <Icon name={TYPE_ICONS[type] ?? 'music'} size={16} />
      </span>
      <span className="naming">
        <span className="title cut">{title}</span>
        <span className="meta cut">{meta}</span>
      </span>
      {tally && <TallyMark tally={tally} />}
      <Icon name="chevronRight" size={16} />
    </button>
  )
}

/*
 * Draws the current or the next slide as a card headed by its place and title. `SlideCard` hands
 * the slide to `Lines`, which shows the words or, failing those, one dimmed line.
 */
import type { Slide } from '#core/slide.ts'
import { dotted } from '../shared/texts.ts'
import { L } from './show.ts'

interface SlideCardProps {
  place: 'current' | 'next'
  title: string | undefined
  slide: Slide | null
  /** Said in place of a slide. */
  empty: string
}

function Lines({ slide, empty }: Pick<SlideCardProps, 'slide' | 'empty'>) {
  if (!slide) return <p className="dimmed">{empty}</p>
  const { kind, label, lines, secondaryLines = [] } = slide
  // Decided before any lines are counted, so an image or video shows its kind and label even if it
  // carries text.
  if (kind === 'image' || kind === 'video') return <p className="dimmed">{dotted(L[kind], label)}</p>
  // Secondary lines alone still count as text. With neither sort, the label stands in, and `empty`
  // if that is blank too.
  if (lines.length + secondaryLines.length === 0) return <p className="dimmed">{label || empty}</p>
  return (
    <>
      <p dir="auto">{lines.join('\n')}</p>
      {secondaryLines.length > 0 && (
        <p dir="auto" className="secondary">
          {secondaryLines.join('\n')}
        </p>
      )}
    </>
  )
}

export function SlideCard({ place, title, ...content }: SlideCardProps) {
  return (
    <section className={`card ${place}`} aria-label={L[place]}>
      <header>
        <h2 className="eyebrow">{L[place]}</h2>
        <span className="cut">{title}</span>
      </header>
      <Lines {...content} />
    </section>
  )
}

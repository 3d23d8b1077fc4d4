/*
 * Shows a slide's words, or an icon for a wordless one, in a box whose font size is fitted to it.
 * `Screen` cuts the lines to a limit and renders them; `fitText` then measures the result in a
 * layout effect, before the browser paints, and again when the window is resized.
 */
import { useLayoutEffect, useRef } from 'react'
import type { Slide } from '#core/slide.ts'
import { Icon, type IconName } from './icon.tsx'
import { L } from './texts.ts'

const MAX_LINES = 8
const MAX_SECONDARY_LINES = 6
/** Shares of the screen's width, tried in this order. */
const TEXT_SIZES = [0.066, 0.056, 0.048, 0.041, 0.035]

const KIND_ICONS: Partial<Record<string, IconName>> = { video: 'video', design: 'slides', live: 'webcam' }

type Content = Pick<Slide, 'kind' | 'lines' | 'secondaryLines'>

/** The picture that stands for a slide without words. */
export function kindIcon({ kind = 'text', lines }: Content): IconName | null {
  // A wordless `text` or `blank` slide gives null and so stays an empty picture, while a wordless
  // kind without an entry above gives `image`.
  return lines.length > 0 || kind === 'text' || kind === 'blank' ? null : (KIND_ICONS[kind] ?? 'image')
}

function fitText(picture: HTMLElement): void {
  const text = picture.firstElementChild
  // Stops at the first size that fits: at a width of 400px it tries 26.4px, then 22.4px, and so
  // on. If none fits, the last one, 14px, stays.
  for (const share of TEXT_SIZES) {
    picture.style.fontSize = `${picture.clientWidth * share}px`
    if (!text || text.clientHeight <= picture.clientHeight) return
  }
}

/** A black area in the shape of an output. */
export function Screen({ slide, placeholder = L.noSlide }: { slide: Content | null; placeholder?: string }) {
  const picture = useRef<HTMLDivElement>(null)
  const icon = slide && kindIcon(slide)
  const lines = slide ? slide.lines.slice(0, MAX_LINES).join('\n') : placeholder
  const secondary = slide?.secondaryLines?.slice(0, MAX_SECONDARY_LINES).join('\n')

  useLayoutEffect(() => {
    const fit = () => picture.current && fitText(picture.current)
    fit()
    window.addEventListener('resize', fit)
    return () => window.removeEventListener('resize', fit)
    // oxlint-disable-next-line react/exhaustive-effect-dependencies -- the texts decide the size
  }, [lines, secondary])

  return (
    <div className="screen">
      <div ref={picture} className="picture" data-empty={!slide}>
        <div>
          {icon ? <Icon name={icon} size={32} /> : <p>{lines}</p>}
          {secondary && <p className="secondary">{secondary}</p>}
        </div>
      </div>
    </div>
  )
}

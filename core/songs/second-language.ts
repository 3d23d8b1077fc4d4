import { compact } from '../parse.ts'
import { sameValue } from '../same-value.ts'
import type { Slide } from '../slide.ts'

/**
 * The editor has no field for the second language. So a slide that is cut up shares it out by itself, and has it back
 * when its parts are joined. `opened` holds the slides as they were before.
 */
export function shareSecondLanguage(slides: readonly Slide[], opened: readonly Slide[]): Slide[] {
  const shared = [...slides]
  const ids = new Set(opened.map(({ id }) => id))
  for (const { id, lines, secondaryLines } of opened) {
    const first = slides.findIndex((slide) => slide.id === id)
    if (!secondaryLines || lines.length === 0 || first === -1) continue
    const next = slides.findIndex(
      (slide, index) => index > first && (ids.has(slide.id) || slide.label !== slides[first]?.label),
    )
    const parts = slides.slice(first, next === -1 ? undefined : next)
    if (parts.flatMap((part) => part.lines).length !== lines.length) continue

    const placeOf = (line: number) => Math.round((line * secondaryLines.length) / lines.length)
    let line = 0
    for (const [index, part] of parts.entries()) {
      const share = secondaryLines.slice(placeOf(line), placeOf((line += part.lines.length)))
      const own = share.length > 0 ? share : undefined
      if (!sameValue(own, part.secondaryLines)) {
        shared[first + index] = compact({ ...part, secondaryLines: own })
      }
    }
  }
  return shared
}

import type { Rect } from '#core/canvas.ts'
import { cachedFit, onFitCacheCleared, rememberFit } from './fit-cache.ts'
import { fitScale } from './fit-scale.ts'
import { pageFonts, pendingFontLoads } from './font-readiness.ts'
import { innerSize, type TextBlock, type TextFrame } from './model.ts'
import { applyTextTransform, cssFont } from './run-style.ts'

export interface FittedText {
  blocks: readonly TextBlock[]
  frame: TextFrame
  box: Rect
}

/** A length that shrinks with the fit of the column it is in. */
export const fitted = (px: number): string => `calc(var(--fit, 1) * ${px}px)`

export const setFit = (column: HTMLElement, scale: number) => column.style.setProperty('--fit', String(scale))

/** Tries scales on the column itself, and leaves it at the last one tried. */
function searchFit(column: HTMLElement, { frame, box }: FittedText): number {
  const measure = (scale: number) => {
    setFit(column, scale)
    // A tall font reaches out of its last line. Pagination cannot know that, and the padding has room for it.
    const height = Math.max(column.offsetHeight, column.scrollHeight - frame.padding.y)
    return { width: column.scrollWidth, height }
  }
  return fitScale(measure, innerSize(box, frame), { minScale: frame.minScale })
}

function awaitedFonts(blocks: readonly TextBlock[]): Promise<unknown>[] {
  return blocks
    .flatMap(({ lines, style, attachment }) => [
      { text: lines.join(' '), style },
      ...(attachment ? [attachment] : []),
    ])
    .flatMap(({ text, style }) =>
      pendingFontLoads(cssFont(style, 16), applyTextTransform(text, style.textTransform)),
    )
}

/** Fits the column now, and again whenever its fonts change, until the returned function is called. */
export function keepFitted(column: HTMLElement, text: FittedText, key: string): () => void {
  let stopped = false
  let untilShown: ResizeObserver | undefined
  let untilPageFonts: Promise<void> | undefined

  function measureFit(fontsArrived: boolean): number {
    const scale = searchFit(column, text)
    const faces = pageFonts()
    if (column.offsetWidth === 0) {
      // Hidden text has no size, so everything seems to fit.
      untilShown = new ResizeObserver(() => column.offsetWidth > 0 && requestAnimationFrame(fit))
      untilShown.observe(column)
    } else if (fontsArrived) {
      if (faces?.status === 'loading') untilPageFonts ??= faces.ready.then(fit)
      else rememberFit(key, scale)
    }
    return scale
  }

  function fit(): void {
    if (stopped) return
    untilShown?.disconnect()
    const loads = awaitedFonts(text.blocks)
    if (loads.length > 0) void Promise.all(loads).then(fit)
    const scale = cachedFit(key) ?? measureFit(loads.length === 0)
    setFit(column, scale)
    column.dataset.fit = scale.toFixed(3)
    // Only text at its smallest can be too large. Clipping any other would cut a hard edge into its shadow.
    column.parentElement?.style.setProperty('overflow', scale > text.frame.minScale ? 'visible' : 'hidden')
  }

  fit()
  const unsubscribe = onFitCacheCleared(fit)
  return () => {
    stopped = true
    untilShown?.disconnect()
    unsubscribe()
  }
}

// The arithmetic twin of what the browser does with a `TextView`: a change to one needs the same in the other.
import { hasLines, type MeasureText, type RunStyle, type TextBlock, type TextFrame } from './model.ts'
import { applyTextTransform, cssFont } from './run-style.ts'
import { hasUnspacedScript, splitUnspaced, splitWords } from './words.ts'

/**
 * Slack of a hundredth of a pixel, so that rounding in summed widths does not count as a wrap when
 * a line fills its width exactly.
 */
const WRAP_TOLERANCE = 0.01

/**
 * `Array.from` walks code points, so a character stored as a surrogate pair counts once here,
 * where `length` would give 2.
 */
export const countCodePoints = (text: string): number => Array.from(text).length

/**
 * `letterSpacing` is a fraction of the font size, so 0.1 at 40 px adds 4 px for each code point.
 * It is counted on the transformed text, because a transform can change the number of characters.
 */
function widthIn(style: RunStyle, px: number, measure: MeasureText): (text: string) => number {
  const font = cssFont(style, px)
  const spacing = style.letterSpacing * px
  return (text) => {
    if (!text) return 0
    const shown = applyTextTransform(text, style.textTransform)
    return measure(shown, font) + (spacing ? spacing * countCodePoints(shown) : 0)
  }
}

export const wordWidth = (text: string, style: RunStyle, px: number, measure: MeasureText): number =>
  widthIn(style, px, measure)(text)

type CountLines = (text: string, maxWidth: number, leadWidth?: number, trailWidth?: number) => number

function lineCounter(style: RunStyle, px: number, measure: MeasureText): CountLines {
  const widthOf = widthIn(style, px, measure)
  const space = widthOf(' ')
  return (text, maxWidth, leadWidth = 0, trailWidth = 0) => {
    // No width means nothing to divide by in `place`, so the answer is one line whatever the text.
    if (maxWidth <= 0) return 1
    let lines = 1
    let used = 0

    // Puts one piece on the current line, where `used` is the width taken so far. A gap is added
    // only when something already stands on the line.
    function place(width: number, gap = space): void {
      if (width > maxWidth) {
        // A piece wider than a whole line starts on a fresh one and is cut wherever it must be.
        // With 250 in a width of 100, `breaks` is 2, and 50 stays used on the last line. The extra
        // line is added only if the current one was not empty.
        const breaks = Math.ceil(width / maxWidth) - 1
        lines += breaks + (used > 0 ? 1 : 0)
        used = width - breaks * maxWidth
      } else {
        const widened = used > 0 ? used + gap + width : width
        const wraps = widened > maxWidth + WRAP_TOLERANCE
        if (wraps) lines++
        used = wraps ? width : widened
      }
    }

    if (leadWidth > 0) place(leadWidth)
    const unspaced = hasUnspacedScript(text)
    for (const word of splitWords(text)) {
      // Pieces of one word in an unspaced script may part from each other but have no gap between
      // them. Only the first takes the space that separates it from the word before.
      if (unspaced)
        splitUnspaced(word).forEach((piece, index) => place(widthOf(piece), index > 0 ? 0 : space))
      else place(widthOf(word))
    }
    if (trailWidth > 0) place(trailWidth)
    return lines
  }
}

/** `leadWidth` and `trailWidth` are unbreakable pieces before and after the words. */
export const countLines = (
  text: string,
  style: RunStyle,
  px: number,
  maxWidth: number,
  measure: MeasureText,
  leadWidth = 0,
  trailWidth = 0,
): number => lineCounter(style, px, measure)(text, maxWidth, leadWidth, trailWidth)

/** For one who tries the same texts again and again, in one size and width. */
export function rememberingLineCounts(): typeof countLines {
  // Keyed by the identity of the style object. The first `px` and `measure` seen for a style stay
  // in its counter, and counts are kept by text alone, so another size or width needs a new
  // instance.
  const byStyle = new Map<RunStyle, { counter: CountLines; counts: Map<string, number> }>()
  return (text, style, px, maxWidth, measure, leadWidth, trailWidth) => {
    let known = byStyle.get(style)
    if (!known) byStyle.set(style, (known = { counter: lineCounter(style, px, measure), counts: new Map() }))
    const { counter, counts } = known
    // The key holds only the text, so a count that also depends on attached widths must bypass the
    // map.
    if (leadWidth || trailWidth) return counter(text, maxWidth, leadWidth, trailWidth)
    let count = counts.get(text)
    if (count === undefined) counts.set(text, (count = counter(text, maxWidth)))
    return count
  }
}

export function blockHeight(
  { lines, style, attachment }: TextBlock,
  scale: number,
  maxWidth: number,
  lineGap: number,
  measure: MeasureText,
  count = countLines,
): number {
  if (lines.length === 0) return 0
  const px = style.fontSize * scale
  // Gaps stand between lines only: 3 lines at 20 px with a `lineGap` of 0.25 give 2 * 0.25 * 20 =
  // 10.
  let height = (lines.length - 1) * lineGap * px
  const inline = { lead: 0, trail: 0 }
  if (attachment) {
    const { place, text, style: own } = attachment
    const ownPx = own.fontSize * scale
    // An inline attachment takes width from the first or last line. One above or below adds its
    // own wrapped lines, in its own size, and one more gap.
    if (place === 'lead' || place === 'trail') inline[place] = wordWidth(text, own, ownPx, measure)
    else height += lineGap * px + countLines(text, own, ownPx, maxWidth, measure) * ownPx * own.lineHeight
  }
  for (const [index, line] of lines.entries()) {
    // A block of a single line is both first and last, so it can carry either attachment.
    const lead = index === 0 ? inline.lead : 0
    const trail = index === lines.length - 1 ? inline.trail : 0
    height += count(line, style, px, maxWidth, measure, lead, trail) * px * style.lineHeight
  }
  return height
}

export function blocksHeight(
  blocks: readonly TextBlock[],
  frame: TextFrame,
  scale: number,
  maxWidth: number,
  measure: MeasureText,
  count = countLines,
): number {
  // Blocks without lines are dropped first, or they would add gaps for nothing. The gap follows
  // the font size of the first block drawn, as in `FittedColumn`.
  const drawn = blocks.filter(hasLines)
  if (!drawn[0]) return 0
  const gaps = frame.blockGap * drawn[0].style.fontSize * scale * (drawn.length - 1)
  return drawn.reduce(
    (sum, block) => sum + blockHeight(block, scale, maxWidth, frame.lineGap, measure, count),
    gaps,
  )
}

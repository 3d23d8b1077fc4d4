/*
 * Draws blocks of text in a box and scales their type down until they fit. `FittedColumn` renders
 * the blocks with sizes that go through `fitted`, then hands its node to `keepFitted` in a layout
 * effect. `blockHeight` and `countLines` in `wrap.ts` compute the same layout, so gaps, spaces and
 * empty blocks must be treated alike in both.
 */
import { type CSSProperties, type ReactNode, useEffectEvent, useLayoutEffect, useRef } from 'react'
import type { TextElement } from '../elements.ts'
import { fitted, keepFitted } from '../text/keep-fitted.ts'
import {
  hasLines,
  innerSize,
  type ReferenceAttachment,
  type RunStyle,
  type TextBlock,
} from '../text/model.ts'
import { runStyle } from '../text/run-style.ts'
import { COLUMN, FLEX_ALIGN, placement } from './styles.ts'

/**
 * Font sizes and gaps all pass through `fitted`, so that they shrink together.
 */
const fittedRun = (style: RunStyle) => runStyle(style, fitted(style.fontSize))

export const paragraph = (style: RunStyle) =>
  ({ ...fittedRun(style), margin: 0, whiteSpace: 'pre-wrap', overflowWrap: 'anywhere' }) as const

function Reference({ place, text, style }: ReferenceAttachment) {
  if (place === 'above' || place === 'below') {
    return (
      <p data-attachment={place} style={paragraph(style)}>
        {text}
      </p>
    )
  }
  // The space stands outside the unbreakable span: the line may break between the words and the
  // reference, but not within the reference. It has the line's own font, as the gap does in
  // `lineCounter`.
  return (
    <>
      {place === 'trail' && ' '}
      <span data-attachment={place} style={{ ...fittedRun(style), whiteSpace: 'nowrap' }}>
        {text}
      </span>
      {place === 'lead' && ' '}
    </>
  )
}

function Block({
  block: { role, lines, style, attachment },
  lineGap,
}: {
  block: TextBlock
  lineGap: number
}) {
  // Gives the attachment only at the place it asks for, and false elsewhere, which React does not
  // draw.
  const reference = (place: ReferenceAttachment['place']) =>
    attachment?.place === place && <Reference {...attachment} />
  // An empty line still gets a blank below, so that it keeps its height; `countLines` likewise
  // counts it as one line.
  const lineStyle = paragraph(style)
  return (
    <div data-block={role} style={{ ...COLUMN, gap: fitted(lineGap * style.fontSize) }}>
      {reference('above')}
      {lines.map((line, index) => (
        <p key={index} style={lineStyle}>
          {index === 0 && reference('lead')}
          {line || ' '}
          {index === lines.length - 1 && reference('trail')}
        </p>
      ))}
      {reference('below')}
    </div>
  )
}

interface FittedColumnProps {
  el: TextElement
  style?: CSSProperties
  /** Inherit the fit. They must take no room of their own. */
  children?: ReactNode
}

/** Text whose type is scaled down until it fits its box. */
export function FittedColumn({ el, style, children }: FittedColumnProps) {
  const { frame, box } = el
  // An empty block would add a gap of its own to the column.
  const blocks = el.blocks.filter(hasLines)
  // Without the box's place: a text that is only moved keeps its fit.
  const contentKey = JSON.stringify([blocks, frame, box.w, box.h])
  const column = useRef<HTMLDivElement>(null)

  // An effect event sees the newest blocks, frame and box without being a dependency. Fresh
  // objects with equal content therefore do not start the fit again.
  const fit = useEffectEvent((node: HTMLElement, key: string) =>
    keepFitted(node, { blocks, frame, box }, key),
  )
  // Runs before the browser paints, so that the type is not first seen in its full size. What
  // `keepFitted` returns serves as the cleanup, before the next fit and at unmounting.
  useLayoutEffect(() => (column.current ? fit(column.current, contentKey) : undefined), [contentKey])

  return (
    <div
      ref={column}
      style={{
        ...COLUMN,
        flex: 'none',
        width: innerSize(box, frame).width,
        textAlign: frame.align,
        gap: fitted(frame.blockGap * (blocks[0]?.style.fontSize ?? 0)),
        ...style,
      }}
    >
      {blocks.map((block) => (
        <Block key={block.role} block={block} lineGap={frame.lineGap} />
      ))}
      {children}
    </div>
  )
}

/** The box around a fitted column. */
export const textBoxStyle = (el: TextElement): CSSProperties => ({
  ...placement(el),
  ...COLUMN,
  justifyContent: FLEX_ALIGN[el.frame.verticalAlign],
  padding: `${el.frame.padding.y}px ${el.frame.padding.x}px`,
})

export function TextView({ el }: { el: TextElement }) {
  return (
    <div data-element="text" data-role={el.role} style={textBoxStyle(el)}>
      <FittedColumn el={el} />
    </div>
  )
}

/*
 * Lets the user pick where the scripture reference goes, from a grid of tiles that each show a
 * small drawing of a slide. The tiles act as one radio group: a click or an arrow key reports a
 * placement through `onChange`, and the new `value` comes back as a prop. One table gives each
 * placement its label and, where it has a fixed spot, the classes that put the mark there.
 */
import { REFERENCE_PLACEMENTS, type ReferencePlacement } from '#core/themes/theme.ts'
import { type MessageKey, useT } from '../../../i18n.tsx'
import { chooseOnArrows, cn } from '../../../ui/index.ts'

/** The label, and for a reference that is fixed on the canvas its spot in the diagram. */
const TILES: Record<ReferencePlacement, [label: MessageKey, spot?: string]> = {
  inlineEnd: ['themeEditor.referenceInlineEnd'],
  inlineStart: ['themeEditor.referenceInlineStart'],
  lineBelow: ['themeEditor.referenceLineBelow'],
  lineAbove: ['themeEditor.referenceLineAbove'],
  bottom: ['themeEditor.referenceBottom', 'bottom-1 self-center'],
  bottomLeft: ['themeEditor.referenceBottomLeft', 'bottom-1 left-1'],
  bottomCenter: ['themeEditor.referenceBottomCenter', 'bottom-1 self-center'],
  bottomRight: ['themeEditor.referenceBottomRight', 'right-1 bottom-1'],
  topLeft: ['themeEditor.referenceTopLeft', 'top-1 left-1'],
  topCenter: ['themeEditor.referenceTopCenter', 'top-1 self-center'],
  topRight: ['themeEditor.referenceTopRight', 'top-1 right-1'],
  none: ['themeEditor.referenceNone'],
}

/**
 * `shrink-0` keeps the mark at full width beside a bar that takes up the rest of the line.
 */
const ACCENT = 'h-0.75 w-3 shrink-0 rounded-full bg-brand-1'

/** A slide in miniature: two lines of text, and the reference among or around them. */
function Diagram({ placement }: { placement: ReferencePlacement }) {
  // Without a spot the mark stands in the text, or is missing for `none`. `self-center` also
  // centres an absolutely placed mark, since the parent is a flex column. `bottom` and
  // `bottomCenter` share a spot, so their labels alone tell them apart.
  const [, spot] = TILES[placement]
  // Yields `false` for the places that do not match, which React draws as nothing.
  const accentAt = (place: ReferencePlacement) =>
    placement === place && <span className={cn(ACCENT, 'self-center')} />
  const bar = <span className="h-0.75 flex-1 rounded-full bg-ink-4" />
  return (
    <span
      aria-hidden
      className="relative flex aspect-video flex-col justify-center gap-0.75 rounded-inner bg-well px-3"
    >
      {accentAt('lineAbove')}
      <span className="flex gap-0.75">
        {accentAt('inlineStart')}
        {bar}
      </span>
      <span className="flex gap-0.75">
        {bar}
        {accentAt('inlineEnd')}
      </span>
      {accentAt('lineBelow')}
      {spot && <span className={cn(ACCENT, 'absolute', spot)} />}
    </span>
  )
}

interface ReferencePlacementPickerProps {
  value: ReferencePlacement
  onChange: (placement: ReferencePlacement) => void
}

/**
 * The group is a single tab stop: the chosen tile has `tabIndex` 0 and the others -1. Key presses
 * bubble from the focused tile to the handler on the group.
 */
export function ReferencePlacementPicker({ value, onChange }: ReferencePlacementPickerProps) {
  const t = useT()
  // This is -1 for a value that is not on offer. No tile is checked then, but `Math.max(0, -1)`
  // makes the first one the tab stop, so the keyboard can still reach the group.
  const chosen = REFERENCE_PLACEMENTS.indexOf(value)
  const onKeyDown = chooseOnArrows(REFERENCE_PLACEMENTS, value, onChange)

  return (
    // oxlint-disable-next-line jsx-a11y/interactive-supports-focus -- the tiles take the focus, not the group
    <div
      role="radiogroup"
      aria-label={t('themeEditor.referencePlacement')}
      onKeyDown={onKeyDown}
      className="grid grid-cols-4 gap-1.5"
    >
      {REFERENCE_PLACEMENTS.map((placement, index) => (
        <button
          key={placement}
          type="button"
          role="radio"
          aria-checked={index === chosen}
          data-choice={placement}
          tabIndex={index === Math.max(0, chosen) ? 0 : -1}
          onClick={() => onChange(placement)}
          className={cn(
            'flex min-w-0 flex-col gap-1 rounded-cta border p-1 text-2xs transition',
            index === chosen
              ? 'border-brand-1 bg-brand-tint text-brand-ink'
              : 'border-line-strong text-ink-3 hover:bg-surface-2',
          )}
        >
          <Diagram placement={placement} />
          <span className="line-clamp-2 leading-3.5">{t(TILES[placement][0])}</span>
        </button>
      ))}
    </div>
  )
}

import { useT } from '../i18n.tsx'
import { IconButton } from './icon-button.tsx'

interface OrderButtonsProps {
  index: number
  count: number
  /** Nothing can be removed from a list this short. */
  minCount?: number | undefined
  /** The section of the catalogue that names the two moves. */
  texts?: 'ui' | 'arrangement' | undefined
  removeLabel: string
  /** For a list that also moves its entry with Alt and the arrows. */
  withShortcuts?: boolean | undefined
  size?: 'icon' | 'iconSm' | undefined
  onMove: (step: 1 | -1) => void
  onRemove: () => void
}

/** Move up, Move down and Remove for one entry of an ordered list. */
export function OrderButtons(props: OrderButtonsProps) {
  const {
    index,
    count,
    minCount = 0,
    texts = 'ui',
    removeLabel,
    withShortcuts,
    size = 'iconSm',
    onMove,
    onRemove,
  } = props
  const t = useT()
  return (
    <div className="flex shrink-0">
      <IconButton
        icon="arrowUp"
        size={size}
        label={t(`${texts}.moveUp`)}
        shortcut={withShortcuts ? 'Alt+ArrowUp' : undefined}
        inactive={index === 0}
        onClick={() => onMove(-1)}
      />
      <IconButton
        icon="arrowDown"
        size={size}
        label={t(`${texts}.moveDown`)}
        shortcut={withShortcuts ? 'Alt+ArrowDown' : undefined}
        inactive={index === count - 1}
        onClick={() => onMove(1)}
      />
      <IconButton
        icon="trash"
        size={size}
        label={removeLabel}
        inactive={count <= minCount}
        className="text-danger-ink hover:text-danger-ink"
        onClick={onRemove}
      />
    </div>
  )
}

/*
 * Shows the library's props as a grid of cards that switch them on and off, with a menu to create
 * new ones and a button to clear the whole layer. Each card reads from the store whether its own
 * prop is on. Creating and editing both put a prop into `edited`, which opens the editor; closing
 * sets it back to null. The store's list is what the grid shows, so a new prop appears there only
 * once it has been saved.
 */
import { memo, useState } from 'react'
import { PROP_LIMITS } from '#core/limits.ts'
import { DEFAULT_PROP, type PropDef, type PropKind } from '#core/show/prop.ts'
import { useT } from '../../i18n.tsx'
import { toggleProp } from '../../store/props.ts'
import { clearLayer } from '../../store/show.ts'
import { useStore } from '../../store/state.ts'
import {
  Badge,
  cn,
  DropdownMenu,
  EmptyState,
  Icon,
  IconButton,
  type IconName,
  LazyPane,
  SkeletonGrid,
  useConfirm,
} from '../../ui/index.ts'
import { newItemId } from '../../utils/ids.ts'
import { onceOnClick } from '../../utils/input/double-click.ts'
import { handleNavKeys } from '../../utils/input/list-keys.ts'
import { HeaderMenu } from '../library/header-action.tsx'
import { CardButton, CardPicture, LibraryCard } from '../library/library-card.tsx'
import { LibraryHeader } from '../library/library-header.tsx'
import { ROW_ACTION_CLASS, RowText } from '../library/library-row.tsx'
import { editEntry } from '../library/row-entries.ts'
import { askAndDeleteProp, isPropOn } from './prop-actions.ts'
import { PropEditor } from './prop-editor.tsx'
import { PropStage } from './prop-stage.tsx'

/** In the order of the menu. */
const KIND_ICON: Record<PropKind, IconName> = { image: 'image', text: 'type', qr: 'qr', clock: 'clock' }
/**
 * `Object.keys` keeps the order in which the kinds are written above, but types them as plain
 * strings, hence the cast.
 */
const KINDS = Object.keys(KIND_ICON) as PropKind[]

/**
 * Shared by the placeholder and the real grid, so both have the same columns. With 400px of room
 * and gaps of 12px, two columns fit (180 + 12 + 180 = 372) and stretch to fill the rest.
 */
const COLUMNS = 'grid-cols-[repeat(auto-fill,minmax(180px,1fr))] pt-1'

/**
 * `onEdit` is a state setter and keeps its identity, so opening the editor does not draw the cards
 * again. The stage inside a card is drawn only while `near` is set, which spares a long list from
 * rendering every prop.
 */
const PropCard = memo(({ prop, onEdit }: { prop: PropDef; onEdit: (prop: PropDef) => void }) => {
  const t = useT()
  const confirm = useConfirm()
  const { id, name, kind } = prop
  // The selector gives a boolean, so other changes to the presentation do not redraw this card.
  const on = useStore((state) => isPropOn(state, id))
  const aspect = useStore((state) => state.outputAspectRatio)
  // Toggling twice ends where it began, so the card's button wraps this in `onceOnClick`; the menu
  // calls it directly.
  const toggle = () => void toggleProp(id)
  return (
    <LibraryCard
      name={name}
      menu={[
        { label: t(on ? 'props.off' : 'props.on'), icon: on ? 'eraser' : 'live', onSelect: toggle },
        editEntry(t, () => onEdit(prop)),
      ]}
      onDelete={() => askAndDeleteProp(confirm, prop)}
      className={cn(on ? 'ring-2 ring-live-signal' : 'hover:ring-line-strong')}
    >
      {({ near, dropdown }) => (
        <>
          <CardButton
            aria-pressed={on}
            aria-label={t(on ? 'props.turnOff' : 'props.turnOn', { name })}
            onClick={onceOnClick(toggle)}
          >
            <CardPicture aspect={aspect}>{near && <PropStage prop={prop} mode="thumbnail" />}</CardPicture>
          </CardButton>
          <div className="flex h-8 items-center gap-2 pr-0.5 pl-2">
            <Icon name={KIND_ICON[kind]} size={14} className="text-ink-3" />
            <RowText title={name} />
            {on && (
              <Badge tone="live" caps>
                {t('props.onAir')}
              </Badge>
            )}
            <DropdownMenu {...dropdown} className={ROW_ACTION_CLASS} />
          </div>
        </>
      )}
    </LibraryCard>
  )
})

export function PropsPanel() {
  const t = useT()
  const props = useStore((state) => state.props)
  // Asked before the empty list is, otherwise the invitation to create a first prop would show
  // while the props are still loading.
  const isLoading = useStore((state) => state.isLoading)
  // Asks whether there is a props layer at all, not which props are in it.
  const anyOn = useStore(({ presentation }) => !!presentation.layers.props)
  // Holds the whole prop and not its id, because a new one cannot be found in the store yet. The
  // editor is keyed by the id, so another prop starts with its own draft.
  const [edited, setEdited] = useState<PropDef | null>(null)

  return (
    <>
      <LibraryHeader
        tab="props"
        actions={
          <>
            {anyOn && (
              <IconButton
                icon="eraser"
                size="iconSm"
                label={t('props.clearAll')}
                onClick={() => void clearLayer('props')}
              />
            )}
            {props.length < PROP_LIMITS.props && (
              <HeaderMenu
                label={t('props.new')}
                items={KINDS.map((kind) => ({
                  label: t(`props.kind.${kind}`),
                  icon: KIND_ICON[kind],
                  // The defaults come first so that id, name and kind win over them. Nothing is
                  // stored at this point: closing the editor without saving leaves no trace in the
                  // list. The blank name lets the field show the kind as its placeholder.
                  onSelect: () => setEdited({ ...DEFAULT_PROP, id: newItemId(), name: '', kind }),
                }))}
              >
                {t('props.new')}
              </HeaderMenu>
            )}
          </>
        }
      />
      <p title={t('props.hint')} className="shrink-0 truncate px-3 py-2 text-2xs text-ink-3">
        {t('props.hint')}
      </p>
      {isLoading ? (
        <SkeletonGrid count={4} className={cn(COLUMNS, 'overflow-hidden')} />
      ) : props.length === 0 ? (
        <EmptyState compact icon="layers" title={t('props.emptyTitle')} description={t('props.emptyBody')} />
      ) : (
        <LazyPane onKeyDown={handleNavKeys} className="scroll-py-2">
          <ul data-nav-grid className={cn('grid gap-3 p-3', COLUMNS)}>
            {props.map((prop) => (
              <PropCard key={prop.id} prop={prop} onEdit={setEdited} />
            ))}
          </ul>
        </LazyPane>
      )}
      {edited && <PropEditor key={edited.id} initial={edited} onClose={() => setEdited(null)} />}
    </>
  )
}

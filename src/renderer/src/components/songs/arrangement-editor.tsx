/*
 * A dialog that reorders, repeats, removes and adds the sections of one song item. It works on a
 * local copy in `rows`, and the store learns of the new order only when `apply` runs. The plain
 * order is derived from the rows on each render and compared with the item, which decides whether
 * the dialog is dirty and can be saved. The song found through `useSong` supplies the order for a
 * reset and further sections to add.
 */
import { useState } from 'react'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { Slide } from '#core/slide.ts'
import { distinctSections, sameOrder, withUniqueIds } from '#core/songs/arrangement.ts'
import { groupOf } from '#core/songs/groups.ts'
import { useT } from '../../i18n.tsx'
import { updateServiceItem } from '../../store/running-order.ts'
import {
  Button,
  cn,
  FieldGroup,
  GrowingList,
  Icon,
  Modal,
  ModalCloseButton,
  OrderButtons,
  SaveButton,
} from '../../ui/index.ts'
import { swapped } from '../../utils/data/swapped.ts'
import { GROUP_TEXT } from '../slides/song-groups.ts'
import { useSong } from './use-song.ts'

/**
 * Used in the list and on the add buttons, so a section has the same colour in both. The
 * background is a tint of the current text colour, so the group's ink colours it too. A group of
 * kind `other` has no ink and keeps the default one.
 */
const chipClass = (slide: Slide) =>
  cn('bg-current/10 text-caption font-semibold text-ink-2', GROUP_TEXT[groupOf(slide).kind])
/**
 * A section without a label still needs something to show in its chip.
 */
const chipText = (slide: Slide) => slide.label || '—'

/** A repeat shares its id with the original, and a row must keep the focus while it moves. */
const asRows = (slides: readonly Slide[]) => slides.map((slide) => ({ key: crypto.randomUUID(), slide }))

/** The order of a song's sections for this service only. Mount it for each opening. */
export function ArrangementEditor({ item, onClose }: { item: ServiceItem; onClose: () => void }) {
  const t = useT()
  // Without a song the reset button is disabled, and only the item's own sections can be added.
  const song = useSong(item.songId)
  // The initial rows are built once, on mount. A later change of `item` does not reach them, which
  // is why each opening needs a fresh mount.
  const [rows, setRows] = useState(() => asRows(item.slides))
  const order = rows.map(({ slide }) => slide)
  // Compares with the item as it is now, not with a record of edits: a section moved down and up
  // again leaves nothing to save.
  const changed = !sameOrder(order, item.slides)
  // An empty order counts as a change, so the dialog is dirty, but it cannot be saved.
  const canApply = changed && order.length > 0

  function apply() {
    // The modal's `onSave` calls this too, and the disabled state of the save button does not
    // cover that path.
    if (!canApply) return
    // A section added twice brings the same id twice, so the order goes through `withUniqueIds`
    // before it is stored. The spread keeps the item's other fields.
    updateServiceItem({ ...item, slides: withUniqueIds(order) })
    onClose()
  }

  // The add buttons offer the song's sections first and then the item's, so a section that the
  // song no longer has can still be repeated. Their keys join id, label and lines, because two
  // versions of a slide may share an id and differ in text. Each click appends a row with a new
  // key, and moving or removing a row builds a new array, leaving the old state untouched.
  return (
    <Modal
      open
      onClose={onClose}
      dirty={changed}
      onSave={apply}
      size="lg"
      icon="list"
      title={t('arrangement.title', { title: item.title })}
      description={t('arrangement.description')}
      // Of one height, so that a section's button stays under the pointer while the order grows.
      bodyClassName="flex h-120 flex-initial flex-col gap-4"
      footerAlign="between"
      footer={
        <>
          <Button variant="ghost" disabled={!song} onClick={() => song && setRows(asRows(song.slides))}>
            <Icon name="undo" />
            {t('arrangement.reset')}
          </Button>
          <div className="flex gap-2">
            <ModalCloseButton />
            <SaveButton disabled={!canApply} onClick={apply}>
              {t('arrangement.save')}
            </SaveButton>
          </div>
        </>
      }
    >
      <FieldGroup title={t('arrangement.order', { count: rows.length })} className="min-h-0 flex-1 gap-2">
        {rows.length === 0 && <p className="py-6 text-center text-ink-3">{t('arrangement.empty')}</p>}
        <GrowingList count={rows.length} className="divide-y overflow-y-auto">
          {rows.map(({ key, slide }, index) => (
            <li key={key} className="flex h-9 items-center gap-2.5 pr-1">
              <span className="min-w-5 text-right text-2xs font-semibold text-ink-3 tabular-nums">
                {index + 1}
              </span>
              <span className="flex w-28 shrink-0">
                <span className={cn('truncate rounded-inner px-2 py-0.5', chipClass(slide))}>
                  {chipText(slide)}
                </span>
              </span>
              <span className="min-w-0 flex-1 truncate text-ink-2">{slide.lines.join(' / ')}</span>
              <OrderButtons
                texts="arrangement"
                index={index}
                count={rows.length}
                removeLabel={t('arrangement.remove')}
                onMove={(step) => setRows(swapped(rows, index, index + step))}
                onRemove={() => setRows(rows.toSpliced(index, 1))}
              />
            </li>
          ))}
        </GrowingList>
      </FieldGroup>
      <FieldGroup title={t('arrangement.add')} className="gap-1">
        <div className="-mx-1 flex max-h-28 flex-wrap gap-1.5 overflow-y-auto p-1">
          {distinctSections([...(song?.slides ?? []), ...item.slides]).map((slide) => (
            <button
              key={`${slide.id}\0${slide.label}\0${slide.lines.join('\n')}`}
              type="button"
              title={slide.lines.join('\n')}
              onClick={() => setRows([...rows, ...asRows([slide])])}
              className={cn(
                'flex h-7 max-w-48 items-center gap-1 rounded-field border border-current/30 pr-2.5 pl-2 transition hover:bg-current/20',
                chipClass(slide),
              )}
            >
              <Icon name="plus" size={13} />
              <span className="truncate">{chipText(slide)}</span>
            </button>
          ))}
        </div>
      </FieldGroup>
    </Modal>
  )
}

/*
 * Shows how far a song in the running order is transposed and moves it a semitone at a time. The
 * value lives on the service item, not on the library's song, which is read only to see whether it
 * has a chord sheet. The control keeps no state: each press steps the item's normalised value and
 * hands a changed copy of the item to the store.
 */
import { compact } from '#core/parse.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { normalizeTranspose, stepTranspose } from '#core/songs/transpose.ts'
import { useT } from '../../i18n.tsx'
import { updateServiceItem } from '../../store/running-order.ts'
import { cn, IconButton, Tooltip } from '../../ui/index.ts'
import { GRID_HEADER_LABEL } from '../slides/header-button.tsx'
import { useSong } from './use-song.ts'

/** Draws nothing for an item without a chord sheet. */
export function TransposeControl({ item }: { item: ServiceItem }) {
  const t = useT()
  const song = useSong(item.songId)
  // Stands after the hooks, which must run in the same order at each render. It also covers an
  // item whose song is no longer in the library.
  if (item.type !== 'song' || !song?.chordPro) return null

  const semitones = normalizeTranspose(item.transpose)
  const count = Math.abs(semitones)
  // A value of -3 is shown as this sign and the count 3. Zero would get the minus too, but both of
  // its texts leave the sign out.
  const sign = semitones > 0 ? '+' : '−'
  // A step that lands on 0 becomes `undefined`, so going from 1 down to 0 leaves the item without
  // a transposition instead of storing a zero.
  const step = (by: 1 | -1) =>
    updateServiceItem(compact({ ...item, transpose: stepTranspose(semitones, by) || undefined }))

  return (
    <div
      role="group"
      aria-label={t('chords.transpose')}
      className="flex h-8 shrink-0 items-center rounded-field border border-line-strong bg-surface px-px"
    >
      <IconButton icon="minus" size="iconSm" label={t('chords.down')} onClick={() => step(-1)} />
      <Tooltip label={t('chords.hint')}>
        <output
          className={cn(
            'relative min-w-6 text-center text-caption font-semibold whitespace-nowrap tabular-nums @min-[640px]:min-w-22',
            semitones === 0 ? 'text-ink-3' : 'text-brand-ink',
          )}
        >
          <span aria-hidden className="@min-[640px]:hidden">
            {semitones === 0 ? 0 : sign + count}
          </span>
          <span className={GRID_HEADER_LABEL}>
            {semitones === 0 ? t('chords.original') : t('chords.semitones', { count, sign })}
          </span>
        </output>
      </Tooltip>
      <IconButton icon="plus" size="iconSm" label={t('chords.up')} onClick={() => step(1)} />
    </div>
  )
}

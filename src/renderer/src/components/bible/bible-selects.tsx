/*
 * Offers the choice of the primary Bible and of an optional second one, and writes both to the
 * settings store together. The current values come in as props, so nothing is kept here. Choosing
 * the same primary again after a failed load also asks the list store to load it once more.
 */
import type { BibleMeta } from '#core/bible/bible.ts'
import { useT } from '../../i18n.tsx'
import { setBibleSelection } from '../../store/settings.ts'
import { cn, Icon, Select, Spinner } from '../../ui/index.ts'
import { reloadChosenBibles } from './bible-list.ts'
import { bibleOptionLabel } from './language-names.ts'

/**
 * Stands for null in the select, whose values are strings; it is turned back into null on the way
 * out.
 */
const NONE = '__none__'

const options = (bibles: readonly BibleMeta[]) =>
  bibles.map((bible) => (
    <option key={bible.id} value={bible.id}>
      {bibleOptionLabel(bible)}
    </option>
  ))

interface BibleSelectsProps {
  bibles: readonly BibleMeta[]
  primary: string
  secondary: string | null
  /**
   * Describes the load of the primary Bible, and decides both its icon and whether choosing it
   * again retries.
   */
  state: 'loading' | 'loaded' | 'failed'
}

export function BibleSelects({ bibles, primary, secondary, state }: BibleSelectsProps) {
  const t = useT()
  const none = t('libraryDrawer.bible.secondaryNone')

  // An unchanged id leaves the selection as it was, so storing it alone would not start a new
  // load. `reloadChosenBibles` raises a version number for that.
  function choosePrimary(id: string) {
    // The notice of a failed load says to try again, and this is how.
    if (id === primary && state === 'failed') reloadChosenBibles()
    setBibleSelection({ primary: id, secondary })
  }

  // The second select appears only with at least two Bibles, and leaves out the primary, so the
  // same text cannot be picked there as its own companion.
  return (
    <div className="@container flex flex-wrap gap-2">
      <Select
        size="sm"
        className="grow basis-48 short:basis-0"
        aria-label={t('libraryDrawer.bible.bibleLabel')}
        icon={state === 'loading' ? <Spinner size={14} /> : <Icon name="book" size={14} />}
        value={primary}
        onValueChange={choosePrimary}
      >
        {options(bibles)}
      </Select>
      {bibles.length > 1 && (
        // In a short window the two share a row, and only a chosen translation takes room for its name.
        <div
          title={secondary ? undefined : none}
          className={cn('min-w-0 grow basis-48 short:basis-0', !secondary && 'short:@max-md:flex-none')}
        >
          <Select
            size="sm"
            triggerClassName={cn(!secondary && 'short:@max-md:[&>.truncate]:hidden')}
            aria-label={t('libraryDrawer.bible.secondaryLabel')}
            icon={<Icon name="globe" size={14} />}
            value={secondary ?? NONE}
            onValueChange={(id) => setBibleSelection({ primary, secondary: id === NONE ? null : id })}
          >
            <option value={NONE}>{none}</option>
            {options(bibles.filter(({ id }) => id !== primary))}
          </Select>
        </div>
      )}
    </div>
  )
}

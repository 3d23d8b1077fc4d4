/*
 * Lets the user choose a primary and an optional secondary Bible among the installed ones, and
 * whether the scripture reference is shown. The list is fetched, so a loading state stands in
 * until it arrives, while the switch below works at once. Both selects write the whole selection
 * to the settings store, and the store's value comes back through `installedChoice`.
 */
import type { BibleMeta } from '#core/bible/bible.ts'
import { useT } from '../../i18n.tsx'
import { setBibleSelection, setScriptureReference } from '../../store/settings.ts'
import { useStore } from '../../store/state.ts'
import { Callout, Field, FieldGroup, LoadingState, Select, SwitchField } from '../../ui/index.ts'
import { useAnswer } from '../../utils/hooks/use-answer.ts'
import { installedChoice, listBibles } from '../../utils/library/bible-choice.ts'
import { bibleOptionLabel } from '../bible/language-names.ts'

/**
 * An option's value is text, so this stands for a null secondary. It is turned back into null
 * before anything is stored.
 */
const NO_BIBLE = '__none__'

const optionOf = (bible: BibleMeta) => (
  <option key={bible.id} value={bible.id}>
    {bibleOptionLabel(bible)}
  </option>
)

/**
 * Expects a list that has arrived, which may be empty; the hooks all run before the early return,
 * so their order holds in both cases.
 */
function BibleFields({ bibles }: { bibles: BibleMeta[] }) {
  const t = useT()
  // The selects show this result, not the raw setting. Changing one of them also writes the
  // other's value as resolved here.
  const { primary, secondary } = installedChoice(
    bibles,
    useStore((state) => state.bibleSelection),
  )
  if (bibles.length === 0) return <Callout tone="info">{t('settings.bibleEmpty')}</Callout>
  return (
    <div className="grid grid-cols-2 gap-3">
      <Field label={t('libraryDrawer.bible.bibleLabel')}>
        <Select value={primary} onValueChange={(id) => setBibleSelection({ primary: id, secondary })}>
          {bibles.map(optionOf)}
        </Select>
      </Field>
      <Field label={t('libraryDrawer.bible.secondaryLabel')} hint={t('settings.bibleStyleHint')}>
        <Select
          value={secondary ?? NO_BIBLE}
          disabled={bibles.length < 2}
          onValueChange={(id) => setBibleSelection({ primary, secondary: id === NO_BIBLE ? null : id })}
        >
          <option value={NO_BIBLE}>{t('libraryDrawer.bible.secondaryNone')}</option>
          {bibles.filter(({ id }) => id !== primary).map(optionOf)}
        </Select>
      </Field>
    </div>
  )
}

export function BibleSection() {
  const t = useT()
  // Falsy until there is an answer. An empty array is an answer too, and leads to the notice in
  // `BibleFields` instead of the loading state.
  const bibles = useAnswer(
    useStore((state) => state.bibleListVersion),
    listBibles,
  )
  const showsReference = useStore((state) => state.scriptureReference)
  return (
    <FieldGroup title={t('settings.bible')} description={t('settings.bibleHint')}>
      {bibles ? <BibleFields bibles={bibles} /> : <LoadingState label={t('bible.loading')} />}
      <SwitchField
        label={t('settings.scriptureReference')}
        hint={t('settings.scriptureReferenceHint')}
        checked={showsReference}
        onChange={setScriptureReference}
      />
    </FieldGroup>
  )
}

/*
 * Edits the language, name and abbreviation of the Bibles it is given, with one form for each in a
 * popover. A form reads its values from meta and sends a changed field to updateBibleInfo as a
 * patch of that field alone. The stored record that comes back goes to onSaved, and the form
 * follows once the caller passes new versions down.
 */
import { useEffect, useMemo, useRef } from 'react'
import { BIBLE_ABBR_MAX, BIBLE_NAME_MAX, type BibleInfoPatch, type BibleMeta } from '#core/bible/bible.ts'
import { useLocale, useT } from '../../i18n.tsx'
import { notify } from '../../store/toasts.ts'
import { DraftInput, Field, IconButton, Popover, Select, usePopover } from '../../ui/index.ts'
import { errorDetail } from '../../utils/errors.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { languageOptions } from './language-names.ts'

/**
 * Stands for a null language in the select, whose options have strings as values. It is turned
 * back into null before saving.
 */
const UNKNOWN = '__unknown__'

const ROLE_CAPTIONS = {
  primary: 'libraryDrawer.bible.bibleLabel',
  secondary: 'libraryDrawer.bible.secondaryLabel',
} as const

export interface BibleVersion {
  role: keyof typeof ROLE_CAPTIONS
  meta: BibleMeta
}

/**
 * Gets the whole record that updateBibleInfo answered, not the patch that was sent.
 */
type OnSaved = (stored: BibleMeta) => void

function VersionForm({ role, meta, onSaved }: BibleVersion & { onSaved: OnSaved }) {
  const t = useT()
  const locale = useLocale()
  const [savingLanguage, saveLanguage] = useBusy()
  const languages = useMemo(() => languageOptions(locale, meta.language), [locale, meta.language])

  // The select is disabled while its choice is saved, and drops the focus.
  const form = useRef<HTMLElement>(null)
  // The button is looked up when saving starts and focused when it ends. The cleanup runs after
  // the redraw with savingLanguage false, when the select is enabled again and can take the focus.
  useEffect(() => {
    if (!savingLanguage) return undefined
    // This is the first button in the section, so one placed ahead of the language select would
    // get the focus instead.
    const select = form.current?.querySelector('button')
    return () => {
      // Dropped focus rests on the body, which contains the button. If the user has moved on to
      // the name field meanwhile, that input does not contain it and keeps the focus.
      if (select && document.activeElement?.contains(select)) select.focus()
    }
  }, [savingLanguage])

  // A failed request ends here as a toast, so the callers can await this without a catch of their
  // own.
  async function save(patch: BibleInfoPatch): Promise<void> {
    try {
      onSaved(await window.api.updateBibleInfo(meta.id, patch))
    } catch (error) {
      notify(t('bible.updateError', { message: errorDetail(error) }), 'error')
    }
  }

  return (
    <section ref={form} aria-label={meta.name} className="flex flex-col gap-2 border-t p-3">
      <h4 className="eyebrow">{t(ROLE_CAPTIONS[role])}</h4>
      <Field label={t('libraryDrawer.bible.language')}>
        <Select
          size="sm"
          searchable
          value={meta.language ?? UNKNOWN}
          disabled={savingLanguage}
          onValueChange={(code) => saveLanguage(() => save({ language: code === UNKNOWN ? null : code }))}
        >
          <option value={UNKNOWN}>{t('libraryDrawer.bible.languageUnknown')}</option>
          {languages.map(({ value, label }) => (
            <option key={value} value={value}>
              {label}
            </option>
          ))}
        </Select>
      </Field>
      <div className="grid grid-cols-[1fr_8rem] gap-2">
        <Field label={t('libraryDrawer.bible.name')}>
          <DraftInput
            inputSize="sm"
            maxLength={BIBLE_NAME_MAX}
            value={meta.name}
            onCommit={async (name) => {
              // An emptied name is not saved, nor is one that has not changed.
              if (name && name !== meta.name) await save({ name })
            }}
          />
        </Field>
        <Field label={t('libraryDrawer.bible.abbreviation')}>
          <DraftInput
            inputSize="sm"
            maxLength={BIBLE_ABBR_MAX}
            value={meta.abbreviation}
            onCommit={async (abbreviation) => {
              // Unlike the name, the abbreviation may be emptied; only an unchanged one is
              // skipped.
              if (abbreviation !== meta.abbreviation) await save({ abbreviation })
            }}
          />
        </Field>
      </div>
    </section>
  )
}

interface BibleVersionsPopoverProps {
  /**
   * An id may appear only once, as it is the key of its form. An empty list disables the button
   * that opens the popover.
   */
  versions: readonly BibleVersion[]
  onSaved: OnSaved
}

/** The language, name and abbreviation of the Bibles in use. Each is saved by itself, as it is changed. */
export function BibleVersionsPopover({ versions, onSaved }: BibleVersionsPopoverProps) {
  const t = useT()
  const popover = usePopover()
  const title = t('libraryDrawer.bible.versions')
  return (
    <>
      <IconButton
        {...popover.trigger}
        icon="edit"
        size="iconSm"
        label={title}
        disabled={versions.length === 0}
      />
      <Popover {...popover.props} align="end" label={title} className="max-h-[80vh] w-88 overflow-y-auto">
        <div className="p-3">
          <h3 className="font-display text-title font-semibold text-ink">{title}</h3>
          <p className="mt-1 text-caption text-ink-3">{t('libraryDrawer.bible.versionsHint')}</p>
        </div>
        {versions.map((version) => (
          <VersionForm key={version.meta.id} {...version} onSaved={onSaved} />
        ))}
      </Popover>
    </>
  )
}

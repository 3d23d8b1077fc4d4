import type { Ref } from 'react'
import { useT } from '../../i18n.tsx'
import { Field, Input } from '../../ui/index.ts'
import type { SongDraft } from './song-draft.ts'

const MAX_CCLI_NUMBER = 20

interface SongDetailsProps {
  draft: SongDraft
  onChange: (change: Partial<SongDraft>) => void
  titleRef: Ref<HTMLInputElement>
  titleMissing: boolean
}

export function SongDetails({ draft, onChange, titleRef, titleMissing }: SongDetailsProps) {
  const t = useT()
  // Typing `A` into the title calls `onChange({ title: 'A' })`. The value goes up untrimmed, as
  // trimming here would eat a space typed between two words.
  const bind = (name: 'title' | 'artist' | 'copyright' | 'ccliNumber') => ({
    value: draft[name],
    onChange: ({ target }: { target: HTMLInputElement }) => onChange({ [name]: target.value }),
    autoComplete: 'off',
  })

  return (
    <div className="grid shrink-0 grid-cols-[4fr_3fr_3fr_auto] items-start gap-3">
      <Field
        label={t('songEditor.titleLabel')}
        required
        error={titleMissing && t('songEditor.titleRequired')}
      >
        <Input ref={titleRef} {...bind('title')} />
      </Field>
      <Field label={t('songEditor.artistLabel')}>
        <Input {...bind('artist')} />
      </Field>
      <Field label={t('songEditor.copyrightLabel')}>
        <Input {...bind('copyright')} />
      </Field>
      <Field label={t('songEditor.ccliNumberLabel')}>
        <Input inputMode="numeric" maxLength={MAX_CCLI_NUMBER} size={12} {...bind('ccliNumber')} />
      </Field>
    </div>
  )
}

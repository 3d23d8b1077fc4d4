import { useEffect, useState } from 'react'
import { isOneOf } from '#core/parse.ts'
import {
  COPYRIGHT_SLIDES,
  type CopyrightSlides,
  MAX_CCLI_LICENSE,
  normalizeCcliLicense,
} from '#core/songs/copyright.ts'
import { type MessageKey, useT } from '../../i18n.tsx'
import { setCcliLicense, setCopyrightSlides } from '../../store/settings.ts'
import { getState, useStore } from '../../store/state.ts'
import { Field, FieldGroup, Input, NativeSelect } from '../../ui/index.ts'
import { useLatest } from '../../utils/hooks/use-latest.ts'
import { UsageReport } from '../songs/usage-report.tsx'

/** Closing the window or quitting leaves no field, so a pause in the typing saves too. */
const SAVE_DELAY_MS = 400

const PLACEMENT_KEY: Record<CopyrightSlides, MessageKey> = {
  first: 'settings.copyrightFirst',
  last: 'settings.copyrightLast',
  all: 'settings.copyrightAll',
  none: 'settings.copyrightNone',
}

/**
 * Writes only when the normalised number differs from the stored one, so the overlapping ways of
 * saving do not store it twice. The normalised form is returned for the field to show.
 */
function commitLicence(raw: string): string {
  const licence = normalizeCcliLicense(raw)
  if (licence !== getState().ccliLicense) setCcliLicense(licence)
  return licence
}

function LicenceField() {
  const t = useT()
  // Only the starting value comes from the store. The field does not subscribe, so its own saves
  // cannot replace what is being typed.
  const [text, setText] = useState(getState().ccliLicense)
  const commit = useLatest(() => commitLicence(text))
  // Each change cancels the timer before it. With keys at 0 and 300 ms, one save runs at 700 ms.
  // The result is not put back into the field, so the text does not change under the typist; blur
  // and Enter do that.
  useEffect(() => {
    const timer = setTimeout(() => commitLicence(text), SAVE_DELAY_MS)
    return () => clearTimeout(timer)
  }, [text])
  // Saves on unmount, when the cleanup above has cancelled a waiting timer. It goes through
  // `useLatest` because a plain closure would hold the text of the first render.
  useEffect(() => () => void commit(), [commit])

  return (
    <Field label={t('settings.ccliLicense')} hint={t('settings.ccliLicenseHint')}>
      <Input
        value={text}
        inputMode="numeric"
        autoComplete="off"
        maxLength={MAX_CCLI_LICENSE}
        placeholder={t('settings.ccliLicensePlaceholder')}
        className="font-mono"
        onChange={(event) => setText(event.target.value)}
        onBlur={() => setText(commit())}
        onKeyDown={({ key }) => key === 'Enter' && setText(commit())}
      />
    </Field>
  )
}

/**
 * The select hands back plain text, so `isOneOf` checks it against the known placements before it
 * is stored.
 */
export function CcliSection() {
  const t = useT()
  const placement = useStore((state) => state.copyrightSlides)
  return (
    <FieldGroup title={t('settings.ccli')} description={t('settings.ccliHint')}>
      <LicenceField />
      <Field label={t('settings.copyrightSlides')}>
        <NativeSelect
          value={placement}
          onValueChange={(value) => isOneOf(COPYRIGHT_SLIDES, value) && setCopyrightSlides(value)}
        >
          {COPYRIGHT_SLIDES.map((value) => (
            <option key={value} value={value}>
              {t(PLACEMENT_KEY[value])}
            </option>
          ))}
        </NativeSelect>
      </Field>
      <UsageReport />
    </FieldGroup>
  )
}

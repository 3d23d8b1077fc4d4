/*
 * Holds two groups of general settings, the app's language and its light or dark look. Neither
 * keeps state of its own: the control shows the store's value, and a choice goes straight to the
 * setter.
 */
import { isLocale, LOCALES } from '#core/locale.ts'
import { LOCALE_NAMES } from '#i18n/locale-names.ts'
import { useT } from '../../i18n.tsx'
import { setLocale, setUiTheme } from '../../store/settings.ts'
import { systemLocale, useStore } from '../../store/state.ts'
import { Field, FieldGroup, Segmented, Select } from '../../ui/index.ts'

/**
 * A null setting means that the system's language is followed, and the first option stands for it.
 * That option names the language the system gives now, so the user sees what the choice leads to.
 * A value that `isLocale` does not accept is stored as null.
 */
export function LanguageSection() {
  const t = useT()
  const choice = useStore((state) => state.localeSetting)
  return (
    <FieldGroup title={t('settings.language')}>
      <Field label={t('settings.appLanguage')} hint={t('settings.languageHint')}>
        <Select
          searchable={false}
          value={choice ?? ''}
          onValueChange={(value) => setLocale(isLocale(value) ? value : null)}
        >
          <option value="">{t('settings.languageSystem', { name: LOCALE_NAMES[systemLocale()] })}</option>
          {LOCALES.map((locale) => (
            <option key={locale} value={locale}>
              {LOCALE_NAMES[locale]}
            </option>
          ))}
        </Select>
      </Field>
    </FieldGroup>
  )
}

/**
 * The three option values are handed to `setUiTheme` as they are, so they have to match the values
 * the store uses.
 */
export function AppearanceSection() {
  const t = useT()
  const uiTheme = useStore((state) => state.uiTheme)
  return (
    <FieldGroup title={t('settings.appearance')} description={t('settings.appearanceHint')}>
      <Field label={t('settings.uiTheme')}>
        <Segmented
          ariaLabel={t('settings.uiTheme')}
          value={uiTheme}
          onChange={setUiTheme}
          options={[
            { value: 'dark', label: t('settings.themeDark'), icon: 'moon' },
            { value: 'light', label: t('settings.themeLight'), icon: 'sun' },
            { value: 'system', label: t('settings.themeSystem'), icon: 'monitor' },
          ]}
        />
      </Field>
    </FieldGroup>
  )
}

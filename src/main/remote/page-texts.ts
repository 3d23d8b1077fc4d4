/*
 * Collects the translated texts that the remote and the stage page carry with them. Keys are built
 * from a prefix and a name, or read from a table, and numbers and titles are left as marks to be
 * filled in later.
 */
import type { Locale, MessageKey, Translator } from '#i18n/index.ts'
import * as lan from '#i18n/lan-texts.ts'

const MAX_PLURAL_SAMPLE = 999
/**
 * total takes the title's mark so that a text with both n and total keeps two different marks.
 */
const MARKS = { title: lan.TITLE_MARK, n: lan.NUMBER_MARK, total: lan.TITLE_MARK }

/** One text for each plural category that a number below 1000 selects, with `placeholder` where the number goes. */
export function pluralForms(
  locale: Locale,
  render: (count: number) => string,
  placeholder: string,
): Record<string, string> {
  const rules = new Intl.PluralRules(locale)
  const forms: Record<string, string> = {}
  for (let count = 0; count <= MAX_PLURAL_SAMPLE; count++) {
    // In English, 0 gives "other" and 1 gives "one"; later counts find their category filled and
    // are not rendered. Below 1000 no digit grouping gets in the way of finding the number. The
    // function keeps a "$" in the placeholder literal.
    forms[rules.select(count)] ??= render(count).replace(count.toLocaleString(locale), () => placeholder)
  }
  return forms
}

function texts<Name extends string>(
  t: Translator,
  names: readonly Name[],
  keyOf: (name: Name) => MessageKey,
) {
  return Object.fromEntries(names.map((name) => [name, t(keyOf(name), MARKS)])) as Record<Name, string>
}

const table = (t: Translator, keys: Record<string, MessageKey>) =>
  Object.fromEntries(Object.entries(keys).map(([name, key]) => [name, t(key)]))

export const remoteTexts = (t: Translator, locale: Locale): lan.RemoteTexts => ({
  ...texts(t, [...lan.SHARED_TEXTS, ...lan.OWN_TEXTS, ...lan.REMOTE_TEXTS], (name) => `remote.${name}`),
  ...texts(t, lan.TESTAMENT_TEXTS, (name) => `biblePicker.${name}`),
  slides: pluralForms(locale, (count) => t('remote.slides', { count }), lan.NUMBER_MARK),
  errors: table(t, lan.REFUSAL_KEYS),
  types: table(t, lan.ITEM_TYPE_KEYS),
})

export const stageTexts = (t: Translator): lan.StageTexts => ({
  ...texts(t, lan.SHARED_TEXTS, (name) => `remote.${name}`),
  ...texts(t, [...lan.OWN_TEXTS, ...lan.STAGE_TEXTS], (name) => `remoteStage.${name}`),
  ...texts(t, ['image', 'video'], (name) => `itemType.${name}`),
})

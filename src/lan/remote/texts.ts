/*
 * Gives the remote its texts and words a number of slides by the plural rules of the page's
 * language.
 */
import type { RemoteTexts } from '#i18n/lan-texts.ts'
import { readTexts, withNumber } from '../shared/texts.ts'

export const L = readTexts() as RemoteTexts

/**
 * Where this is null, `count` uses the 'other' form for every number.
 */
const pluralRules = 'PluralRules' in Intl ? new Intl.PluralRules(document.documentElement.lang) : null

/** "3 slides". */
export const count = (slides: number): string =>
  withNumber(L.slides[pluralRules?.select(slides) ?? 'other'] ?? L.slides.other ?? '', slides)

import { NUMBER_MARK, TITLE_MARK } from '#i18n/lan-texts.ts'

/** The server writes them into the page, in the device's language. */
export const readTexts = (): unknown => JSON.parse(document.getElementById('texts')?.textContent ?? '{}')

export const withNumber = (text: string, number: number): string => text.replace(NUMBER_MARK, String(number))

export const withTitle = (text: string, title: string): string => text.replace(TITLE_MARK, () => title)

/** "3 slides · Song", without the parts that are empty. */
export const dotted = (...parts: (string | undefined)[]): string => parts.filter(Boolean).join(' · ')

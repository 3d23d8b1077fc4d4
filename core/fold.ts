// Texts in the form in which they are compared, so that neither accents nor capitals keep a match apart.

/** A phone types "’" where a computer types "'", and few keyboards have "œ". */
const plainSpelling = (text: string) => text.toLowerCase().replace(/[‘’]/g, "'").replace(/œ/g, 'oe')

/** What the window's searches compare: "Perché" as "perche". The diacritics of every script go. */
export const fold = (text: string): string =>
  plainSpelling(text.normalize('NFD').replace(/\p{Diacritic}/gu, ''))

/** For names, labels and the phone's searches: only the accents of Latin, Greek and Cyrillic letters go. */
export const norm = (text: string): string =>
  plainSpelling(text.normalize('NFD').replace(/[\u0300-\u036f]/g, ''))

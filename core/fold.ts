// Texts in the form in which they are compared, so that neither accents nor capitals keep a match apart.

/** What the window's searches compare: "Perché" as "perche". The diacritics of every script go. */
export const fold = (text: string): string =>
  text
    .normalize('NFD')
    .replace(/\p{Diacritic}/gu, '')
    .toLowerCase()

/** For names, labels and the phone's searches: only the accents of Latin, Greek and Cyrillic letters go. */
export const norm = (text: string): string =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()

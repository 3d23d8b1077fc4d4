/** Which pages of a song carry its copyright footer. */
export const COPYRIGHT_SLIDES = ['first', 'last', 'all', 'none'] as const
export type CopyrightSlides = (typeof COPYRIGHT_SLIDES)[number]

export const DEFAULT_COPYRIGHT_SLIDES: CopyrightSlides = 'last'

// The texts that travel inside the phone remote and the stage page. No catalogue and no translator goes with them.

/** They stand for a number and for a title or a total, until the page fills them in. */
export const NUMBER_MARK = '__N__'
export const TITLE_MARK = '__T__'

/** Of the section `remote`, for both pages. */
export const SHARED_TEXTS = [
  'deviceName',
  'pair',
  'pairExpired',
  'pinDigits',
  'tooMany',
  'pinExpired',
  'pinWrong',
  'connFailed',
  'badgeOffline',
  'badgeLive',
  'badgeBlack',
  'blackSlide',
  'noSlide',
] as const

/** Each page words these in its own section. */
export const OWN_TEXTS = ['title', 'pairTitle', 'pairBody', 'defaultDevice', 'reconnecting'] as const

/** Of the section `remote`. */
export const REMOTE_TEXTS = [
  'tabLive',
  'tabService',
  'tabSearch',
  'prev',
  'take',
  'next',
  'keepAwake',
  'dismiss',
  'onAir',
  'program',
  'inPreview',
  'nextUp',
  'goLive',
  'offAir',
  'black',
  'clear',
  'holdToConfirm',
  'macros',
  'sections',
  'tapGoesLive',
  'tapCues',
  'nothingOnAir',
  'searchService',
  'noItems',
  'songs',
  'bible',
  'searchSongs',
  'loadingSongs',
  'songsFailed',
  'noSongs',
  'secondBible',
  'noSecondBible',
  'noBibles',
  'loading',
  'chapterFailed',
  'refPlaceholder',
  'refGo',
  'refNotFound',
  'books',
  'versesHint',
  'cancelSelection',
  'startFrom',
  'actionLive',
  'actionCue',
  'actionAdd',
  'sentLive',
  'sentCue',
  'added',
  'errOffline',
  'errGeneric',
] as const

/** Of the section `biblePicker`. */
export const TESTAMENT_TEXTS = ['oldTestament', 'newTestament'] as const

/** By the code of a refusal. */
export const REFUSAL_KEYS = {
  'nothing-in-preview': 'remote.errNothingCued',
  'no-second-display': 'remote.errNoDisplay',
  'empty-playlist': 'remote.errEmpty',
  'unknown-macro': 'remote.errMacro',
  'unknown-timer': 'remote.errMacro',
  'no-standby': 'remote.errNoStandby',
  'unknown-slide': 'remote.errUnknownItem',
  'not-ready': 'remote.errNotReady',
} as const

export const ITEM_TYPE_KEYS = {
  song: 'itemType.song',
  scripture: 'itemType.scripture',
  'scripture-bilingual': 'itemType.scriptureBilingual',
  announcement: 'itemType.announcement',
  image: 'itemType.image',
  video: 'itemType.video',
  deck: 'itemType.deck',
  live: 'itemType.live',
} as const

/** Of the section `remoteStage`. */
export const STAGE_TEXTS = [
  'clock',
  'message',
  'timerHint',
  'timerOf',
  'current',
  'next',
  'nothingNext',
  'notes',
] as const

type Texts<Names extends readonly string[]> = Record<Names[number], string>
type Table = Partial<Record<string, string>>

export type SharedTexts = Texts<typeof SHARED_TEXTS> & Texts<typeof OWN_TEXTS>

export type RemoteTexts = SharedTexts &
  Texts<typeof REMOTE_TEXTS> &
  Texts<typeof TESTAMENT_TEXTS> & {
    /** By plural category. */
    slides: Table
    errors: Table
    types: Table
  }

export type StageTexts = SharedTexts & Texts<typeof STAGE_TEXTS> & Record<'image' | 'video', string>

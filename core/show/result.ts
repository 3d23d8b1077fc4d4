export type PresentError =
  | 'invalid-intent'
  | 'unknown-slide'
  | 'nothing-in-preview'
  | 'empty-playlist'
  | 'no-standby'
  | 'duplicate-timer'
  | 'timer-limit'
  | 'unknown-timer'
  | 'no-video'
  | 'no-second-display'
  | 'unknown-macro'
  | 'not-ready'

/** The answer to an intent, a macro or a remote command. A refusal has changed nothing. */
export type PresentResult = { ok: true } | { ok: false; error: PresentError }

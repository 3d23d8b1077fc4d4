/**
 * Holds the program's numeric bounds as plain constants; "as const" makes the grouped ones
 * read-only to the type checker, but does not freeze them at run time.
 */
export const MIB = 1024 * 1024

/**
 * linesPerSlide also caps the lines taken from a designed slide's texts.
 */
export const PLAYLIST_LIMITS = { items: 500, slidesPerItem: 2000, linesPerSlide: 200, chars: 4000 } as const
export const SLIDE_NOTES_MAX = 2000
export const SERVICE_ITEM_PLAN_LIMITS = { section: 80, durationMin: 600 } as const
export const SERVICE_NAME_MAX = 120
export const PROP_LIMITS = { props: 50, active: 10, name: 80, text: 500 } as const
export const MACRO_LIMITS = { macros: 50, actions: 20, name: 60 } as const
export const FONT_LIMITS = { fonts: 200, faces: 36, fileBytes: 30 * MIB, downloadBytes: 80 * MIB } as const
/**
 * Excess is cut, not refused: 301 slides leave 300, and a text of 2500 characters keeps 2000.
 */
export const DECK_LIMITS = {
  decks: 500,
  slides: 300,
  elements: 40,
  name: 120,
  label: 120,
  text: 2000,
  qr: 1000,
  notes: 2000,
} as const
/**
 * durationMs is 24 hours: 24 * 60 * 60 * 1000.
 */
export const TIMER_LIMITS = { timers: 20, name: 60, durationMs: 86_400_000 } as const
export const PRESET_LIMITS = { timerPresets: 50, messagePresets: 100, messageText: 500 } as const
export const MESSAGE_MAX_CHARS = 500
export const MAX_TRANSITION_MS = 5000
export const BACKGROUND_ANIMATION_LIMITS = {
  minColors: 2,
  maxColors: 5,
  minCycleSeconds: 20,
  maxCycleSeconds: 180,
} as const
export const MIDI_LIMITS = { bindings: 128 } as const
export const MAX_OUTPUTS = 8
export const NDI_SOURCE_NAME_MAX = 64

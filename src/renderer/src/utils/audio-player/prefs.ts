import { isMediaHash } from '#core/ids.ts'
import { asList, asRecord, cutText, isFiniteNumber, oneOf } from '#core/parse.ts'

export const FADE_CHOICES = [2000, 3000, 5000, 8000] as const
export const DEFAULT_FADE_MS = 3000
export const MAX_QUEUE = 500

/** In the order in which the repeat button goes through them. */
export const REPEAT_MODES = ['off', 'all', 'one'] as const
export type RepeatMode = (typeof REPEAT_MODES)[number]

const STORAGE_KEY = 'orvanta.audio'
const MAX_SINK_ID = 256
const MAX_SINK_LABEL = 200

/** What survives a restart. It belongs to this computer, so it is not kept in the library. */
export interface AudioPrefs {
  /** Media hashes; a file may stand in it more than once. */
  queue: string[]
  /** The slider's position from 0 to 1, not the gain. */
  volume: number
  muted: boolean
  repeat: RepeatMode
  fadeMs: number
  fadeIn: boolean
  /** Empty for the system output. */
  sinkId: string
  /** Finds the device again when its id has changed. */
  sinkLabel: string
}

export function parseAudioPrefs(raw: unknown): AudioPrefs {
  const { queue, volume, muted, repeat, fadeMs, fadeIn, sinkId, sinkLabel } = asRecord(raw)
  const keptId = typeof sinkId === 'string' && sinkId.length <= MAX_SINK_ID ? sinkId : ''
  return {
    queue: asList(queue).filter(isMediaHash).slice(0, MAX_QUEUE),
    volume: isFiniteNumber(volume) && volume >= 0 && volume <= 1 ? volume : 1,
    muted: muted === true,
    // Earlier versions stored a boolean.
    repeat: repeat === true ? 'all' : oneOf(REPEAT_MODES, repeat, 'off'),
    fadeMs: oneOf(FADE_CHOICES, fadeMs, DEFAULT_FADE_MS),
    fadeIn: fadeIn === true,
    sinkId: keptId,
    sinkLabel: keptId && cutText(sinkLabel, MAX_SINK_LABEL),
  }
}

export const DEFAULT_PREFS = parseAudioPrefs(null)

export interface PrefsStorage {
  recall: (key: string) => string | null
  remember: (key: string, value: string) => unknown
}

export function loadPrefs({ recall }: PrefsStorage): AudioPrefs {
  try {
    return parseAudioPrefs(JSON.parse(recall(STORAGE_KEY) ?? 'null'))
  } catch {
    return DEFAULT_PREFS
  }
}

export function savePrefs({ remember }: PrefsStorage, prefs: AudioPrefs): void {
  remember(STORAGE_KEY, JSON.stringify(prefs, Object.keys(DEFAULT_PREFS)))
}

import { type AudioDevice, SYSTEM_OUTPUT } from './devices.ts'
import type { AudioPrefs } from './prefs.ts'

export interface AudioState extends AudioPrefs {
  /** The queue position of the loaded track; -1 while nothing is loaded. */
  index: number
  playing: boolean
  /** Seconds. It changes four times a second: select it only where it is shown. */
  position: number
  /** Seconds; 0 while unknown. */
  duration: number
  /** A fade-out runs. */
  fading: boolean
  stopAfter: boolean
  devices: AudioDevice[]
  /** False while the system output stands in for the chosen one. */
  sinkAvailable: boolean
  sinkSupported: boolean
}

export const NOTHING_LOADED = { index: -1, playing: false, position: 0, duration: 0 }

export const stateAtStart = (prefs: AudioPrefs): AudioState => ({
  ...prefs,
  ...NOTHING_LOADED,
  fading: false,
  stopAfter: false,
  devices: [SYSTEM_OUTPUT],
  sinkAvailable: true,
  sinkSupported: true,
})

/*
 * Builds the music player around one audio element, created on first need, and a store that holds
 * its state. Actions change the queue and the preferences through `save`, which also writes them
 * to storage; `cue` loads a row and `start` plays it. Element events flow back into the store, and
 * `trackEnded` decides what follows a finished track. Stopping goes through `pause`, which ends a
 * running fade before it halts the element.
 */
import { createStore } from 'zustand'
import { isMediaHash } from '#core/ids.ts'
import { clampNumber, isOneOf } from '#core/parse.ts'
import { mediaUrl, releasePlayer } from '../library/media.ts'
import type { AudioDevice } from './devices.ts'
import { Fader } from './fader.ts'
import {
  FADE_CHOICES,
  loadPrefs,
  type PrefsStorage,
  REPEAT_MODES,
  type RepeatMode,
  savePrefs,
} from './prefs.ts'
import { indexAfterEnd, withInserted, withMoved, withRemoved } from './queue.ts'
import { createRouting, type DeviceList, type RoutedElement } from './routing.ts'
import { type AudioState, NOTHING_LOADED, stateAtStart } from './state.ts'

export const FADE_IN_MS = 1500
/** Past it, Previous starts the track again instead of going back. */
const RESTART_AFTER_SECONDS = 3

export type AudioElement = RoutedElement &
  Pick<EventTarget, 'addEventListener'> &
  Pick<HTMLMediaElement, 'src' | 'loop' | 'volume' | 'currentTime' | 'duration' | 'paused'> &
  Pick<HTMLMediaElement, 'play' | 'pause' | 'load' | 'removeAttribute'>

export interface AudioPlatform {
  /** Called once, when the first track or output is chosen. */
  createElement: () => AudioElement
  deviceList: DeviceList | undefined
  storage: PrefsStorage
  /** The track with this hash was asked for and does not play. */
  refused: (hash: string) => void
}

export function createAudioPlayer({ createElement, deviceList, storage, refused }: AudioPlatform) {
  const store = createStore<AudioState>(() => stateAtStart(loadPrefs(storage)))
  const { getState: get, setState: set } = store
  let audio: AudioElement | undefined
  /** The last pause came from a fade-out. */
  let resumeWithFade = false
  const fader = new Fader((gain) => audio && (audio.volume = gain))
  const { applySink, refreshDevices } = createRouting({ get, set, save, element: () => audio, deviceList })

  // Sets the state first, then hands over all of it; `savePrefs` writes only the preference
  // fields, so a change may include `index`.
  function save(change: Partial<AudioState>): void {
    set(change)
    savePrefs(storage, get())
  }

  function element(): AudioElement {
    if (audio) return audio
    // `audio` must be set before the calls below: `applyLoop` and the routing read it and do
    // nothing while it is undefined.
    const made = (audio = createElement())
    const readDuration = () => set({ duration: Number.isFinite(made.duration) ? made.duration : 0 })
    made.addEventListener('loadedmetadata', readDuration)
    made.addEventListener('durationchange', readDuration)
    made.addEventListener('timeupdate', () => set({ position: made.currentTime }))
    made.addEventListener('play', () => set({ playing: true }))
    made.addEventListener('pause', () => set({ playing: false }))
    made.addEventListener('ended', trackEnded)
    set({ sinkSupported: !!deviceList && !!made.setSinkId })
    applyLoop()
    void applySink()
    return made
  }

  /** The element loops without a gap, but then never reports the end that stop-after waits for. */
  function applyLoop(): void {
    if (audio) audio.loop = get().repeat === 'one' && !get().stopAfter
  }

  /** A fade-out goes on to its pause; the new level counts from the next start. */
  function applyVolume(): void {
    const { fading, muted, volume } = get()
    if (!fading) fader.jump(muted ? 0 : volume)
  }

  function stopFade(): void {
    fader.hold()
    set({ fading: false })
  }

  function pause(): void {
    stopFade()
    audio?.pause()
    // Set here because the element's own event comes later, or not at all when a new source has
    // already paused it.
    set({ playing: false })
  }

  function start(fade: boolean): void {
    const player = element()
    // Kept now, because the queue may have changed by the time the request fails.
    const hash = get().queue[get().index]
    // Has to come before `applyVolume`, which does nothing while `fading` is true.
    stopFade()
    resumeWithFade = false
    if (fade && !get().muted) {
      fader.jump(0)
      fader.ramp(get().volume, FADE_IN_MS)
    } else applyVolume()
    player.play().catch((error: unknown) => {
      // An aborted request belongs to a track that was replaced. After a refusal the element still counts as playing.
      if (error instanceof Error && error.name === 'AbortError') return
      pause()
      if (hash) refused(hash)
    })
  }

  function cue(index: number): void {
    element().src = mediaUrl(get().queue[index])
    set({ index, position: 0, duration: 0 })
  }

  function unload(): void {
    pause()
    if (audio) releasePlayer(audio)
    set(NOTHING_LOADED)
  }

  function playIndex(index: number): void {
    // Also makes Next on the last row and Previous on row 0 do nothing, since rows past the end
    // and -1 are undefined.
    if (!get().queue[index]) return
    cue(index)
    start(get().fadeIn)
  }

  // `fading` is read before `pause` clears it, so an interrupted fade-out can still make the next
  // start fade in. Stop-after or a fade-out only cues the next track; with no next track, the
  // finished one stays loaded. Stop-after is used up here, which also lets repeat-one loop again.
  function trackEnded(): void {
    const { index, queue, repeat, stopAfter, fading } = get()
    const next = indexAfterEnd(index, queue.length, repeat)
    if (next !== null && !stopAfter && !fading) return playIndex(next)
    pause()
    resumeWithFade = fading
    setStopAfter(false)
    if (next !== null) cue(next)
  }

  function seek(seconds: number): void {
    if (!audio || !Number.isFinite(seconds)) return
    // An unknown duration is 0; without `Infinity` as the limit, a seek would then land at 0.
    audio.currentTime = clampNumber(seconds, 0, get().duration || Infinity, 0)
    set({ position: audio.currentTime })
  }

  function setStopAfter(stopAfter: boolean): void {
    set({ stopAfter })
    applyLoop()
  }

  function setRepeat(repeat: RepeatMode): void {
    save({ repeat })
    applyLoop()
  }

  function removeAt(row: number): void {
    if (!get().queue[row]) return
    // Unloading first sets the index to -1, so `withRemoved` has no loaded row to shift.
    if (row === get().index) unload()
    save(withRemoved(get(), row))
  }

  function moveTo(from: number, to: number): void {
    const { queue } = get()
    if (queue[from] && queue[to] && from !== to) save(withMoved(get(), from, to))
  }

  const actions = {
    playIndex,
    seek,
    setStopAfter,
    setRepeat,
    removeAt,
    moveTo,
    refreshDevices,
    enqueue: (hashes: readonly string[], at?: number) => save(withInserted(get(), hashes, at)),
    move: (row: number, step: -1 | 1) => moveTo(row, row + step),
    next: () => playIndex(get().index + 1),
    prev: () => (audio && audio.currentTime > RESTART_AFTER_SECONDS ? seek(0) : playIndex(get().index - 1)),
    cycleRepeat: () => setRepeat(REPEAT_MODES[REPEAT_MODES.indexOf(get().repeat) + 1] ?? 'off'),
    setFadeIn: (fadeIn: boolean) => save({ fadeIn }),

    setFadeMs: (fadeMs: number) => {
      if (isOneOf(FADE_CHOICES, fadeMs)) save({ fadeMs })
    },
    /** Even into a full queue: what a macro asks for must play. */
    playNow: (hash: string) => {
      if (!isMediaHash(hash)) return
      const { queue, index } = get()
      // Goes right after the loaded track, or to row 0 when the index is -1. `withInserted` would
      // cut the queue back to `MAX_QUEUE` and could drop the new row.
      if (!queue.includes(hash)) save({ queue: queue.toSpliced(index + 1, 0, hash) })
      playIndex(get().queue.indexOf(hash))
    },
    toggle: () => {
      if (get().index < 0) playIndex(0)
      else if (element().paused) start(get().fadeIn || resumeWithFade)
      else pause()
    },
    fadeOut: () => {
      if (!audio || audio.paused || get().fading) return
      set({ fading: true })
      // `resumeWithFade` is set only once the ramp has finished: a pause by hand midway does not
      // by itself make the next start fade in.
      fader.ramp(0, get().fadeMs, () => {
        pause()
        resumeWithFade = true
      })
    },
    setVolume: (slider: number) => {
      const volume = clampNumber(slider, 0, 1, get().volume)
      save({ volume, muted: get().muted && volume === 0 })
      applyVolume()
    },
    toggleMute: () => {
      save({ muted: !get().muted })
      applyVolume()
    },
    clear: () => {
      unload()
      setStopAfter(false)
      save({ queue: [] })
    },
    /** For a file that has left the library. */
    forget: (hash: string) => {
      // Runs from the end, so a removal does not shift the rows still to be checked: in abcdb, row
      // 4 goes before row 1.
      for (let row = get().queue.length - 1; row >= 0; row--) if (get().queue[row] === hash) removeAt(row)
    },
    setOutputDevice: ({ id, label }: AudioDevice) => {
      save({ sinkId: id, sinkLabel: id && label })
      element()
      void applySink()
    },
    /** At start, so that not even the first note of a macro's music comes from the laptop's speakers. */
    restoreOutput: async () => {
      if (!get().sinkId) return
      // The devices must be listed before a new element is made: creating it applies the output at
      // once, and with only the system output listed the chosen one would not be found.
      await refreshDevices()
      element()
    },
  }
  return { store, actions }
}

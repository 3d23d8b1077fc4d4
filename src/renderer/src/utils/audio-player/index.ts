// The window's one music player: read it with `useAudio`, drive it with `audioPlayer`.
import { useStore } from 'zustand'
import { recall, remember } from '../remembered.ts'
import { createAudioPlayer } from './player.ts'
import type { AudioState } from './state.ts'

export { type AudioDevice, findOutputDevice } from './devices.ts'
export { FADE_CHOICES, type RepeatMode } from './prefs.ts'
export { indexAfterEnd } from './queue.ts'
export type { AudioState }

const refusalListeners: Array<(hash: string) => void> = []

const { store, actions } = createAudioPlayer({
  // Without `crossOrigin`, the second byte range of a file can be refused.
  createElement: () => Object.assign(new Audio(), { preload: 'auto', crossOrigin: 'anonymous' }),
  deviceList: navigator.mediaDevices,
  storage: { recall, remember },
  refused: (hash) => refusalListeners.forEach((listener) => listener(hash)),
})

export const audioPlayer = {
  ...actions,
  getState: store.getState,
  onRefused: (listener: (hash: string) => void) => void refusalListeners.push(listener),
}

export const useAudio = <T>(select: (state: AudioState) => T): T => useStore(store, select)

import { serialQueue } from '../data/serial-queue.ts'
import { findOutputDevice, type ListedDevice, outputDevices } from './devices.ts'
import type { AudioState } from './state.ts'

export interface DeviceList extends Pick<EventTarget, 'addEventListener'> {
  enumerateDevices: () => Promise<ListedDevice[]>
}

export type RoutedElement = Partial<Pick<HTMLMediaElement, 'sinkId' | 'setSinkId'>>

interface RoutingDeps {
  get: () => AudioState
  set: (change: Partial<AudioState>) => void
  save: (change: Partial<AudioState>) => void
  element: () => RoutedElement | undefined
  deviceList: DeviceList | undefined
}

/** Keeps the music on the chosen output, and on the system output while that one is unplugged. */
export function createRouting({ get, set, save, element, deviceList }: RoutingDeps) {
  let watching = false
  const inTurn = serialQueue()

  const chosenOutput = () => findOutputDevice(get().devices, get().sinkId, get().sinkLabel)

  async function switchOutput(): Promise<void> {
    const player = element()
    if (!player?.setSinkId) return
    const { sinkId } = get()
    const found = chosenOutput()
    try {
      if (player.sinkId !== (found?.id ?? '')) await player.setSinkId(found?.id ?? '')
    } catch {
      // The device left after it was listed.
      await player.setSinkId('').catch(() => {})
      return set({ sinkAvailable: !sinkId })
    }
    set({ sinkAvailable: found !== null })
    // Unless the operator has chosen another one meanwhile.
    if (found && found.id !== sinkId && get().sinkId === sinkId) save({ sinkId: found.id })
  }

  /** One after another: the element reports its old output until a switch is over. */
  const applySink = () => inTurn(switchOutput)

  async function refreshDevices(): Promise<void> {
    if (!deviceList) return set({ sinkSupported: false })
    if (!watching) deviceList.addEventListener('devicechange', () => void refreshDevices())
    watching = true
    set({ devices: outputDevices(await deviceList.enumerateDevices().catch(() => [])) })
    if (element()) await applySink()
    else set({ sinkAvailable: chosenOutput() !== null })
  }

  return { applySink, refreshDevices }
}

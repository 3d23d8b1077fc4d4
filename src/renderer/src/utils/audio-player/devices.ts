export interface AudioDevice {
  /** Empty for the system output. */
  id: string
  /** Empty when the system gives no name. */
  label: string
}

export const SYSTEM_OUTPUT: AudioDevice = { id: '', label: '' }

/** Other names for a device that is listed anyway. An empty id is a device that the page may not use. */
const NOT_A_DEVICE = ['', 'default', 'communications']

export type ListedDevice = Pick<MediaDeviceInfo, 'kind' | 'deviceId' | 'label'>

export function outputDevices(list: readonly ListedDevice[]): AudioDevice[] {
  const devices = [SYSTEM_OUTPUT]
  for (const { kind, deviceId: id, label } of list) {
    if (kind !== 'audiooutput' || NOT_A_DEVICE.includes(id)) continue
    if (!devices.some((device) => device.id === id)) devices.push({ id, label })
  }
  return devices
}

/** Null while the chosen output is not connected. Ids can change from one run to the next, so the name counts too. */
export function findOutputDevice(
  devices: readonly AudioDevice[],
  sinkId: string,
  sinkLabel: string,
): AudioDevice | null {
  if (!sinkId) return SYSTEM_OUTPUT
  return (
    devices.find(({ id }) => id === sinkId) ??
    devices.find(({ id, label }) => id && sinkLabel && label === sinkLabel) ??
    null
  )
}

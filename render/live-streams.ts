import type { LiveSource } from '#core/slide.ts'

interface SharedStream {
  stream: Promise<MediaStream>
  views: number
  release?: ReturnType<typeof setTimeout>
}

/** Long enough for the next slide to take the same camera over; opening one takes seconds. */
const LINGER_MS = 1500

const streams = new Map<string, SharedStream>()

export const liveSourceKey = ({ deviceId = '', label }: LiveSource): string => `${deviceId}|${label}`

/** A device's id can change when it is plugged in elsewhere; then its name finds it. */
export async function findVideoInput({ deviceId, label }: LiveSource): Promise<string | undefined> {
  const devices = await navigator.mediaDevices.enumerateDevices()
  const inputs = devices.filter(({ kind }) => kind === 'videoinput')
  const input =
    inputs.find((each) => each.deviceId === deviceId) ?? inputs.find((each) => each.label === label)
  return input?.deviceId
}

async function openCamera(source: LiveSource): Promise<MediaStream> {
  const exact = await findVideoInput(source)
  if (exact === undefined) throw new Error('live-device-missing')
  return navigator.mediaDevices.getUserMedia({
    audio: false,
    video: { deviceId: { exact }, width: { ideal: 1920 }, height: { ideal: 1080 }, frameRate: { ideal: 30 } },
  })
}

/** The camera was unplugged, or another program took it. */
export function onStreamEnded(
  stream: MediaStream,
  listener: () => void,
  options?: AddEventListenerOptions,
): void {
  for (const track of stream.getTracks()) track.addEventListener('ended', listener, options)
}

function forget(key: string, shared: SharedStream): void {
  if (streams.get(key) === shared) streams.delete(key)
}

function share(key: string, source: LiveSource): SharedStream {
  const shared = { stream: openCamera(source), views: 0 }
  const lost = () => forget(key, shared)
  shared.stream.then((stream) => onStreamEnded(stream, lost), lost)
  streams.set(key, shared)
  return shared
}

function close(key: string, shared: SharedStream): void {
  forget(key, shared)
  shared.stream.then(
    (stream) => stream.getTracks().forEach((track) => track.stop()),
    () => {},
  )
}

/** All views of one camera in a page share one stream. */
export function acquireLiveStream(source: LiveSource): { stream: Promise<MediaStream>; release: () => void } {
  const key = liveSourceKey(source)
  const shared = streams.get(key) ?? share(key, source)
  clearTimeout(shared.release)
  shared.views++
  let held = true
  return {
    stream: shared.stream,
    release() {
      if (held && --shared.views === 0) shared.release = setTimeout(() => close(key, shared), LINGER_MS)
      held = false
    },
  }
}

// The LAN server as the window knows it. One state serves the popover and the settings, so that neither goes stale.
import { create } from 'zustand'
import {
  DEFAULT_REMOTE_PORT,
  isListenPort,
  type RemoteDevice,
  type RemoteDeviceScope,
  type RemoteServerStatus,
} from '#core/remote/server.ts'
import type { Translator } from '../../i18n.tsx'
import { setRemoteStatus } from '../../store/mirrors.ts'
import { persist } from '../../store/persist.ts'
import { getState } from '../../store/state.ts'
import { reportFailure } from '../../store/toasts.ts'

/**
 * Status stays null until the main process first answers, so readers must cope with its absence.
 */
export const useServer = create(() => ({
  status: null as RemoteServerStatus | null,
  devices: [] as RemoteDevice[],
  busy: false,
  /** What the error of a failed start is about. */
  attemptedPort: DEFAULT_REMOTE_PORT,
}))

/**
 * Number turns an empty field into 0 and "80a" into NaN, so isListenPort has to judge those as
 * well as ordinary numbers.
 */
export function parsePort(text: string): number | null {
  const port = Number(text)
  return isListenPort(port) ? port : null
}

export const pairingUrl = (base: string, scope: RemoteDeviceScope): string =>
  scope === 'stage' ? `${base}/stage` : base

/**
 * The error is matched by the system code inside its text, and any text without a known code gets
 * the generic message. The port should be the attempted one, as a failed start may concern a port
 * that differs from the stored one.
 */
export function remoteErrorText(t: Translator, error: string | undefined, port: number): string | null {
  if (!error) return null
  if (/EADDRINUSE/i.test(error)) return t('remoteControl.errorPortInUse', { port: String(port) })
  if (/EACCES|EPERM/i.test(error)) return t('remoteControl.errorPermission')
  return t(/EADDRNOTAVAIL/i.test(error) ? 'remoteControl.errorAddress' : 'remoteControl.errorGeneric')
}

/**
 * Both stores are written together: the PIN, the LAN flag and the error are read from this one,
 * while the enabled flag, port and URLs are read from the main store.
 */
function apply(status: RemoteServerStatus): void {
  useServer.setState({ status })
  setRemoteStatus(status)
}

const setDevices = (devices: RemoteDevice[]) => useServer.setState({ devices })
/**
 * Background reads fail silently and leave the last state in place; a polled request would
 * otherwise raise a toast at every round.
 */
const keepWhatIsShown = () => undefined
const failed = (error: unknown) => reportFailure('[remote] request failed', error, 'errors.actionFailed')

export const refreshStatus = (): void => void window.api.remoteStatus().then(apply, keepWhatIsShown)
export const refreshDevices = (): void =>
  void window.api.remoteListDevices().then(setDevices, keepWhatIsShown)

export function followDevices(): void {
  // The event brings only the status, so the device list is fetched separately. No unsubscribe is
  // kept, so this is meant to be called once for the window.
  window.api.onRemoteDevicesChanged((status) => {
    apply(status)
    refreshDevices()
  })
}

/** One at a time: what is asked for meanwhile is dropped. */
function change(work: () => Promise<unknown>): void {
  // The flag is checked and set without a wait in between, so two clicks in a row cannot both
  // pass.
  if (useServer.getState().busy) return
  useServer.setState({ busy: true, attemptedPort: getState().remotePort })
  // The catch comes before the finally, so a failed request is reported and the controls are still
  // released.
  void work()
    .catch(failed)
    .finally(() => useServer.setState({ busy: false }))
}

async function start(port: number): Promise<void> {
  useServer.setState({ attemptedPort: port })
  const status = await window.api.remoteStart(port)
  // The requested port replaces whatever port the status carries, so the store and the settings
  // saved next agree.
  apply({ ...status, port })
  // Enabled is taken from the answer: a start that answers with enabled false is stored as off,
  // though its port is kept.
  await persist(window.api.saveSettings({ remoteEnabled: status.enabled, remotePort: port }))
}

async function stop(): Promise<void> {
  apply(await window.api.remoteStop())
  await persist(window.api.saveSettings({ remoteEnabled: false, remotePort: getState().remotePort }))
}

export const startServer = (port: number): void => change(() => start(port))
export const stopServer = (): void => change(stop)

/** The main process restarts a running server. */
export const setLan = (lan: boolean): void => change(() => window.api.remoteSetLan(lan).then(apply))

export function connectPhone(port: number): void {
  change(async () => {
    // Read before the LAN request, whose answer passes through apply and may change the stored
    // flag.
    const wasOn = getState().remoteEnabled
    // An unknown status counts as LAN off, so the request is made then too. A server that was
    // already on needs no start afterwards.
    if (!useServer.getState().status?.lan) apply(await window.api.remoteSetLan(true))
    if (!wasOn) await start(port)
  })
}

export function savePort(port: number): void {
  // The port of a running server is left alone here; a new one goes through startServer.
  if (getState().remoteEnabled || port === getState().remotePort) return
  setRemoteStatus({ enabled: false, port, urls: [] })
  void persist(window.api.saveSettings({ remotePort: port }))
}

/**
 * New PINs and revocations bypass the busy guard, so they are not dropped while a start or stop is
 * under way.
 */
export const newPin = (scope?: RemoteDeviceScope): void =>
  void window.api.remoteNewPin(scope).then(apply, failed)
export const revoke = (id: string): void => void window.api.remoteRevokeDevice(id).then(setDevices, failed)

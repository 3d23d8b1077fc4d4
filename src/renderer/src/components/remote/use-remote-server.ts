import { useEffect } from 'react'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { useTypedText } from '../../utils/hooks/use-typed-text.ts'
import { parsePort, refreshDevices, refreshStatus, remoteErrorText, useServer } from './server.ts'

/** Wrong guesses replace the PIN without a word to the window. */
const PIN_POLL_MS = 15_000

/** For a view that is mounted while it is shown: it reads the status and the devices afresh. */
export function useRemoteServer(pollPin = false) {
  const t = useT()
  const enabled = useStore((state) => state.remoteEnabled)
  const port = useStore((state) => state.remotePort)
  const urls = useStore((state) => state.remoteUrls)
  const { status, devices, busy, attemptedPort } = useServer()
  const { text: portText, type, drop } = useTypedText(String(port))
  if (enabled && portText !== String(port)) drop()

  useEffect(() => {
    refreshStatus()
    refreshDevices()
  }, [])

  useEffect(() => {
    if (!pollPin || !enabled) return
    // Without an expiry, the server was started from elsewhere and its PIN is not known yet.
    const expiry = setTimeout(refreshStatus, (status?.pinExpiresAt ?? 0) - Date.now())
    const poll = setInterval(refreshStatus, PIN_POLL_MS)
    return () => {
      clearTimeout(expiry)
      clearInterval(poll)
    }
  }, [pollPin, enabled, status])

  return {
    enabled,
    port,
    urls,
    devices,
    busy,
    lan: status?.lan === true,
    pin: enabled ? status?.pin : undefined,
    pinScope: status?.pinScope ?? 'control',
    error: remoteErrorText(t, status?.error, attemptedPort),
    portText,
    setPortText: (text: string) => type(text),
    /** Null while the field holds no port. */
    typedPort: parsePort(portText),
  }
}

export type RemoteServerControls = ReturnType<typeof useRemoteServer>

/*
 * Trades a PIN and a device name for a token. A submit checks the digits on the spot, posts them
 * to `/pair` and passes the resulting pairing to the parent, which has to keep the token. A
 * failure travels as the key of a text, so what `pair` answers also selects the message under the
 * button.
 */
import { type SyntheticEvent, useState } from 'react'
import { BRAND_ICON_URL } from '#core/brand/icon.ts'
import { MAX_DEVICE_NAME, PIN_LENGTH, type RemoteDeviceScope } from '#core/remote/server.ts'
import type { SharedTexts } from '#i18n/lan-texts.ts'
import { postJson } from './connection.ts'

export interface Pairing {
  token: string
  scope: RemoteDeviceScope
}

interface PairingFormProps {
  texts: SharedTexts
  /** It stays mounted, so that the device's name is still there at the next pairing. */
  hidden: boolean
  /**
   * Shows its text only while the form has no failure of its own to report.
   */
  expired: boolean
  scope?: RemoteDeviceScope
  onPaired: (pairing: Pairing) => void
}

const PIN_RE = new RegExp(`^[0-9]{${PIN_LENGTH}}$`)

/** Answers the pairing, or the name of the text that says why there is none. */
async function pair(body: object): Promise<Pairing | keyof SharedTexts> {
  // Covers the parsing as well as the request: an answer whose body is not JSON ends as
  // 'connFailed' whatever its status, because the status is looked at afterwards.
  try {
    const response = await fetch('/pair', { ...postJson(body), cache: 'no-store' })
    const answer = (await response.json()) as Pairing & { error?: string }
    if (response.ok) return answer
    if (response.status === 429) return 'tooMany'
    return answer.error === 'pin_expired' ? 'pinExpired' : 'pinWrong'
  } catch {
    return 'connFailed'
  }
}

export function PairingForm({ texts, hidden, expired, scope, onPaired }: PairingFormProps) {
  const [pin, setPin] = useState('')
  const [name, setName] = useState('')
  const [failure, setFailure] = useState<keyof SharedTexts | null>(null)
  const [busy, setBusy] = useState(false)

  async function submit(event: SyntheticEvent): Promise<void> {
    event.preventDefault()
    // A second tap would spend a guess against the PIN that the first one has just replaced.
    if (busy) return
    // The field limits the length but not the characters, so letters or too few digits stop here
    // and cost no request.
    if (!PIN_RE.test(pin.trim())) return setFailure('pinDigits')
    setBusy(true)
    // `pair` catches its own errors and does not reject, so `busy` is released on the next line in
    // every case.
    const outcome = await pair({ pin: pin.trim(), name: name.trim() || texts.defaultDevice, scope })
    setBusy(false)
    // A string is a failure, an object a pairing. After a failure the typed PIN stays in its
    // field; after a success it is emptied, or it would still be there at the next pairing.
    if (typeof outcome === 'string') return setFailure(outcome)
    setFailure(null)
    setPin('')
    onPaired(outcome)
  }

  // Stands below the hooks because React needs the same hooks at every render, hidden or not.
  if (hidden) return null
  return (
    <main className="pairing">
      <form onSubmit={(event) => void submit(event)}>
        <img src={BRAND_ICON_URL} alt="" width={56} height={56} />
        <h1>{texts.pairTitle}</h1>
        <p id="pair-body">{texts.pairBody}</p>
        <input
          className="field pin"
          aria-labelledby="pair-body"
          inputMode="numeric"
          autoComplete="one-time-code"
          maxLength={PIN_LENGTH}
          placeholder="000000"
          value={pin}
          onChange={(event) => setPin(event.target.value)}
        />
        <input
          className="field"
          aria-label={texts.deviceName}
          maxLength={MAX_DEVICE_NAME}
          placeholder={texts.deviceName}
          value={name}
          onChange={(event) => setName(event.target.value)}
        />
        <button className="button primary" aria-disabled={busy}>
          {texts.pair}
        </button>
        <p role="alert" className="failure">
          {failure ? texts[failure] : expired && texts.pairExpired}
        </p>
      </form>
    </main>
  )
}

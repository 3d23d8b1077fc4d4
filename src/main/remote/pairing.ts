/*
 * Trades a PIN for a device token. A request passes the rate limit, the body and scope checks and
 * then the PIN, before the device is added and the token sent back.
 */
import { MINUTE_MS } from '#core/day.ts'
import { asRecord } from '#core/parse.ts'
import { isDeviceScope, type RemoteDeviceScope } from '#core/remote/server.ts'
import type { RemoteDeps } from './deps.ts'
import { generateDeviceToken, hashToken } from './device-token.ts'
import { type Exchange, limiterKey, sendError, sendJson } from './exchange.ts'
import type { PinManager } from './pin.ts'
import { RateLimiter } from './rate-limiter.ts'
import { readJson } from './read-json.ts'

const PAIRINGS_PER_MINUTE = 10

/** A device may ask for less than its PIN grants, never for more. */
export const pairingScope = (pinScope: RemoteDeviceScope, requested?: RemoteDeviceScope): RemoteDeviceScope =>
  pinScope === 'stage' || requested === 'stage' ? 'stage' : 'control'

export function pairingRoute(deps: RemoteDeps, pin: PinManager): (exchange: Exchange) => Promise<void> {
  const limiter = new RateLimiter(PAIRINGS_PER_MINUTE, MINUTE_MS, deps.now)

  return async (exchange) => {
    const { response, ip } = exchange
    if (!limiter.hit(limiterKey(exchange))) return sendError(response, 'rate_limited')
    const json = await readJson(exchange)
    if (!json) return
    const { pin: guess, name, scope } = asRecord(json.body)
    // Checked before the PIN, so a request with a bad scope costs neither a guess nor the PIN
    // itself.
    if (scope !== undefined && !isDeviceScope(scope)) return sendError(response, 'invalid_scope')

    const check = pin.verify(guess)
    if (check !== 'ok') return sendError(response, `pin_${check}`)

    const token = generateDeviceToken()
    // The successful verify has already replaced the PIN, but rotation keeps the scope, so this
    // still reads what the used PIN granted.
    const granted = pairingScope(pin.scope, scope)
    // The device is added with the token's hash; the token itself goes out once, in the reply
    // below.
    const device = deps.addDevice(typeof name === 'string' ? name : 'Device', hashToken(token), ip, granted)
    deps.onDevicesChanged()
    sendJson(response, { token, deviceId: device.id, name: device.name, scope: device.scope })
  }
}

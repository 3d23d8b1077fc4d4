// Paired phones and API keys. Only the hash of a token is stored; a revoked device keeps its row.
import { randomUUID } from 'node:crypto'
import { oneOf } from '#core/parse.ts'
import {
  MAX_DEVICE_NAME,
  REMOTE_DEVICE_SCOPES,
  type RemoteDevice,
  type RemoteDeviceScope,
} from '#core/remote/server.ts'
import { assertId } from '../../security/guards.ts'
import { asText, now } from '../cells.ts'
import type { Sql } from '../sql.ts'

// oxlint-disable-next-line no-control-regex -- they are what is removed
const CONTROL_CHARACTERS = /[\u0000-\u001f]/g

/**
 * Revoked devices are left out. The rowid settles the order of devices added at the same instant.
 */
export function listDevices(sql: Sql): RemoteDevice[] {
  return sql.records(
    `SELECT id, name, scope, created_at AS createdAt, last_seen_at AS lastSeenAt, last_ip AS lastIp
     FROM remote_devices WHERE revoked_at IS NULL ORDER BY created_at, rowid`,
  )
}

/**
 * Takes the hash of the token, and the returned record does not contain it.
 */
export function addDevice(
  sql: Sql,
  name: unknown,
  tokenHash: string,
  ip: string | null,
  scope: RemoteDeviceScope = 'control',
): RemoteDevice {
  const time = now()
  // The order of the steps on the name matters. Control characters go first, so they use up none
  // of the allowed length. The cut may split a surrogate pair, and toWellFormed then replaces the
  // lone half. A name left empty becomes 'Device'.
  const device = {
    id: randomUUID(),
    name: asText(name).replace(CONTROL_CHARACTERS, '').slice(0, MAX_DEVICE_NAME).toWellFormed() || 'Device',
    scope: oneOf(REMOTE_DEVICE_SCOPES, scope, 'control'),
    createdAt: time,
    lastSeenAt: time,
    lastIp: ip,
  }
  sql.run(
    `INSERT INTO remote_devices (id, name, scope, token_hash, last_ip, created_at, last_seen_at)
     VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?6)`,
    device.id,
    device.name,
    device.scope,
    tokenHash,
    ip,
    time,
  )
  return device
}

/**
 * Null for an unknown hash and for a revoked device alike, so revoking takes effect at the next
 * lookup.
 */
export function findDeviceByTokenHash(
  sql: Sql,
  tokenHash: string,
): Pick<RemoteDevice, 'id' | 'scope'> | null {
  const [device] = sql.records<Pick<RemoteDevice, 'id' | 'scope'>>(
    'SELECT id, scope FROM remote_devices WHERE token_hash = ? AND revoked_at IS NULL',
    tokenHash,
  )
  return device ?? null
}

export function touchDevice(sql: Sql, id: string, ip: string | null): void {
  sql.run('UPDATE remote_devices SET last_seen_at = ?, last_ip = ? WHERE id = ?', now(), ip, id)
}

/**
 * Ends in its WHERE clause so that revokeDevice can append a condition. Rows already revoked are
 * passed over and keep their first time of revocation.
 */
const REVOKE = 'UPDATE remote_devices SET revoked_at = ? WHERE revoked_at IS NULL'

export function revokeDevice(sql: Sql, id: string): void {
  sql.run(`${REVOKE} AND id = ?`, now(), assertId(id, 'device id'))
}

export function revokeAllDevices(sql: Sql): void {
  sql.run(REVOKE, now())
}

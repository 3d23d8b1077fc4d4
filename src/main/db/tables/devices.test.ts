/*
 * Follows two paired devices through adding, lookup by token hash, touching and revoking, and
 * checks that a revoked one disappears from both the list and the lookup.
 */
import { expect, test } from 'vitest'
import { openTestLibrary } from '../library.fixture.ts'

test('a device is found by its token until it is revoked', () => {
  const { repo } = openTestLibrary()
  // Nothing is left of this name once control characters are removed, so it falls back to
  // 'Device'.
  const phone = repo.addDevice('\0\n', 'one', null)
  const stage = repo.addDevice('x'.repeat(80), 'two', '10.0.0.2', 'stage')
  expect([phone.name, phone.scope, stage.name]).toEqual(['Device', 'control', 'x'.repeat(60)])
  expect(repo.listDevices()).toStrictEqual([phone, stage])
  expect(repo.findDeviceByTokenHash('two')).toEqual({ id: stage.id, scope: 'stage' })

  repo.revokeDevice(stage.id)
  repo.touchDevice(phone.id, '10.0.0.1')
  expect(repo.findDeviceByTokenHash('two')).toBeNull()
  expect(repo.listDevices()).toMatchObject([{ id: phone.id, lastIp: '10.0.0.1' }])
  repo.revokeAllDevices()
  expect(repo.findDeviceByTokenHash('one')).toBeNull()
})

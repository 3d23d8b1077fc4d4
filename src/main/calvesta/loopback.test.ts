import { expect, onTestFinished, test } from 'vitest'
import { LoopbackReceiver } from './loopback.ts'
import { PAGES } from './service.fixture.ts'

async function listening(): Promise<LoopbackReceiver> {
  const receiver = new LoopbackReceiver('secret', PAGES)
  onTestFinished(() => receiver.close())
  await receiver.listen()
  return receiver
}

test('only a GET of the callback with the right state ends the wait', async () => {
  const receiver = await listening()
  const ask = async (path: string, method = 'GET') =>
    (await fetch(`http://127.0.0.1:${receiver.port}${path}`, { method })).status
  expect(await ask('/callback?state=secret&code=posted', 'POST')).toBe(404)
  expect(await ask('/other?state=secret&code=other')).toBe(404)
  expect(await ask('/callback?code=stateless')).toBe(400)
  expect(await ask('/callback?state=secrets&error=forged')).toBe(400)
  expect(await ask('/callback?state=secret&code=real')).toBe(200)
  receiver.cancel()
  expect(await receiver.wait()).toEqual({ code: 'real' })
})

test.each<[string, (receiver: LoopbackReceiver) => unknown]>([
  ['no-code', ({ redirectUri }) => fetch(`${redirectUri}?state=secret&code=`)],
  ['cancelled', (receiver) => receiver.cancel()],
  ['timeout', () => {}],
])('a wait fails with %s, and the port is given up', async (code, before) => {
  const receiver = await listening()
  await before(receiver)
  await expect(receiver.wait(1)).rejects.toMatchObject({ code })
  await expect
    .poll(() => fetch(receiver.redirectUri).catch(() => 'closed'), { timeout: 10_000 })
    .toBe('closed')
})

/*
 * Tests how DeepLinks holds a link until program, page and cloud are ready, with plain objects in
 * place of the window and the cloud. The tests change their state by hand and then call
 * received(), which nudges the waiting link and reports what the page got.
 */
import { setImmediate as settle } from 'node:timers/promises'
import { expect, test, vi } from 'vitest'
import type { CalvestaOpenResult, CalvestaStatus } from '#core/calvesta/status.ts'
import { DeepLinks } from './deep-links.ts'

const link = (plan: string) => `calvesta-orvanta://open?church=grace&plan=${plan}`

function setUp(started = true) {
  const operator = { rendererReady: started, open: vi.fn(), bringToFront: vi.fn(), notify: vi.fn() }
  const cloud = {
    state: 'connected' as CalvestaStatus['state'],
    // Reads the state at each call, so a test can change `cloud.state` after DeepLinks has been
    // built.
    getStatus: () => ({ state: cloud.state }) as CalvestaStatus,
    openPlan: async (title: string): Promise<CalvestaOpenResult> =>
      cloud.state === 'connected' ? { ok: true, items: [], title } : { ok: false, error: 'not-connected' },
  }
  const links = new DeepLinks({ operator, cloud: () => cloud })
  if (started) void links.appIsReady(Promise.resolve())
  /** What the page has received since the last look, after giving a waiting link its chance. */
  async function received() {
    links.processDeepLink()
    await settle()
    // splice empties the record, so the next look reports only newer events.
    const events = operator.notify.mock.calls.splice(0) as [string, { result: CalvestaOpenResult }][]
    return events.map(([, { result }]) => (result.ok ? result.title : result.error))
  }
  return { operator, cloud, links, received }
}

test('the newest valid link waits until everything is up, and is delivered once', async () => {
  const { operator, cloud, links, received } = setUp(false)
  // The bad plan and the missing link must not push out `new`, which itself replaced `old`.
  for (const raw of [link('old'), link('new'), link('../bad'), undefined]) links.deliverDeepLink(raw)
  expect(operator.open).not.toHaveBeenCalled()
  cloud.state = 'connecting'
  const cloudStart = Promise.withResolvers<void>()
  void links.appIsReady(cloudStart.promise)
  // Neither a ready page nor the end of the cloud's start is enough while the state is still
  // `connecting`, and a rejected start must not lose the link.
  for (const step of [() => (operator.rendererReady = true), () => cloudStart.reject(new Error('offline'))]) {
    step()
    expect(await received()).toEqual([])
  }
  cloud.state = 'connected'
  expect(await received()).toEqual(['new'])
  expect(await received()).toEqual([])
})

test('a link comes again after the sign-in, and in the next window when its own has closed', async () => {
  const { operator, cloud, links, received } = setUp()
  cloud.state = 'disconnected'
  links.deliverDeepLink(link('sunday'))
  expect(await received()).toEqual(['not-connected'])

  cloud.state = 'connected'
  links.processDeepLink()
  // The page goes away before the result can be delivered, so the link must wait for the next
  // page.
  operator.rendererReady = false
  expect(await received()).toEqual([])
  operator.rendererReady = true
  expect(await received()).toEqual(['sunday'])
})

test.each([true, false])(
  'a second launch without a link opens the window if the program is ready: %s',
  (ready) => {
    const { operator, links } = setUp(ready)
    links.secondLaunch(['orvanta'])
    expect(operator.open).toHaveBeenCalledTimes(Number(ready))
  },
)

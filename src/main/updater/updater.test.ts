/*
 * Drives the real Updater against a fake service under fake timers, with the clock starting at 0
 * so that times read as minutes. setUp gives a test a service whose `offer` decides the answer of
 * a check, and a `world` whose channel and live state the updater reads through callbacks. The
 * tests then advance time, emit service events, and compare the status and the minutes at which
 * the feed was asked.
 */
import { EventEmitter } from 'node:events'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { MANUAL_DOWNLOAD_URL, UPDATE_BASE_URL } from '#core/brand/product.ts'
import type { UpdateChannel } from '#core/updates/updater.ts'
import type { UpdateInfoLike, UpdaterBackend } from './backend.ts'
import { type UpdateEnv, updatesSupported } from './supported.ts'
import { Updater, type UpdaterOptions } from './updater.ts'

const MINUTE = 60_000
const RELEASE = { version: '2.0.0', releaseNotes: ' Faster ', releaseDate: '2030-01-01' }

/**
 * The four flags start as the opposite of what a beta check must leave, so a match proves that the
 * updater set them.
 */
class FakeService extends EventEmitter implements UpdaterBackend {
  autoDownload = true
  autoInstallOnAppQuit = false
  allowDowngrade = true
  allowPrerelease = false
  /** What the feed holds. */
  offer: UpdateInfoLike | Error | null = null
  /**
   * While set and unresolved, it holds a check between its `checking-for-update` event and its
   * answer.
   */
  answering: Promise<void> | undefined
  feed: { url: string } | undefined
  readonly checks: { minute: number; url: string | undefined }[] = []
  downloadUpdate = vi.fn(() => Promise.resolve())
  hasDownload = () => true
  quitAndInstall = vi.fn()
  setFeedURL = (feed: { url: string }) => void (this.feed = feed)

  async checkForUpdates(): Promise<void> {
    this.checks.push({ minute: Date.now() / MINUTE, url: this.feed?.url })
    this.emit('checking-for-update')
    await this.answering
    if (this.offer instanceof Error) return this.fail(this.offer)
    this.emit(this.offer ? 'update-available' : 'update-not-available', this.offer)
  }

  /**
   * Emits first and rejects after, as UpdaterBackend describes, so a failure counted twice would
   * shift the retry times.
   */
  fail(error: Error): Promise<never> {
    this.emit('error', error)
    return Promise.reject(error)
  }
}

function setUp(options?: Partial<UpdaterOptions>) {
  const service = new FakeService()
  const world = { channel: 'stable' as UpdateChannel, isLive: false }
  const backend = vi.fn(() => Promise.resolve(service))
  const notify = vi.fn()
  const updater = new Updater({
    enabled: true,
    offerManualDownload: true,
    currentVersion: '1.0.0',
    channel: () => world.channel,
    isLive: () => world.isLive,
    notify,
    backend,
    ...options,
  })
  return { updater, service, world, backend, notify, minutes: () => service.checks.map((it) => it.minute) }
}

const pass = (minutes: number) => vi.advanceTimersByTimeAsync(minutes * MINUTE)

// The fake clock must be in place before an Updater is built, since its constructor keeps a
// reference to `Date.now`.
beforeEach(() => void vi.useFakeTimers({ now: 0 }))
afterEach(() => void vi.useRealTimers())

test.for<[Partial<UpdateEnv>, boolean]>([
  [{}, true],
  [{ isPackaged: false }, false],
  [{ isDev: true }, false],
  [{ platform: 'win32', disabled: '1' }, false],
  [{ platform: 'win32', disabled: '0' }, true],
  [{ platform: 'linux', appImage: '' }, false],
  [{ platform: 'linux', appImage: '/opt/orvanta.AppImage' }, true],
])('a packaged copy with %j updates itself: %s', ([env, supported]) => {
  expect(updatesSupported({ isPackaged: true, isDev: false, platform: 'darwin', ...env })).toBe(supported)
})

test('a disabled updater never loads the service, but follows the channel and "What\'s new"', async () => {
  const { updater, world, backend, notify } = setUp({ enabled: false, justUpdatedFrom: '0.9.0' })
  expect(updater.status.justUpdatedFrom).toBe('0.9.0')
  updater.start()
  world.channel = 'beta'
  updater.channelChanged()
  updater.whatsNewSeen()
  const status = {
    state: 'disabled',
    channel: 'beta',
    currentVersion: '1.0.0',
    manualUrl: MANUAL_DOWNLOAD_URL,
  }
  // toStrictEqual also rejects fields that are present but undefined, so `justUpdatedFrom` must be
  // gone and not just emptied.
  expect(await updater.check()).toStrictEqual(status)
  expect(notify).toHaveBeenLastCalledWith(status)
  expect([updater.install(), vi.getTimerCount(), backend.mock.calls.length]).toEqual([false, 0, 0])
  expect(setUp({ enabled: false, offerManualDownload: false }).updater.status.manualUrl).toBeUndefined()
})

test('it checks at the start, every six hours and on waking after an hour, until it is stopped', async () => {
  const { updater, service, backend, minutes } = setUp({ channel: () => 'beta' })
  expect(backend).not.toHaveBeenCalled()
  updater.start()
  updater.start()
  await pass(59)
  updater.resumed()
  await pass(2)
  updater.resumed()
  await pass(300)
  updater.stop()
  await pass(1000)
  updater.resumed()
  await pass(0)
  // Waking at 59 minutes is too early, at 61 it checks, and the interval that began at 0 still
  // fires at 360. After stop() neither time nor waking brings a check, and the second start()
  // added none.
  expect(minutes()).toEqual([0, 61, 360])
  expect(backend).toHaveBeenCalledOnce()
  expect(service).toMatchObject({
    feed: { provider: 'generic', url: `${UPDATE_BASE_URL}/beta`, channel: 'beta' },
    allowPrerelease: true,
    allowDowngrade: false,
    autoDownload: false,
    autoInstallOnAppQuit: true,
  })
})

test('a version found while live waits, downloads off air, and keeps its notes to the end', async () => {
  const { updater, service, world } = setUp()
  service.offer = RELEASE
  world.isLive = true
  expect(await updater.check()).toMatchObject({ state: 'available', deferred: true, version: '2.0.0' })
  // Checks while deferred return the status at once, so the feed count below stays at 1.
  await updater.check()
  updater.liveChanged(true)
  expect(service.downloadUpdate).not.toHaveBeenCalled()

  world.isLive = false
  updater.liveChanged(false)
  expect(updater.status).toMatchObject({ state: 'downloading', percent: 0 })
  expect(updater.status).not.toHaveProperty('deferred')
  service.emit('download-progress', { percent: 41.7 })
  expect([(await updater.check()).percent, updater.install()]).toEqual([42, false])

  // This event has only the version, so notes and date must come from the status that the first
  // event filled.
  service.emit('update-downloaded', { version: '2.0.0' })
  expect(await updater.check()).toMatchObject({ ...RELEASE, state: 'downloaded', releaseNotes: 'Faster' })
  expect([service.checks.length, service.downloadUpdate.mock.calls.length]).toEqual([1, 1])
  updater.stop()
  expect(updater.install()).toBe(true)
  expect(service.quitAndInstall).toHaveBeenCalledExactlyOnceWith(false, true)

  // The refusal comes as an event during the call; install() sees the failure count rise and
  // answers false.
  service.quitAndInstall.mockImplementation(() => service.emit('error', new Error('Read-only file system')))
  expect(updater.install()).toBe(false)
})

const FAILURES: Record<string, (service: FakeService) => unknown> = {
  check: (service) => (service.offer = new Error('offline')),
  download: (service) => service.downloadUpdate.mockImplementation(() => service.fail(new Error('checksum'))),
  'start of a download': (service) =>
    service.downloadUpdate.mockImplementation(() => {
      // Throws without an event, so only the catch in #download can report it.
      throw new Error('no checksum')
    }),
}

test.for(Object.entries(FAILURES))(
  'a failing %s is retried ever later, then left to the operator',
  async ([, fail]) => {
    const { updater, service, minutes } = setUp()
    service.offer = RELEASE
    fail(service)
    updater.start()
    await pass(44)
    expect([updater.status.state, updater.status.manualUrl]).toEqual(['error', undefined])
    await pass(1)
    expect(updater.status.manualUrl).toBe(MANUAL_DOWNLOAD_URL)
    await pass(1000)
    // Delays double from 15 minutes, which gives 0, 15, 45, 105 and 225. The fifth delay would end
    // at 465, but the periodic check at 360 cancels it; after that sixth failure the delay of 480
    // exceeds the interval, so only 720 follows.
    expect(minutes()).toEqual([0, 15, 45, 105, 225, 360, 720])

    // A different version is a fresh start: the error, the manual link and the notes of 2.0.0 must
    // all be gone, which the exact key list shows.
    service.offer = { version: '2.0.1' }
    service.downloadUpdate.mockResolvedValue()
    expect(Object.keys(await updater.check()).toSorted()).toEqual([
      'channel',
      'currentVersion',
      'lastCheckedAt',
      'percent',
      'state',
      'version',
    ])
  },
)

test.for<[string, string | undefined]>([
  ['offline', undefined],
  ['Code signature at URL did not pass', MANUAL_DOWNLOAD_URL],
  ['The signature of\nthe file is not valid', MANUAL_DOWNLOAD_URL],
  ['New version is NOT SIGNED by the owner', MANUAL_DOWNLOAD_URL],
])('one failure before the start: %j', async ([error, manualUrl]) => {
  // start() is not called here, so a failure sets no retry timer. A signature message brings the
  // link at the first failure, also when a line break splits it.
  const { updater, service } = setUp()
  service.offer = new Error(error)
  const status = await updater.check()
  expect([status.error, status.manualUrl, vi.getTimerCount()]).toEqual([error, manualUrl, 0])
  service.offer = null
  expect(await updater.check()).not.toHaveProperty('manualUrl')
})

test('a new channel is checked after the check that is running, and the same channel is not', async () => {
  const { updater, service, world } = setUp()
  const answer = Promise.withResolvers<void>()
  service.answering = answer.promise
  updater.start()
  await pass(0)
  world.channel = 'beta'
  updater.channelChanged()
  // Joins the running check on the old feed and so adds no entry to `checks`.
  void updater.check()
  await pass(1)
  answer.resolve()
  await pass(1)
  updater.channelChanged()
  await pass(1)
  expect(service.checks).toEqual([
    { minute: 0, url: `${UPDATE_BASE_URL}/stable` },
    { minute: 1, url: `${UPDATE_BASE_URL}/beta` },
  ])
  expect(updater.status).toMatchObject({ state: 'not-available', channel: 'beta' })
})

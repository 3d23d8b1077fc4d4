/*
 * Turns the events of the auto-update service into one status object and decides when the service
 * is asked. start(), the interval, waking, a channel change and a retry all lead to check(), which
 * loads the service once and asks the feed; the answers come back as events, whose handlers move
 * the status on and start the download. Later changes of the status go through #change, which
 * stores it and then notifies. Failures are counted until a success, and that count sets both the
 * retry delay and the moment when a manual download is offered.
 */
import { MANUAL_DOWNLOAD_URL, UPDATE_BASE_URL } from '#core/brand/product.ts'
import { HOUR_MS } from '#core/day.ts'
import { clamp } from '#core/numbers.ts'
import { compact } from '#core/parse.ts'
import { normalizeReleaseNotes } from '#core/updates/release-notes.ts'
import type { UpdateChannel, UpdaterStatus } from '#core/updates/updater.ts'
import { messageOf } from '../support/message-of.ts'
import type { UpdateInfoLike, UpdaterBackend } from './backend.ts'

export const UPDATE_CHECK_INTERVAL_MS = 6 * HOUR_MS
export const UPDATE_RETRY_MIN_MS = 15 * 60_000
export const UPDATE_RESUME_MIN_AGE_MS = HOUR_MS
export const UPDATE_FAILURES_FOR_MANUAL = 3

/** macOS refuses to update a copy that is unsigned or signed differently. No retry will mend that. */
const SIGNATURE_ERROR_RE = /code ?signature|signature.*(valid|verif)|not signed/is

type Timers = Pick<typeof globalThis, 'setInterval' | 'clearInterval' | 'setTimeout' | 'clearTimeout'>
/** `undefined` removes a field. */
type StatusChange = { [Field in keyof UpdaterStatus]?: UpdaterStatus[Field] | undefined }

export interface UpdaterOptions {
  enabled: boolean
  offerManualDownload: boolean
  currentVersion: string
  buildCommit?: string | undefined
  justUpdatedFrom?: string | undefined
  channel: () => UpdateChannel
  isLive?: () => boolean
  notify: (status: UpdaterStatus) => void
  /** Called at most once, for the first check. */
  backend: () => Promise<UpdaterBackend>
  now?: () => number
  timers?: Timers
}

/** When to check, download and install. A download never starts while the show is live. */
export class Updater {
  readonly #options: UpdaterOptions
  readonly #timers: Timers
  readonly #now: () => number
  #status: UpdaterStatus
  #loading: Promise<UpdaterBackend> | undefined
  #backend: UpdaterBackend | undefined
  #runningCheck: Promise<void> | undefined
  /**
   * Set between start() and stop(); it also tells resumed() and #failed whether they may act on
   * their own.
   */
  #periodic: NodeJS.Timeout | undefined
  #retry: NodeJS.Timeout | undefined
  #failures = 0
  /** The version whose download failed last. */
  #failedVersion: string | undefined

  constructor(options: UpdaterOptions) {
    this.#options = options
    this.#timers = options.timers ?? globalThis
    this.#now = options.now ?? Date.now
    this.#status = compact({
      state: options.enabled ? 'idle' : 'disabled',
      channel: options.channel(),
      currentVersion: options.currentVersion,
      buildCommit: options.buildCommit || undefined,
      justUpdatedFrom: options.justUpdatedFrom || undefined,
      manualUrl: !options.enabled && options.offerManualDownload ? MANUAL_DOWNLOAD_URL : undefined,
    })
  }

  get status(): UpdaterStatus {
    return this.#status
  }

  start(): void {
    if (!this.#options.enabled || this.#periodic) return
    void this.check()
    this.#periodic = this.#timers.setInterval(() => void this.check(), UPDATE_CHECK_INTERVAL_MS)
  }

  /**
   * Ends the checks that come by themselves. A check or download under way goes on, and check()
   * and install() still work when called.
   */
  stop(): void {
    this.#timers.clearInterval(this.#periodic)
    this.#periodic = undefined
    this.#cancelRetry()
  }

  channelChanged(): void {
    const channel = this.#options.channel()
    if (channel === this.#status.channel) return
    // Stored first, because #askFeed takes the channel from the status.
    this.#change({ channel })
    // A check that is running reads the old feed, and a new one would only join it.
    void Promise.resolve(this.#runningCheck).then(() => this.check())
  }

  liveChanged(isLive: boolean): void {
    if (!isLive && this.#status.state === 'available' && this.#status.deferred) void this.#download()
  }

  resumed(): void {
    // Without an earlier check the age runs from 1970, so it is large enough; a failed check
    // counts as a check too.
    const age = this.#now() - new Date(this.#status.lastCheckedAt ?? 0).getTime()
    if (this.#periodic && age >= UPDATE_RESUME_MIN_AGE_MS) void this.check()
  }

  whatsNewSeen(): void {
    if (this.#status.justUpdatedFrom) this.#change({ justUpdatedFrom: undefined })
  }

  /** Never rejects: a failure is in the status. */
  async check(): Promise<UpdaterStatus> {
    const { state, deferred } = this.#status
    if (state === 'disabled' || state === 'downloading' || state === 'downloaded' || deferred)
      return this.#status
    this.#cancelRetry()
    // Callers that overlap share one request. The promise kept is the one after `finally`, so
    // whoever waits for it finds the field empty and can start a new check.
    this.#runningCheck ??= this.#askFeed().finally(() => (this.#runningCheck = undefined))
    await this.#runningCheck
    return this.#status
  }

  /** True when the installer takes over. */
  install(): boolean {
    if (this.#status.state !== 'downloaded' || !this.#backend?.hasDownload()) return false
    const failuresBefore = this.#failures
    this.#backend.quitAndInstall(false, true)
    // A refusal reported during the call has raised the count through #failed; one that comes
    // later is not seen here.
    return this.#failures === failuresBefore
  }

  async #askFeed(): Promise<void> {
    try {
      const backend = await (this.#loading ??= this.#load())
      const { channel } = this.#status
      backend.setFeedURL({ provider: 'generic', url: `${UPDATE_BASE_URL}/${channel}`, channel })
      backend.allowPrerelease = channel === 'beta'
      // An older build must never run over a library that a newer one has written.
      backend.allowDowngrade = false
      // The result arrives through the listeners; the promise only marks the end or a failure.
      await backend.checkForUpdates()
    } catch (error) {
      this.#rejected(error)
    }
  }

  /**
   * Runs once, so each listener is attached once. Downloads are started by #download alone, which
   * can wait for the show to end, hence `autoDownload` is off.
   */
  async #load(): Promise<UpdaterBackend> {
    const backend = await this.#options.backend()
    backend.autoDownload = false
    backend.autoInstallOnAppQuit = true
    backend.on('checking-for-update', () => this.#change({ state: 'checking', error: undefined }))
    backend.on('update-available', (info) => this.#found(info))
    backend.on('update-not-available', () => this.#nothingNewer())
    // 41.7 becomes 42, and NaN becomes 0 before the clamp.
    backend.on('download-progress', ({ percent }) =>
      this.#change({ state: 'downloading', percent: clamp(Math.round(percent) || 0, 0, 100) }),
    )
    backend.on('update-downloaded', (info) =>
      this.#change({
        state: 'downloaded',
        ...this.#release(info),
        percent: 100,
        deferred: undefined,
        manualUrl: undefined,
      }),
    )
    backend.on('error', (error) => this.#failed(error))
    return (this.#backend = backend)
  }

  #found(info: UpdateInfoLike): void {
    // Finding again what cannot be downloaded is no success: it would be fetched every quarter of an hour for ever.
    if (info.version !== this.#failedVersion) this.#succeeded()
    this.#change({ state: 'available', ...this.#release(info), percent: undefined, ...this.#stamp() })
    // The part up to its first await runs at once, so the status is `downloading` or deferred
    // before the event handler returns.
    void this.#download()
  }

  #nothingNewer(): void {
    this.#succeeded()
    this.#change({
      state: 'not-available',
      version: undefined,
      releaseNotes: undefined,
      releaseDate: undefined,
      percent: undefined,
      deferred: undefined,
      ...this.#stamp(),
    })
  }

  async #download(): Promise<void> {
    if (this.#options.isLive?.()) return this.#change({ state: 'available', deferred: true })
    this.#change({ state: 'downloading', deferred: undefined, percent: 0 })
    try {
      await this.#backend?.downloadUpdate()
    } catch (error) {
      this.#rejected(error)
    }
  }

  /** A later event may leave out what an earlier one said of the same version. */
  #release({ version, releaseNotes, releaseDate }: UpdateInfoLike): StatusChange {
    // When 2.0.0 was found with notes and `update-downloaded` brings only the version, the notes
    // stay; for 2.0.1 they would be dropped.
    const known = version === this.#status.version ? this.#status : undefined
    return {
      version,
      releaseNotes: normalizeReleaseNotes(releaseNotes) ?? known?.releaseNotes,
      releaseDate: typeof releaseDate === 'string' ? releaseDate : known?.releaseDate,
    }
  }

  #succeeded(): void {
    this.#failures = 0
    this.#failedVersion = undefined
    this.#cancelRetry()
    if (this.#status.manualUrl) this.#change({ manualUrl: undefined })
  }

  /** Mostly the event has reported it already. */
  #rejected(error: unknown): void {
    // Counting one failure twice would double the next delay and offer the manual link too soon.
    if (this.#status.state !== 'error') this.#failed(error)
  }

  #failed(error: unknown): void {
    const message = messageOf(error)
    // Read before #change, as the old state tells a failed download from a failed check.
    const { state, version } = this.#status
    if (state === 'downloading' || state === 'downloaded') this.#failedVersion = version
    this.#failures++
    const givesUp = this.#failures >= UPDATE_FAILURES_FOR_MANUAL || SIGNATURE_ERROR_RE.test(message)
    this.#change({
      state: 'error',
      error: message,
      percent: undefined,
      deferred: undefined,
      ...this.#stamp(),
      ...(givesUp && this.#options.offerManualDownload && { manualUrl: MANUAL_DOWNLOAD_URL }),
    })

    this.#cancelRetry()
    // Failures 1 to 5 wait 15, 30, 60, 120 and 240 minutes. The sixth would wait 480, more than
    // the 360 of the interval, so no retry is set and the periodic check takes over.
    const delay = UPDATE_RETRY_MIN_MS * 2 ** (this.#failures - 1)
    if (this.#periodic && delay < UPDATE_CHECK_INTERVAL_MS)
      this.#retry = this.#timers.setTimeout(() => void this.check(), delay)
  }

  #cancelRetry(): void {
    this.#timers.clearTimeout(this.#retry)
    this.#retry = undefined
  }

  #stamp(): StatusChange {
    return { lastCheckedAt: new Date(this.#now()).toISOString() }
  }

  /**
   * Builds a new object, so a status handed out earlier keeps its values, and stores it before
   * notifying, so a listener that reads `status` sees the new one.
   */
  #change(change: StatusChange): void {
    this.#status = compact({ ...this.#status, ...change }) as UpdaterStatus
    this.#options.notify(this.#status)
  }
}

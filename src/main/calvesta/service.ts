import { setTimeout as sleep } from 'node:timers/promises'
import type { OrvantaMe } from '#core/calvesta/records.ts'
import type { CalvestaOpenResult, CalvestaPlanSummary, CalvestaStatus } from '#core/calvesta/status.ts'
import { compact } from '#core/parse.ts'
import type { SectionLabels } from '#core/songs/section-labels.ts'
import { CalvestaClient, type ClientOptions } from './client.ts'
import { errorCode } from './errors.ts'
import { pullChurch } from './pull.ts'
import type { LoopbackPages } from './result-page.ts'
import { SignIn } from './sign-in.ts'
import { StoredChurch, type StoredChurchDeps } from './stored-church.ts'

export const SYNC_INTERVAL_MS = 300_000
/** How long a quit waits for the answer to a renewal. */
const RENEWAL_GRACE_MS = 3000

export interface CalvestaServiceDeps extends ClientOptions, StoredChurchDeps {
  openExternal: (url: string) => Promise<void>
  loopbackPages: () => LoopbackPages
  sectionLabels: () => SectionLabels
  /** May call the service at once, before it returns. */
  onStatus: (status: CalvestaStatus) => void
  onDataChanged: () => void
}

type StatusPatch = Partial<Omit<CalvestaStatus, 'errorMessage'>> & { errorMessage?: string | undefined }

const NO_ERROR = { error: null, errorMessage: undefined }
const SIGNED_OUT = {
  state: 'disconnected',
  church: null,
  user: null,
  lastSyncAt: null,
  syncing: false,
} as const

/** The connection to one church. It works from the cache first, and every failure ends in its status. */
export class CalvestaService {
  readonly #deps: CalvestaServiceDeps
  readonly #church: StoredChurch
  #status: CalvestaStatus
  /** Null without a sign-in that can still sync. */
  #client: CalvestaClient | null = null
  #signIn: SignIn | null = null
  #timer: NodeJS.Timeout | undefined
  /** Aborted and replaced whenever the tokens change hands; a sync belongs to the one it began under. */
  #session = new AbortController()
  #syncing: Promise<void> | null = null
  /** The library has changes that the window has not been told of. */
  #hasNews = false
  /** Set by `stop`: the end of the renewals that were in flight then. */
  #stopping: Promise<unknown> | null = null

  constructor(deps: CalvestaServiceDeps) {
    this.#deps = deps
    this.#church = new StoredChurch(deps)
    this.#status = { ...SIGNED_OUT, apiUrl: deps.apiUrl, error: null, canPersist: deps.tokens.persistent }
  }

  getStatus(): CalvestaStatus {
    return this.#status
  }

  /** Resumes a saved sign-in, without waiting for the network. */
  async start(): Promise<void> {
    await this.#deps.tokens.init()
    if (this.#stopping) return
    this.#dropForeignSignIn()
    if (this.#hasSavedSignIn()) void this.#beginSyncing(new CalvestaClient(this.#deps))
    else this.#change({})
  }

  /** For the quit. A sync in flight runs on, but begins no renewal whose answer nobody would store. */
  stop(): void {
    this.#stopping ??= Promise.all([this.#client?.stopRenewing(), this.#signIn?.client.stopRenewing()])
    clearInterval(this.#timer)
    this.#signIn?.abandon()
  }

  /** After `stop`: resolves when the newest tokens are on disk. */
  async flush(): Promise<void> {
    await Promise.race([this.#stopping, sleep(RENEWAL_GRACE_MS, undefined, { ref: false })])
    await this.#deps.tokens.flush()
  }

  /** The whole sign-in with its first sync. */
  async connect(): Promise<CalvestaStatus> {
    await this.#deps.tokens.init()
    if (this.#status.state === 'connecting' || this.#stopping) return this.#status
    const signIn = new SignIn(new CalvestaClient(this.#deps), this.#deps.loopbackPages())
    this.#signIn = signIn
    try {
      this.#dropForeignSignIn()
      this.#change({ state: 'connecting', ...NO_ERROR })
      const code = await signIn.askForCode(this.#deps.openExternal)
      signIn.assertWanted()
      // Before the exchange: with the new tokens an old sync would fetch another church's pages.
      this.#endSession()
      if (this.#status.syncing) this.#change({ syncing: false })
      this.#tellNews()
      const account = await signIn.redeem(code)
      signIn.assertWanted()
      this.#adopt(account)
      await this.#beginSyncing(signIn.client)
    } catch (failure) {
      if (this.#signIn === signIn) this.#signInFailed(failure)
    } finally {
      signIn.close()
      if (this.#signIn === signIn) this.#signIn = null
    }
    return this.#status
  }

  cancelConnect(): void {
    this.#signIn?.cancel()
  }

  /** The service is not told: the tokens are only forgotten here. */
  disconnect(): CalvestaStatus {
    // First, so that a library that cannot be written leaves the connection as it was.
    this.#forgetChurch()
    this.#endSession()
    this.#dropClient()
    this.#signIn?.abandon()
    this.#change({ ...SIGNED_OUT, ...NO_ERROR })
    this.#tellNews()
    return this.#status
  }

  /** Joins the sync in flight. Never rejects. */
  syncNow(): Promise<void> {
    if (this.#syncing) return this.#syncing
    const churchId = this.#church.id()
    if (!this.#client || !churchId || this.#status.state !== 'connected') return Promise.resolve()
    // The slot is taken before the first status, whose listener may ask for a sync.
    const { promise, resolve } = Promise.withResolvers<void>()
    this.#syncing = promise
    resolve(this.#sync(this.#client, churchId))
    return promise
  }

  listPlans(): CalvestaPlanSummary[] {
    return this.#status.state === 'disconnected' ? [] : this.#church.plans()
  }

  /** When the sync fails, the plan opens as it was last synced. */
  async openPlan(
    planId: string,
    { churchSlug, sync: syncFirst }: { churchSlug?: string | null; sync?: boolean } = {},
  ): Promise<CalvestaOpenResult> {
    const { state, church } = this.#status
    const churchId = this.#church.id()
    if (!churchId || state === 'disconnected' || state === 'connecting')
      return { ok: false, error: 'not-connected' }
    const ownSlug = church?.slug ?? this.#deps.sync.getMe(churchId)?.church.slug
    if (churchSlug && ownSlug && churchSlug !== ownSlug)
      return { ok: false, error: 'other-church', church: churchSlug }

    if (syncFirst) await this.syncNow()
    return this.#church.openPlan(churchId, planId)
  }

  async #sync(client: CalvestaClient, churchId: string): Promise<void> {
    const { sync, sectionLabels } = this.#deps
    const { signal } = this.#session
    let outcome: StatusPatch
    try {
      this.#change({ syncing: true })
      const changed = () => (this.#hasNews = true)
      await pullChurch({ client, sync, churchId, labels: sectionLabels(), signal, changed })
      outcome = { ...NO_ERROR, ...this.#church.status() }
    } catch (failure) {
      outcome = errorCode(failure)
    }
    if (signal.aborted) return

    this.#syncing = null
    if (outcome.error === 'auth') {
      this.#dropClient()
      outcome.state = 'reauth'
    }
    const signInOwnsStatus = this.#status.state === 'connecting' && outcome.error
    this.#change({ ...(signInOwnsStatus ? {} : outcome), syncing: false })
    this.#tellNews()
  }

  #beginSyncing(client: CalvestaClient): Promise<void> {
    this.#dropClient()
    this.#client = client
    this.#timer = setInterval(() => void this.syncNow(), SYNC_INTERVAL_MS).unref()
    this.#change({ state: 'connected', ...this.#church.status() })
    return this.syncNow()
  }

  #dropClient(): void {
    clearInterval(this.#timer)
    this.#client = null
  }

  #endSession(): void {
    this.#session.abort()
    this.#session = new AbortController()
    this.#syncing = null
  }

  #adopt(account: OrvantaMe): void {
    const { tokens } = this.#deps
    const replaced = this.#church.adopt(account)
    const stored = tokens.load()
    if (stored) tokens.save({ ...stored, churchId: account.church.id })
    if (replaced) this.#deps.onDataChanged()
  }

  #signInFailed(failure: unknown): void {
    if (this.#hasSavedSignIn()) {
      this.#change({ state: this.#client ? 'connected' : 'reauth', ...errorCode(failure) })
    } else {
      this.#deps.tokens.clear()
      this.#change({ state: 'disconnected', ...errorCode(failure) })
    }
  }

  /** Tokens of another server must not be sent to this one, and its data does not belong here. */
  #dropForeignSignIn(): void {
    const stored = this.#deps.tokens.load()
    if (!stored || stored.apiUrl === this.#deps.apiUrl) return
    this.#forgetChurch()
    this.#tellNews()
  }

  #forgetChurch(): void {
    this.#church.forget()
    this.#deps.tokens.clear()
    this.#hasNews = true
  }

  #tellNews(): void {
    if (!this.#hasNews) return
    this.#hasNews = false
    this.#deps.onDataChanged()
  }

  #hasSavedSignIn(): boolean {
    return Boolean(this.#deps.tokens.load() && this.#church.id())
  }

  #change(patch: StatusPatch): void {
    this.#status = compact({ ...this.#status, ...patch, canPersist: this.#deps.tokens.persistent })
    this.#deps.onStatus(this.#status)
  }
}

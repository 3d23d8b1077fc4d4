import { DEEP_LINK_SCHEME, type DeepLink, parseDeepLink } from '#core/calvesta/deep-link.ts'
import type { CalvestaService } from '../calvesta/service.ts'
import type { Notify } from '../shell/operator-window.ts'

export interface DeepLinkDeps {
  operator: { readonly rendererReady: boolean; open(): void; bringToFront(): void; notify: Notify }
  cloud: () => Pick<CalvestaService, 'getStatus' | 'openPlan'>
}

export const findDeepLink = (argv: string[]): string | undefined =>
  argv.find((argument) => argument.startsWith(`${DEEP_LINK_SCHEME}://`))

/** Keeps the newest link until the cloud service can open its plan and the operator page listens. */
export class DeepLinks {
  readonly #deps: DeepLinkDeps
  #pendingDeepLink: DeepLink | null = null
  #appReady = false
  #calvestaStarted = false

  constructor(deps: DeepLinkDeps) {
    this.#deps = deps
  }

  /** `cloudStart` settles when the cloud service has resumed its saved connection, or has failed to. */
  async appIsReady(cloudStart: Promise<void>): Promise<void> {
    this.#appReady = true
    await Promise.allSettled([cloudStart])
    this.#calvestaStarted = true
    this.processDeepLink()
  }

  /** On macOS the program outlives its window, and without a Dock icon this is the only way back to it. */
  secondLaunch(argv: string[]): void {
    this.deliverDeepLink(findDeepLink(argv))
    if (this.#appReady) this.#deps.operator.open()
    this.#deps.operator.bringToFront()
  }

  deliverDeepLink(raw: string | undefined): void {
    const link = raw ? parseDeepLink(raw) : null
    if (!link) return
    this.#pendingDeepLink = link
    if (!this.#appReady) return
    this.#deps.operator.open()
    this.processDeepLink()
  }

  /** Call it whenever something has happened that a link may have been waiting for. */
  readonly processDeepLink = (): void => {
    const link = this.#pendingDeepLink
    if (!link || !this.#calvestaStarted || !this.#deps.operator.rendererReady) return
    if (this.#deps.cloud().getStatus().state === 'connecting') return
    this.#pendingDeepLink = null
    this.#open(link).catch((error: unknown) => console.error('[calvesta] deep link failed', error))
  }

  async #open(link: DeepLink): Promise<void> {
    const { operator } = this.#deps
    // The sync finds a plan that was made a moment ago.
    const result = link.plan
      ? await this.#deps.cloud().openPlan(link.plan, { churchSlug: link.church, sync: true })
      : null
    const needsSignIn = result?.ok === false && result.error === 'not-connected'
    // It waits for the sign-in, or for the next page, unless a newer link has come meanwhile.
    if (needsSignIn || !operator.rendererReady) this.#pendingDeepLink ??= link
    if (!operator.rendererReady) return
    operator.bringToFront()
    operator.notify('calvesta-deep-link', { link, result })
  }
}

import type { CalvestaErrorCode } from '#core/calvesta/status.ts'
import { messageOf } from '../support/message-of.ts'
import { LoopbackError } from './loopback.ts'

export class ApiError extends Error {
  /** 0 when no answer arrived. */
  readonly status: number
  readonly code: string

  constructor(status: number, code: string, message = `${status} ${code}`) {
    super(message)
    this.status = status
    this.code = code
  }

  /** The tokens are of no further use. */
  get needsReauth(): boolean {
    return this.code === 'REAUTH'
  }

  get offline(): boolean {
    return this.status === 0
  }
}

export const reauthError = (message?: string): ApiError => new ApiError(401, 'REAUTH', message)

const REFUSALS = new Map<string, CalvestaErrorCode>([
  ['ORVANTA_SCOPE_DENIED', 'scope'],
  ['FEATURE_NOT_AVAILABLE', 'feature'],
  ['PLAN_FEATURE_REQUIRED', 'feature'],
])

function codeOf(failure: unknown): CalvestaErrorCode {
  if (failure instanceof LoopbackError)
    return failure.code === 'cancelled' || failure.code === 'timeout' ? failure.code : 'auth'
  if (!(failure instanceof ApiError)) return 'unknown'
  if (failure.offline) return 'offline'
  return failure.needsReauth ? 'auth' : (REFUSALS.get(failure.code) ?? 'unknown')
}

/** A failure as the status shows it. */
export const errorCode = (failure: unknown): { error: CalvestaErrorCode; errorMessage: string } => ({
  error: codeOf(failure),
  errorMessage: messageOf(failure),
})

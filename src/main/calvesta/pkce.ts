// The secrets of one sign-in (RFC 7636, method S256).
import { createHash, randomBytes } from 'node:crypto'
import { safeEqual } from '../security/guards.ts'

/**
 * 48 bytes encode to 64 characters, within the 43 to 128 that a verifier may have.
 */
export const createVerifier = (): string => randomBytes(48).toString('base64url')

export const challengeFor = (verifier: string): string =>
  createHash('sha256').update(verifier).digest('base64url')

export const createState = (): string => randomBytes(24).toString('base64url')

/**
 * A redirect without a state gives null, which never matches.
 */
export const stateMatches = (expected: string, received: string | null): boolean =>
  received !== null && safeEqual(expected, received)

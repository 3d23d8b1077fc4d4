import { MIB } from '#core/limits.ts'

export const MIGRATION_LIMITS = {
  /** Paths of one walk: a Documents folder can be huge. */
  maxWalk: 20_000,
  /** The walked folder is level 0. */
  maxDepth: 6,
  maxBibleFileBytes: 60 * MIB,
  /** Libraries that are remembered as offered. */
  maxSeen: 50,
} as const

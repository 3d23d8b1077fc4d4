import { MIB } from '#core/limits.ts'

export const SONG_IMPORT_LIMITS = {
  maxFiles: 200,
  maxFileBytes: 50 * MIB,
  /** The picked files are in memory together. */
  maxTotalBytes: 200 * MIB,
  maxSongs: 2000,
  archive: { maxEntries: 500, maxEntryBytes: 2_000_000, maxExpandedBytes: 200 * MIB },
} as const

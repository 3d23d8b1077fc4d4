/*
 * Holds the SQL that builds and upgrades the library's tables, as a list in which the position
 * decides the version: the entry at index 0 makes version 1 and the one at index 13 makes version
 * 14. Later scripts rely on what earlier ones left, as script 7 copies its rows out of an existing
 * `media` table, so they work only in this order. Columns added to existing tables are either
 * nullable or have a default, because SQLite refuses a NOT NULL column without one once the table
 * has rows.
 */
import { FIRST_SCHEMA } from './first-schema.ts'

/**
 * Script n takes a library from version n - 1 to version n. The schema is a file format:
 * a released script never changes, and the list grows only at its end.
 */
export const MIGRATIONS: readonly string[] = [
  FIRST_SCHEMA,

  // 2
  `CREATE TABLE church_cache (
    church_id TEXT PRIMARY KEY,
    slug TEXT NOT NULL,
    name TEXT NOT NULL,
    me_json TEXT NOT NULL,
    fetched_at TEXT NOT NULL
  );
  CREATE INDEX songs_church_idx ON songs (church_id) WHERE church_id IS NOT NULL;`,

  // 3
  `CREATE TABLE outputs (
    id TEXT PRIMARY KEY,
    position INTEGER NOT NULL,
    name TEXT NOT NULL,
    kind TEXT NOT NULL CHECK (kind IN ('audience', 'stage', 'lowerThird')),
    display_id INTEGER,
    enabled INTEGER NOT NULL DEFAULT 1,
    look_json TEXT NOT NULL DEFAULT '{}',
    updated_at TEXT NOT NULL
  );
  CREATE INDEX outputs_order_idx ON outputs (position);`,

  // 4
  `ALTER TABLE songs ADD COLUMN sections_json TEXT;
  ALTER TABLE songs ADD COLUMN verse_order_json TEXT;`,

  // 5
  `CREATE TABLE timer_presets (
    id TEXT PRIMARY KEY,
    name TEXT NOT NULL,
    mode TEXT NOT NULL CHECK (mode IN ('countdown', 'countup', 'toTime')),
    duration_ms INTEGER NOT NULL DEFAULT 0,
    target_time TEXT,
    position INTEGER NOT NULL
  );
  CREATE INDEX timer_presets_order_idx ON timer_presets (position);
  CREATE TABLE message_presets (
    id TEXT PRIMARY KEY,
    text TEXT NOT NULL,
    position INTEGER NOT NULL,
    kind TEXT NOT NULL DEFAULT 'audience' CHECK (kind IN ('audience', 'stage'))
  );
  CREATE INDEX message_presets_order_idx ON message_presets (position);`,

  // 6
  `ALTER TABLE remote_devices
    ADD COLUMN scope TEXT NOT NULL DEFAULT 'control' CHECK (scope IN ('control', 'stage'));`,

  // 7: a CHECK cannot be altered, so the table is built anew to admit audio.
  `CREATE TABLE media_v7 (
    hash TEXT PRIMARY KEY,
    ext TEXT NOT NULL,
    kind TEXT NOT NULL CHECK (kind IN ('image', 'video', 'audio')),
    original_name TEXT NOT NULL,
    size INTEGER NOT NULL,
    created_at TEXT NOT NULL
  );
  INSERT INTO media_v7 SELECT hash, ext, kind, original_name, size, created_at FROM media;
  DROP TABLE media;
  ALTER TABLE media_v7 RENAME TO media;`,

  // 8
  `CREATE TABLE props (id TEXT PRIMARY KEY, data_json TEXT NOT NULL, position INTEGER NOT NULL);
  CREATE INDEX props_order_idx ON props (position);`,

  // 9: usage has no reference to songs, so that the report outlives a deleted song.
  `ALTER TABLE service_items ADD COLUMN options_json TEXT;
  ALTER TABLE playlists ADD COLUMN service_date TEXT;
  CREATE TABLE song_usage (
    song_id TEXT NOT NULL,
    used_on TEXT NOT NULL,
    title TEXT NOT NULL,
    artist TEXT,
    ccli_number TEXT,
    copyright TEXT,
    used_at TEXT NOT NULL,
    PRIMARY KEY (song_id, used_on)
  );
  CREATE INDEX song_usage_date_idx ON song_usage (used_on);`,

  // 10
  `ALTER TABLE outputs ADD COLUMN target_json TEXT NOT NULL DEFAULT '{}';`,

  // 11
  `CREATE TABLE decks (
    id TEXT PRIMARY KEY,
    data_json TEXT NOT NULL,
    position INTEGER NOT NULL,
    updated_at TEXT NOT NULL
  );
  CREATE INDEX decks_order_idx ON decks (position);`,

  // 12
  `ALTER TABLE bibles ADD COLUMN language TEXT;`,

  // 13
  `CREATE TABLE fonts (
    id TEXT PRIMARY KEY,
    family TEXT NOT NULL,
    data_json TEXT NOT NULL,
    updated_at TEXT NOT NULL
  );`,

  // 14
  `CREATE TABLE macros (id TEXT PRIMARY KEY, data_json TEXT NOT NULL, position INTEGER NOT NULL);`,
]

/**
 * Taken from the length of the list, so a script added at the end raises it without a second edit:
 * the first schema and the 13 scripts after it give 14. A library's version is also the index of
 * the next script it needs. At version 12 it still lacks the entries at index 12 and 13, which
 * take it to 13 and then to 14. Dropping or merging entries would shift that count for libraries
 * that already exist.
 */
export const SCHEMA_VERSION = MIGRATIONS.length

CREATE TABLE bible_books (
  bible_id TEXT NOT NULL REFERENCES bibles (id) ON DELETE CASCADE,
  book_index INTEGER NOT NULL,
  osis TEXT NOT NULL,
  name TEXT NOT NULL,
  short TEXT NOT NULL,
  chapter_count INTEGER NOT NULL,
  PRIMARY KEY (bible_id, book_index),
  UNIQUE (bible_id, osis)
);
CREATE TABLE bible_verses (
  bible_id TEXT NOT NULL,
  book TEXT NOT NULL,
  chapter INTEGER NOT NULL,
  verse INTEGER NOT NULL,
  text TEXT NOT NULL,
  PRIMARY KEY (bible_id, book, chapter, verse),
  FOREIGN KEY (bible_id, book) REFERENCES bible_books (bible_id, osis) ON DELETE CASCADE
) WITHOUT ROWID;
CREATE TABLE bibles (
  id TEXT PRIMARY KEY,
  name TEXT NOT NULL,
  abbreviation TEXT NOT NULL,
  versification TEXT,
  source TEXT,
  created_at TEXT NOT NULL
  , language TEXT);
CREATE TABLE church_cache (
  church_id TEXT PRIMARY KEY,
  slug TEXT NOT NULL,
  name TEXT NOT NULL,
  me_json TEXT NOT NULL,
  fetched_at TEXT NOT NULL
);
CREATE TABLE decks (
  id TEXT PRIMARY KEY,
  data_json TEXT NOT NULL,
  position INTEGER NOT NULL,
  updated_at TEXT NOT NULL
);
CREATE INDEX decks_order_idx ON decks (position);
CREATE TABLE fonts (
  id TEXT PRIMARY KEY,
  family TEXT NOT NULL,
  data_json TEXT NOT NULL,
  updated_at TEXT NOT NULL
);
CREATE TABLE kv (key TEXT PRIMARY KEY, value TEXT NOT NULL);
CREATE TABLE macros (id TEXT PRIMARY KEY, data_json TEXT NOT NULL, position INTEGER NOT NULL);
CREATE TABLE "media" (
  hash TEXT PRIMARY KEY,
  ext TEXT NOT NULL,
  kind TEXT NOT NULL CHECK (kind IN ('image', 'video', 'audio')),
  original_name TEXT NOT NULL,
  size INTEGER NOT NULL,
  created_at TEXT NOT NULL
);
CREATE TABLE message_presets (
  id TEXT PRIMARY KEY,
  text TEXT NOT NULL,
  position INTEGER NOT NULL,
  kind TEXT NOT NULL DEFAULT 'audience' CHECK (kind IN ('audience', 'stage'))
);
CREATE INDEX message_presets_order_idx ON message_presets (position);
CREATE TABLE outputs (
  id TEXT PRIMARY KEY,
  position INTEGER NOT NULL,
  name TEXT NOT NULL,
  kind TEXT NOT NULL CHECK (kind IN ('audience', 'stage', 'lowerThird')),
  display_id INTEGER,
  enabled INTEGER NOT NULL DEFAULT 1,
  look_json TEXT NOT NULL DEFAULT '{}',
  updated_at TEXT NOT NULL
  , target_json TEXT NOT NULL DEFAULT '{}');
CREATE INDEX outputs_order_idx ON outputs (position);
CREATE TABLE plan_items (
  id TEXT PRIMARY KEY,
  plan_id TEXT NOT NULL REFERENCES plans (id) ON DELETE CASCADE,
  remote_id TEXT NOT NULL,
  position INTEGER NOT NULL,
  kind TEXT NOT NULL CHECK (kind IN ('SONG', 'READING', 'SERMON', 'NOTE', 'PRAYER', 'OFFERING')),
  title TEXT NOT NULL,
  song_id TEXT,
  song_key TEXT,
  duration_min INTEGER,
  details TEXT,
  assignee_name TEXT,
  presentation_json TEXT,
  UNIQUE (plan_id, remote_id)
);
CREATE INDEX plan_items_order_idx ON plan_items (plan_id, position);
CREATE TABLE plans (
  id TEXT PRIMARY KEY,
  church_id TEXT NOT NULL,
  remote_id TEXT NOT NULL,
  title TEXT NOT NULL,
  service_date TEXT NOT NULL,
  notes TEXT,
  event_json TEXT,
  remote_updated_at TEXT NOT NULL,
  local_updated_at TEXT NOT NULL,
  dirty INTEGER NOT NULL DEFAULT 0,
  deleted_at TEXT,
  base_json TEXT,
  UNIQUE (church_id, remote_id)
);
CREATE INDEX plans_date_idx ON plans (church_id, service_date);
CREATE TABLE playlists (
  id TEXT PRIMARY KEY,
  name TEXT NOT NULL,
  plan_id TEXT REFERENCES plans (id) ON DELETE SET NULL,
  created_at TEXT NOT NULL,
  updated_at TEXT NOT NULL
  , service_date TEXT);
CREATE TABLE props (id TEXT PRIMARY KEY, data_json TEXT NOT NULL, position INTEGER NOT NULL);
CREATE INDEX props_order_idx ON props (position);
CREATE TABLE remote_devices (
  id TEXT PRIMARY KEY,
  name TEXT NOT NULL,
  token_hash TEXT NOT NULL UNIQUE,
  created_at TEXT NOT NULL,
  last_seen_at TEXT,
  last_ip TEXT,
  revoked_at TEXT
  , scope TEXT NOT NULL DEFAULT 'control' CHECK (scope IN ('control', 'stage')));
CREATE TABLE service_items (
  id TEXT NOT NULL,
  playlist_id TEXT NOT NULL REFERENCES playlists (id) ON DELETE CASCADE,
  position INTEGER NOT NULL,
  type TEXT NOT NULL,
  title TEXT NOT NULL,
  song_id TEXT,
  theme_id TEXT,
  slides_json TEXT NOT NULL DEFAULT '[]', options_json TEXT,
  PRIMARY KEY (playlist_id, id)
);
CREATE INDEX service_items_order_idx ON service_items (playlist_id, position);
CREATE TABLE settings (key TEXT PRIMARY KEY, value TEXT NOT NULL, updated_at TEXT NOT NULL);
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
CREATE INDEX song_usage_date_idx ON song_usage (used_on);
CREATE TABLE songs (
  id TEXT PRIMARY KEY,
  title TEXT NOT NULL,
  author TEXT,
  ccli_number TEXT,
  copyright TEXT,
  default_key TEXT,
  tags_json TEXT NOT NULL DEFAULT '[]',
  lyrics TEXT,
  chord_pro TEXT,
  slides_json TEXT NOT NULL DEFAULT '[]',
  position INTEGER NOT NULL DEFAULT 0,
  created_at TEXT NOT NULL,
  church_id TEXT,
  remote_id TEXT,
  remote_updated_at TEXT,
  local_updated_at TEXT NOT NULL,
  dirty INTEGER NOT NULL DEFAULT 1,
  deleted_at TEXT,
  base_json TEXT
  , sections_json TEXT, verse_order_json TEXT);
CREATE INDEX songs_church_idx ON songs (church_id) WHERE church_id IS NOT NULL;
CREATE INDEX songs_dirty_idx ON songs (dirty) WHERE dirty = 1;
CREATE INDEX songs_position_idx ON songs (deleted_at, position);
CREATE UNIQUE INDEX songs_remote_idx ON songs (church_id, remote_id) WHERE remote_id IS NOT NULL;
CREATE TABLE sync_state (
  church_id TEXT NOT NULL,
  scope TEXT NOT NULL,
  cursor TEXT NOT NULL DEFAULT '',
  last_synced_at TEXT,
  PRIMARY KEY (church_id, scope)
);
CREATE TABLE themes (
  id TEXT PRIMARY KEY,
  name TEXT NOT NULL,
  position INTEGER NOT NULL,
  data_json TEXT NOT NULL,
  updated_at TEXT NOT NULL
);
CREATE TABLE timer_presets (
  id TEXT PRIMARY KEY,
  name TEXT NOT NULL,
  mode TEXT NOT NULL CHECK (mode IN ('countdown', 'countup', 'toTime')),
  duration_ms INTEGER NOT NULL DEFAULT 0,
  target_time TEXT,
  position INTEGER NOT NULL
);
CREATE INDEX timer_presets_order_idx ON timer_presets (position);

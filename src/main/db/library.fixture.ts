/*
 * Opens a real, migrated library for a test and builds small records to put into it. The
 * connection, the result of the migration and a repository over that same connection come back
 * together, so a test can write through one and check through the other. The builders spread their
 * overrides last, so that what a test names wins over the defaults.
 */
import { join } from 'node:path'
import { onTestFinished } from 'vitest'
import type { BibleData } from '#core/bible/bible.ts'
import type { SlideDeck } from '#core/decks/deck.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { Slide } from '#core/slide.ts'
import type { Song } from '#core/songs/song.ts'
import { temporaryDirectory } from '../support/temporary-directory.fixture.ts'
import { openAndMigrate } from './database.ts'
import { Repository } from './repository.ts'

/** A real library in `dir`, closed when the running test ends. */
export function openTestLibrary(dir = temporaryDirectory()) {
  const backups = join(dir, 'backups')
  const { db, migration } = openAndMigrate(join(dir, 'orvanta.sqlite'), backups)
  onTestFinished(() => {
    // A test may have closed the connection itself, and closing a `DatabaseSync` twice throws.
    if (db.isOpen) db.close()
  })
  return { dir, backups, db, migration, repo: new Repository(db) }
}

export const idsOf = (records: readonly { id: string }[]): string[] => records.map(({ id }) => id)

export const slide = (more: Partial<Slide> = {}): Slide => ({
  id: 's1',
  label: 'Verse',
  lines: ['La'],
  kind: 'text',
  ...more,
})

/**
 * Each call makes its own slide object, though with the same id `s1`.
 */
export const song = (id: string, more: Partial<Song> = {}): Song => ({
  id,
  title: id,
  slides: [slide()],
  ...more,
})

/**
 * An item starts as a song of the same id, so it also has that id as its title unless `more` says
 * otherwise.
 */
export const item = (id: string, more: Partial<ServiceItem> = {}): ServiceItem => ({
  ...song(id),
  type: 'song',
  ...more,
})

/** With one page for each background image. */
export function deck(id: string, images = ['0'.repeat(64)]): SlideDeck {
  const slides = images.map((hash, page) => ({
    id: `p${page}`,
    label: '',
    design: { background: { color: '#000000', hash }, elements: [] },
  }))
  return { id, name: id, source: 'pdf', slides, updatedAt: '' }
}

export function bible(id: string, name = 'Genesis', verses = ['In the beginning']): BibleData {
  return { id, name: id, abbreviation: '', books: [{ name, short: '', chapters: [verses] }] }
}

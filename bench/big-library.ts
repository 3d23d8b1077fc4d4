/*
 * Generates songs, running orders and Bibles of any size from sixteen words, and writes them into
 * a library on disk for the benches. Nothing is random: the same arguments give the same texts, so
 * runs can be compared. The writers open a repository, fill it and close its database again, which
 * leaves the directory free for a program to open.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { BibleData } from '#core/bible/bible.ts'
import { CANON } from '#core/bible/canon.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { Song } from '#core/songs/song.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { fileIn, plainPng } from '../e2e/media-files.ts'
import { ROOT } from '../scripts/lib/paths.ts'
import { openAndMigrate } from '../src/main/db/database.ts'
import { Repository } from '../src/main/db/repository.ts'
import { MediaRegistry } from '../src/main/media/registry.ts'

const WORDS = 'grace and the light of morning shall rise over every hill when we sing to him'.split(' ')
const SECTIONS = ['Verse 1', 'Chorus', 'Verse 2', 'Chorus', 'Bridge', 'Chorus']

const times = <T>(length: number, make: (index: number) => T): T[] =>
  Array.from({ length }, (_, index) => make(index))

/**
 * Starts at word `seed` and steps by 1 to 7 words, wrapping at the end of the list. Seed 9 steps
 * by 3, so three words are numbers 9, 12 and 15: “every we him”. The seed must be a whole number
 * from 0 up.
 */
const words = (count: number, seed: number): string =>
  times(count, (index) => WORDS[(seed + index * (1 + (seed % 7))) % WORDS.length]).join(' ')

/** Of six slides with four lines each. */
export function generateSongs(count = 5000): Song[] {
  // The seed of a line adds song, slide and line, so the three choruses of a song differ in text.
  // The number at the end keeps titles apart: song 0 is “grace and the 0”.
  return times(count, (song) => {
    const slides = SECTIONS.map((label, slide) => ({
      id: `s${song}-${slide}`,
      label,
      lines: times(4, (line) => words(7, song + slide * 4 + line)),
      kind: 'text' as const,
    }))
    return {
      id: `song-${song}`,
      title: `${words(3, song)} ${song}`,
      artist: words(2, song + 1),
      slides,
      ccliNumber: String(100_000 + song),
      copyright: 'Public domain',
      lyrics: slides.map(({ lines }) => lines.join('\n')).join('\n\n'),
    }
  })
}

/**
 * The songs are the first `count` of the library's, with the same ids, so `songId` finds its song
 * as long as the library holds at least that many.
 */
export function generateRunningOrder(count = 500): ServiceItem[] {
  return generateSongs(count).map(({ id, title, slides }) => ({
    id: `item-${id}`,
    type: 'song',
    title,
    slides,
    songId: id,
  }))
}

/** 66 books and 30,888 verses of about the usual length. */
export function generateBible(id: string): BibleData {
  // 66 books of 18 chapters of 26 verses make the 30,888. Neighbouring verses share texts, as only
  // the sum of the three indexes counts, and the texts do not depend on `id`.
  const books = CANON.map(({ en, osis }, book) => ({
    name: en,
    short: osis,
    chapters: times(18, (chapter) => times(26, (verse) => words(25, book + chapter + verse))),
  }))
  return { id, name: `Bible ${id}`, abbreviation: id.toUpperCase(), language: 'en', books }
}

/** The caller closes `repo.db`. */
export const openLibraryIn = (userDataDir: string): Repository =>
  new Repository(openAndMigrate(join(userDataDir, 'orvanta.sqlite')).db)

/** Leaves a closed library of 5000 songs, 5 Bibles and a running order of 500 items in a user data directory. */
export function writeBigLibrary(userDataDir: string, { songs = 5000, items = 500, bibles = 5 } = {}): void {
  const repo = openLibraryIn(userDataDir)
  repo.importSongs(generateSongs(songs))
  repo.replaceServiceItems(generateRunningOrder(items))
  repo.replaceThemes(DEFAULT_THEMES)
  // Names a theme from the list stored just before.
  repo.setSetting('activeThemeId', DEFAULT_THEMES[0].id)
  for (let bible = 1; bible <= bibles; bible++) repo.saveBible(generateBible(`b${bible}`))
  repo.db.close()
}

/** Every eleventh file is a video, so that the first tiles show both kinds. */
export async function writeMediaLibrary(dir: string, count: number): Promise<void> {
  const repo = openLibraryIn(dir)
  const media = new MediaRegistry(join(dir, 'media'), repo)
  const video = readFileSync(join(ROOT, 'render/fixtures/one-minute.webm'))
  for (let n = 1; n <= count; n++) {
    // The number goes into the colour of a picture (300 gives 44, 1, 128) and onto the end of a
    // video, so that no two files of a kind have the same bytes.
    if (n % 11) await media.registerImageBytes(plainPng([n % 256, n >> 8, 128]), `Picture ${n}`)
    else await media.register(fileIn(dir, 'Clip.webm', Buffer.concat([video, Buffer.from(String(n))])))
  }
  repo.db.close()
}

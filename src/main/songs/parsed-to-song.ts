/*
 * Converts a parsed song into one for the library. Slides come from the song's structure, or from
 * the blocks of its plain lyrics if that yields none, and long ones are split in either case.
 */
import { randomUUID } from 'node:crypto'
import { compact } from '#core/parse.ts'
import { type Slide, splitLongSlides } from '#core/slide.ts'
import { ENGLISH_LABELS } from '#core/songs/section-labels.ts'
import type { Song } from '#core/songs/song.ts'
import { structureToSlides } from '#core/songs/structure.ts'
import { filled } from '#song-formats/clean.ts'
import type { ParsedSong } from '#song-formats/parsed-song.ts'

const MAX_NAME_CHARS = 300

/**
 * Blocks are numbered before the empty ones are dropped, so ids may have gaps but never repeat:
 * with a blank first block, the next one still gets `-1`.
 */
function slidesOfBlocks(lyrics: string, songId: string): Slide[] {
  return lyrics
    .split(/\n\s*\n/)
    .map((block, index) => ({ id: `${songId}-${index}`, label: '', lines: filled(block.split('\n')) }))
    .filter(({ lines }) => lines.length > 0)
}

export function parsedToSong(parsed: ParsedSong, labels = ENGLISH_LABELS, id: string = randomUUID()): Song {
  // The song's id is also the stem of its slide ids.
  const slides = structureToSlides(parsed, id, labels)
  return compact({
    id,
    title: parsed.title.slice(0, MAX_NAME_CHARS),
    artist: parsed.author?.slice(0, MAX_NAME_CHARS),
    slides: splitLongSlides(
      slides.length > 0 ? slides : slidesOfBlocks(parsed.lyrics, id),
      (slide, part) => `${slide.id}-${part}`,
    ),
    ccliNumber: parsed.ccliNumber,
    copyright: parsed.copyright,
    defaultKey: parsed.defaultKey,
    chordPro: parsed.chordPro,
    sections: parsed.sections,
    verseOrder: parsed.verseOrder,
  })
}

// A song of the cloud service comes as two texts, without sections.
import type { OrvantaSong } from '#core/calvesta/records.ts'
import { PLAYLIST_LIMITS } from '#core/limits.ts'
import type { Slide } from '#core/slide.ts'
import { ENGLISH_LABELS } from '#core/songs/section-labels.ts'
import { type SongStructure, structureToSlides } from '#core/songs/structure.ts'
import { lyricsToStructure } from './text/chordpro.ts'

export const songStructure = ({ lyrics, chordPro }: OrvantaSong): SongStructure =>
  lyricsToStructure(lyrics, chordPro)

/** A caller that has read the structure already hands it over: reading is most of a sync's work. */
export const orvantaSongToSlides = (
  song: OrvantaSong,
  labels = ENGLISH_LABELS,
  structure = songStructure(song),
): Slide[] =>
  // With more, a plan that holds the song could not be saved as the running order.
  structureToSlides(structure, song.id, labels).slice(0, PLAYLIST_LIMITS.slidesPerItem)

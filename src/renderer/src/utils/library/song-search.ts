import { fold } from '#core/fold.ts'
import { oncePer } from '#core/once-per.ts'
import type { Song } from '#core/songs/song.ts'

/** A song with its texts folded. */
export interface IndexedSong {
  song: Song
  title: string
  artist: string
  lyrics: string
}

export interface SongMatch {
  song: Song
  /** The line that was found, when only the lyrics match. */
  readonly snippet?: string | undefined
}

/** By record, so that the panel and the palette share the work and an edit folds one song again. */
const indexSong = oncePer((song: Song): IndexedSong => ({
  song,
  title: fold(song.title),
  artist: fold(song.artist ?? ''),
  lyrics: fold(song.slides.map((slide) => slide.lines.join(' ')).join(' ')),
}))

export const indexSongs = (songs: readonly Song[]): IndexedSong[] => songs.map(indexSong)

/** Thousands of songs may hold a common word, and only the few on screen are asked for their line. */
const lyricMatch = (song: Song, word: string): SongMatch => ({
  song,
  get snippet() {
    return song.slides.flatMap(({ lines }) => lines).find((line) => fold(line).includes(word))
  },
})

/** Best first: the title's beginning, the title, the artist, then the lyrics for a query of `minLyrics` or more. */
export function searchSongs(index: readonly IndexedSong[], query: string, minLyrics = 1): SongMatch[] {
  const wanted = fold(query.trim())
  const [firstWord = ''] = wanted.split(/\s/, 1)
  const ranks: [SongMatch[], SongMatch[], SongMatch[], SongMatch[]] = [[], [], [], []]
  for (const { song, title, artist, lyrics } of index) {
    if (title.startsWith(wanted)) ranks[0].push({ song })
    else if (title.includes(wanted)) ranks[1].push({ song })
    else if (artist.includes(wanted)) ranks[2].push({ song })
    else if (wanted.length >= minLyrics && lyrics.includes(wanted)) ranks[3].push(lyricMatch(song, firstWord))
  }
  return ranks.flat()
}

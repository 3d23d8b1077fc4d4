import { norm } from '#core/fold.ts'
import type { RemoteSong } from '#core/remote/library.ts'

const MAX_SONG_ROWS = 200

export interface IndexedSong {
  song: RemoteSong
  title: string
  /** With every line, so that a remembered phrase finds its song. */
  text: string
}

export function indexSong(song: RemoteSong): IndexedSong {
  const words = [song.title, song.artist, ...song.slides.flatMap(({ lines }) => lines)]
  return { song, title: norm(song.title), text: norm(words.join(' ')) }
}

/** The songs that hold every word, those with the whole query in their title first. */
export function findSongs(index: readonly IndexedSong[], typed: string): RemoteSong[] {
  const query = norm(typed).trim()
  const words = query.split(/\s+/)
  const byTitle: RemoteSong[] = []
  const byText: RemoteSong[] = []
  for (const { song, title, text } of index) {
    if (title.includes(query)) byTitle.push(song)
    else if (byText.length < MAX_SONG_ROWS && words.every((word) => text.includes(word))) byText.push(song)
    if (byTitle.length === MAX_SONG_ROWS) break
  }
  return [...byTitle, ...byText].slice(0, MAX_SONG_ROWS)
}

/*
 * Times keys in the library search and in the song editor of a running program, until the frame
 * that shows their result. The library holds 4999 generated songs and one long song of 100 slides,
 * which the editor opens. Searching is compared with ranking alone, and editing with a bare text
 * area.
 */
import { field, librarySection, list, rowAction } from '../e2e/controls.ts'
import { seed } from '../e2e/operator.ts'
import { Program } from '../e2e/program.ts'
import { indexSongs, searchSongs } from '../src/renderer/src/utils/library/song-search.ts'
import { generateSongs } from './big-library.ts'
import { medianMs, type Row } from './row.ts'
import { drawingsOf, keyToPaintMs } from './typing.ts'

const QUERY = 'morning shall'
const WORDS = 'sing to him always '

export default async function songPanels(): Promise<Row[]> {
  const songs = generateSongs(4999)
  const slides = songs.flatMap((song) => song.slides).slice(0, 100)
  await using program = await Program.launch()
  const { operator } = program
  await seed(program, { songs: [...songs, { id: 'long', title: 'Long song', slides }] })
  const library = librarySection(operator, 'Songs')
  const search = library.getByRole('searchbox')

  const index = indexSongs(songs)
  // Each run ranks a query that is one character longer, from "m" to the whole of "morning shall",
  // as typing would.
  const ranking = await medianMs(QUERY.length, (run) => searchSongs(index, QUERY.slice(0, run + 1)))
  // As many deletions follow as there are letters, so the field is empty again for the next keys.
  const searchKey = await keyToPaintMs(search, QUERY + '\b'.repeat(QUERY.length))
  // Every key of this kind replaces all the rows.
  const worstKey = await keyToPaintMs(search, '7\b3\b9\b4\b8\b')

  await search.fill('Long song')
  await rowAction(library, 'Long song', 'Edit')
  const lyrics = field(operator, 'Lyrics')
  await lyrics.press('ArrowDown')
  const editorKey = await keyToPaintMs(lyrics, WORDS)
  // Five keys are typed while the thumbnails are watched, hence the division by 5 below: 5
  // drawings give 1 for each key.
  const drawings = await drawingsOf(list(operator, 'Preview').getByRole('listitem'), () =>
    keyToPaintMs(lyrics, 'abcde'),
  )
  // The bare area has the same text and size but stands outside the editor, so its keys show what
  // the browser itself needs.
  await lyrics.evaluate((area: HTMLTextAreaElement) => {
    const bare = Object.assign(document.createElement('textarea'), { id: 'bare', value: area.value })
    bare.style.cssText = `position: fixed; top: 0; z-index: 9999; width: ${area.offsetWidth}px; height: ${area.offsetHeight}px`
    bare.spellcheck = false
    document.body.append(bare)
  })
  const bareKey = await keyToPaintMs(operator.locator('#bare'), WORDS)

  const baseline = { what: 'ranking', value: ranking }
  return [
    { what: 'a search key to paint, 5000 songs', value: searchKey, limit: 50, baseline },
    { what: 'a search key that replaces every row', value: worstKey, limit: 50, baseline },
    {
      what: 'an editor key to paint, 100 slides',
      value: editorKey,
      limit: 16,
      baseline: { what: 'a bare text area', value: bareKey },
    },
    { what: 'thumbnails drawn for each editor key', value: drawings / 5, unit: '', limit: 1 },
  ]
}

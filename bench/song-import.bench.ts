/*
 * Measures what songs cost the main process: reading and storing 2000 of them from archives, then
 * recording usage as songs go on air. Both parts share one repository in a temporary directory,
 * and the import runs first. Each measurement becomes a row with a limit and with a baseline of
 * simpler work.
 */
import { readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { translator } from '#i18n/index.ts'
import { archiveEntries } from '#song-formats/archive.ts'
import { zipOf } from '#song-formats/files.fixture.ts'
import { removeDir, temporaryDir } from '../e2e/program.ts'
import { parseSongInput } from '../src/main/db/input.ts'
import type { Repository } from '../src/main/db/repository.ts'
import { registerUsageIpc } from '../src/main/ipc/usage.ts'
import { PresentationController } from '../src/main/presentation/controller.ts'
import { importSongsInWorker } from '../src/main/songs/import-off-thread.ts'
import { generateRunningOrder, generateSongs, openLibraryIn } from './big-library.ts'
import { startWorker } from './built-worker.ts'
import { medianMs, type Row } from './row.ts'

async function importRows(repo: Repository, dir: string): Promise<Row[]> {
  // Each song becomes a ChordPro text: a comment line for the label of each slide, then its lines,
  // the first after a G chord and the others after a C chord.
  const sheets = generateSongs(2000).map(({ title, slides }) => {
    const sections = slides.map(({ label, lines }) => `{c: ${label}}\n[G]${lines.join('\n[C]')}`)
    return [`${title}.cho`, `{title: ${title}}\n${sections.join('\n\n')}`] as const
  })
  const paths = [0, 1, 2, 3].map((index) => join(dir, `${index}.zip`))
  // `splice` takes the sheets out of the list, so each of the four archives gets 500 different
  // songs.
  for (const path of paths) writeFileSync(path, await zipOf(Object.fromEntries(sheets.splice(0, 500))))

  const read = () => importSongsInWorker(startWorker, { paths, locale: 'en' })
  // The baseline expands the same entries but parses nothing, so the rest of the reading time is
  // the worker and the parsing.
  const unzipping = await medianMs(3, async () => {
    for (const path of paths)
      for await (const { expand } of archiveEntries(readFileSync(path))) await expand()
  })
  const { songs } = await read()
  if (songs.length !== 2000) throw new Error(`Only ${songs.length} songs were read`)
  // The batch goes before each id, so that a later run does not store again the ids of an earlier
  // one. The letters a and b keep checked and unchecked runs apart.
  const fresh = (batch: string) => songs.map((song) => ({ ...song, id: `${batch}-${song.id}` }))
  return [
    {
      what: 'read 2000 songs from four archives',
      value: await medianMs(3, read),
      limit: 3000,
      baseline: { what: 'unzipping alone', value: unzipping },
    },
    {
      what: 'main thread held while they are stored',
      value: await medianMs(3, (run) => repo.importSongs(fresh(`a${run}`).map(parseSongInput))),
      limit: 150,
      baseline: {
        what: 'stored unchecked',
        value: await medianMs(3, (run) => repo.importSongs(fresh(`b${run}`))),
      },
    },
  ]
}

async function usageRows(repo: Repository): Promise<Row[]> {
  const items = generateRunningOrder()
  repo.importSongs(generateSongs(items.length))
  repo.replaceServiceItems(items)
  const controller = new PresentationController({
    themes: () => ({ themes: [], activeThemeId: null }),
    videoOnBlack: () => 'pause',
    crossItems: () => true,
  })
  controller.setPlaylist(items)
  const recordUsage = registerUsageIpc({
    repo,
    controller,
    storageReady: Promise.resolve(),
    handle: () => {},
    mainT: () => translator('en'),
    showSave: () => Promise.resolve(null),
  })
  // The states are collected before any timing, so the work of the controller stays out of the
  // figures.
  const states = items.slice(-21).map(({ id }) => {
    controller.dispatch({ type: 'selectPreview', itemId: id, slideIndex: 0 })
    controller.dispatch({ type: 'take' })
    controller.dispatch({ type: 'goLive' })
    return controller.state()
  })
  const baseline = { what: 'listing 500 items', value: await medianMs(21, () => repo.listServiceItems()) }
  // Each run hands over the state of another item. The last one is also the controller's current
  // state, so the calls timed next repeat a song just recorded.
  const newSong = await medianMs(states.length, (run) => recordUsage(states[run]!))
  const sameSong = await medianMs(21, () => recordUsage(controller.state()))
  return [
    { what: 'usage listener, a new song', value: newSong, limit: 10, baseline },
    { what: 'usage listener, the same song', value: sameSong, limit: 0.5, baseline },
  ]
}

export default async function songImport(): Promise<Row[]> {
  const dir = temporaryDir()
  const repo = openLibraryIn(dir)
  try {
    return [...(await importRows(repo, dir)), ...(await usageRows(repo))]
  } finally {
    // The database is closed before its directory is removed, also when a measurement throws.
    repo.db.close()
    removeDir(dir)
  }
}

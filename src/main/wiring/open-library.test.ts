/*
 * Runs `openLibrary` on a directory seeded with finished files and leftovers of copies, and checks
 * that the sweep removes just the leftovers.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import { basename, dirname, join } from 'node:path'
import { expect, test } from 'vitest'
import { filesUnder } from '../media/libraries.fixture.ts'
import { temporaryDirectory } from '../support/temporary-directory.fixture.ts'
import { openLibrary } from './open-library.ts'

test('copies that a quit interrupted are gone after the next start', async () => {
  const dir = temporaryDirectory()
  const unfinished = ['media/ab/ab.mp4.1.2.cd.tmp', 'media/.tmp/1-2-x.png', 'fonts/ab.ttf.1.2.cd.tmp']
  for (const name of [...unfinished, 'media/ab/ab.mp4', 'fonts/ab.ttf']) {
    mkdirSync(dirname(join(dir, name)), { recursive: true })
    writeFileSync(join(dir, name), '')
  }
  const { repo, media, fonts, swept, stopHourlyBackups } = await openLibrary(dir, fetch)
  await swept
  // The timer goes first: left running, it would keep trying to back up a closed database.
  stopHourlyBackups()
  repo.db.close()
  expect([media.root, fonts.root].flatMap(filesUnder).map((file) => basename(file))).toEqual([
    'ab.mp4',
    'ab.ttf',
  ])
})

/*
 * Plays short scripts on a real controller with a test library, and checks which songs are
 * recorded as used and what the export writes. The usage listener is attached to the controller as
 * in the program, and the handlers are kept in a map to be called by channel. The date is set by
 * hand, so that a service can cross midnight.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { script, song as pages } from '#core/show/fixtures/running-order.ts'
import { translator } from '#i18n/index.ts'
import { item, openTestLibrary, song } from '../db/library.fixture.ts'
import { PresentationController } from '../presentation/controller.ts'
import { registerUsageIpc } from './usage.ts'

// Only the date is faked, because real timers must go on for the file work. Months count from
// zero, so this is 4 October at 23:00 local time, an hour before the day changes.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 9, 4, 23), toFake: ['Date'] }))
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/** The items "a" and "b" hold the songs of the same ids. */
function start() {
  const { repo, dir } = openTestLibrary()
  repo.importSongs([
    song('a', { title: '=A "1"', copyright: 'x\r\ny', ccliNumber: '7', artist: 'Ann' }),
    song('b'),
  ])
  // The item ids equal the song ids, so the controller's items lead to the songs of the library.
  repo.replaceServiceItems(['a', 'b'].map((id) => item(id, { songId: id })))
  const controller = new PresentationController({
    themes: () => ({ themes: [], activeThemeId: null }),
    videoOnBlack: () => 'pause',
    crossItems: () => true,
  })
  controller.setPlaylist([pages('a', 2), pages('b', 2)])
  const handlers = new Map<string, (...args: unknown[]) => unknown>()
  const showSave = vi.fn((): Promise<string | null> => Promise.resolve(join(dir, 'report.csv')))
  controller.onChange(
    registerUsageIpc({
      repo,
      controller,
      showSave,
      mainT: () => translator('en'),
      storageReady: Promise.resolve(),
      handle: (channel, handler) => handlers.set(channel, handler),
    }),
  )
  return {
    repo,
    dir,
    showSave,
    ask: (channel: string, from = '2026-10-01') => handlers.get(channel)?.(from, '2026-10-31'),
    run: (words: string) => script(words).forEach((intent) => controller.dispatch(intent)),
    // The bare years enclose every day of 2026, so a record with a wrong day of that year would
    // show up too.
    used: () => repo.listSongUsage('2026', '2027').map(({ songId, usedOn }) => `${songId} ${usedOn}`),
  }
}

test('a song counts once a day, and only when the congregation sees it', () => {
  const { repo, run, used } = start()
  const lookUp = vi.spyOn(repo, 'songIdOfItem')
  // b is first cued and then replaced by a, which goes live and counts. The next slide belongs to
  // a as well and needs no second lookup. b is taken while the screen is black, so it does not
  // count yet.
  run('b0 a0 goLive next black b0 take')
  expect(used()).toEqual(['a 2026-10-04'])
  expect(lookUp).toHaveBeenCalledOnce()
  // Lifting the black shows b, which now counts. Taking a again is a new lookup but adds no second
  // entry for that day.
  run('black a0 take')
  // One minute past midnight the same song is still on air, and its next slide counts for the new
  // day.
  vi.setSystemTime(new Date(2026, 9, 5, 0, 1))
  run('next')
  expect(used()).toEqual(['a 2026-10-04', 'b 2026-10-04', 'a 2026-10-05'])
})

test('the report is a file that a spreadsheet shows as it is', async () => {
  const { dir, run, ask, showSave } = start()
  run('a0 goLive')
  expect(await ask('usage-export')).toBe('report.csv')
  expect(readFileSync(join(dir, 'report.csv'), 'utf8')).toBe(
    '\uFEFF"Date","Title","Author","CCLI song #","Copyright"\r\n"2026-10-04","\'=A ""1""","Ann","7","x y"\r\n',
  )
  // A dialog that is cancelled answers null, and so does the export.
  showSave.mockResolvedValue(null)
  expect(await ask('usage-export')).toBeNull()
  await expect(ask('usage-list', '2026-1-1')).rejects.toThrow('Invalid range')
})

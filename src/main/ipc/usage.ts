/*
 * Answers the usage list and its CSV export, and returns the listener that fills them. The caller
 * attaches that listener to the controller, which then passes it every state. It remembers the
 * last item and day it handled, so moving through the slides of one song costs one lookup.
 */
import { writeFile } from 'node:fs/promises'
import { basename } from 'node:path'
import { isDay, localDay } from '#core/day.ts'
import type { MainContext } from '../context.ts'
import type { StateListener } from '../presentation/controller.ts'
import { usageCsv } from '../songs/usage-csv.ts'
import { messageOf } from '../support/message-of.ts'
import { writeAtomically } from '../support/write-atomically.ts'

/**
 * Takes nothing but two valid days, so 2026-1-1 is refused. It does not compare them with each
 * other.
 */
function parsePeriod(from: unknown, to: unknown): [from: string, to: string] {
  if (!isDay(from) || !isDay(to)) throw new Error('Invalid range')
  return [from, to]
}

/** Answers the listener that records every song that is seen on air, once a day. */
export function registerUsageIpc(
  ctx: Pick<MainContext, 'repo' | 'controller' | 'storageReady' | 'handle' | 'mainT' | 'showSave'>,
): StateListener {
  ctx.handle('usage-list', async (from, to) => {
    await ctx.storageReady
    return ctx.repo.listSongUsage(...parsePeriod(from, to))
  })
  ctx.handle('usage-export', async (from, to) => {
    await ctx.storageReady
    // Checked before the dialog opens, so a bad period fails without asking for a file.
    const period = parsePeriod(from, to)
    const t = ctx.mainT()
    const path = await ctx.showSave({
      title: t('dialogs.exportUsage'),
      fileName: `ccli-${period.join('_')}.csv`,
      filters: [{ name: 'CSV', extensions: ['csv'] }],
    })
    if (!path) return null
    const csv = usageCsv(ctx.repo.listSongUsage(...period), t)
    // The text goes to a temporary path first, so a failed write does not leave half a report
    // under the chosen name.
    await writeAtomically(path, (temporary) => writeFile(temporary, csv))
    return basename(path)
  })

  // Spares the library a query for every slide of the same song.
  let lastUse = ''
  return function recordUsage({ isLive, isBlack, program, layers }) {
    // A song counts when its slide can be seen: live, not black, and with the slide layer showing.
    // Leaving early keeps the last use as it was.
    if (!isLive || isBlack || !program || !layers.slide) return
    const item = ctx.controller.items.find(({ id }) => id === program.itemId)
    if (item?.type !== 'song') return
    const now = new Date()
    // Joins item and local day, such as "a|2026-10-04". After midnight the key differs, so a song
    // still on air is recorded for the new day too.
    const use = `${item.id}|${localDay(now)}`
    if (use === lastUse) return
    // Set before the attempt, so a failing library is not asked again at each slide, but at the
    // next change of item or day.
    lastUse = use
    try {
      const songId = ctx.repo.songIdOfItem(item.id)
      // The item may have no song in the library, and then nothing is recorded.
      const song = songId && ctx.repo.getSong(songId)
      if (song) ctx.repo.recordSongUsage(song, localDay(now), now.toISOString())
    } catch (error) {
      // Logged and not thrown on, since a missed record must not disturb the show.
      console.error('[usage] record failed', messageOf(error))
    }
  }
}

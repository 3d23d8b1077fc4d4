// The process that killed.test.ts kills. It prints 0 before it opens the library, then the number of
// every round of saves once that is done; backups run beside the saves all the time.
import { writeSync } from 'node:fs'
import { join } from 'node:path'
import { setImmediate } from 'node:timers/promises'
import { backupDatabase } from './backup.ts'
import { openAndMigrate } from './database.ts'
import { Repository } from './repository.ts'

const [, , dir = ''] = process.argv
const backups = join(dir, 'backups')

writeSync(1, '0\n')
const { db } = openAndMigrate(join(dir, 'orvanta.sqlite'), backups)
const repo = new Repository(db)

async function backUpForever(): Promise<never> {
  for (;;) await backupDatabase(db, backups, 2)
}
void backUpForever()

for (let round = repo.listSongs().length + 1; ; round++) {
  const title = String(round)
  const items = Array.from({ length: 100 }, (_, index) => ({
    id: `i${index}`,
    type: 'song' as const,
    title,
    slides: [],
  }))
  const books = [{ name: 'Genesis', short: '', chapters: [Array<string>(1000).fill(title)] }]
  repo.replaceServiceItems(items)
  repo.saveBible({ id: 'b', name: title, abbreviation: '', books })
  repo.upsertSong({ id: `s${round}`, title, slides: [] })
  writeSync(1, `${round}\n`)
  await setImmediate()
}

/*
 * Measures how media files and fonts are hashed, registered and looked up, using the main process
 * modules directly without launching the program. All of it happens in one temporary folder with a
 * freshly migrated database, whose repository is shared by the media registry and the font
 * library. The large video is handled first although its rows are listed second. The folder is
 * removed at the end and also on an interrupt, because the files can be very large.
 */
import { createHash } from 'node:crypto'
import { createReadStream, rmSync } from 'node:fs'
import { mkdtemp, statfs, truncate, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { monitorEventLoopDelay } from 'node:perf_hooks'
import { pipeline } from 'node:stream/promises'
import { FONT_LIMITS } from '#core/limits.ts'
import { openAndMigrate } from '../src/main/db/database.ts'
import { Repository } from '../src/main/db/repository.ts'
import { fontOf } from '../src/main/fonts/font-file.fixture.ts'
import { GoogleFontsClient } from '../src/main/fonts/google-client.ts'
import { FontLibrary } from '../src/main/fonts/library.ts'
import { answerMediaRequest } from '../src/main/media/answer-request.ts'
import { hashFile } from '../src/main/media/hash-file.ts'
import { MediaRegistry } from '../src/main/media/registry.ts'
import { mediaUrlFor } from '../src/main/media/urls.ts'
import { medianMs, type Row } from './row.ts'

const MIB = 1024 * 1024
const GIB = 1024 * MIB

/**
 * Truncating an empty file to a larger size extends it with zeros. Where the file system supports
 * holes this takes hardly any room or time.
 */
async function sparseFile(path: string, size: number): Promise<string> {
  await writeFile(path, '')
  await truncate(path, size)
  return path
}

async function hashing(dir: string): Promise<Row> {
  const file = join(dir, 'clip.mp4')
  await writeFile(file, Buffer.alloc(256 * MIB, 'clip'))
  return {
    what: 'hash 256 MiB',
    value: await medianMs(5, () => hashFile(file)),
    baseline: {
      what: 'a stream with the default chunks',
      value: await medianMs(5, () => pipeline(createReadStream(file), createHash('sha256'))),
    },
  }
}

async function largeVideo(dir: string, media: MediaRegistry): Promise<Row[]> {
  // The copy of a sparse file takes real room where the file system cannot share blocks.
  const { bavail, bsize } = await statfs(dir)
  // With more than 8 GiB free the video has 4 GiB, so source and copy fit together. Otherwise it
  // has 256 MiB.
  const size = bavail * bsize > 8 * GIB ? 4 * GIB : GIB / 4
  const source = await sparseFile(join(dir, 'sermon.mp4'), size)

  const before = process.memoryUsage.rss()
  let peak = before
  // Samples the memory every 20 ms. The peak starts at the first reading, so the gain cannot be
  // negative.
  const sampler = setInterval(() => (peak = Math.max(peak, process.memoryUsage.rss())), 20)
  const delay = monitorEventLoopDelay({ resolution: 1 })
  delay.enable()
  const start = performance.now()
  // The timer is stopped even if registering fails, as it would otherwise keep the process
  // running.
  const { hash } = await media.register(source).finally(() => clearInterval(sampler))
  const duration = performance.now() - start
  delay.disable()

  const files = { mediaFile: (wanted: string) => media.resolve(wanted), fontFile: () => null }
  // Reading the whole body makes its transfer part of the time, and the length shows that the
  // range was respected. Both ranges used below cover 65,536 bytes: the last ones of the file, and
  // 0 to 65535 with both ends included.
  const read = async (Range: string) => {
    const response = await answerMediaRequest(new Request(mediaUrlFor(hash), { headers: { Range } }), files)
    if ((await response.bytes()).length !== 65536) throw new Error(`${Range} was not answered`)
  }
  // The delay monitor reports nanoseconds, so 8,000,000 becomes 8 ms. Reading the end should cost
  // about as much as reading the start, which is why they are shown together.
  return [
    {
      what: `register a sparse file of ${size / GIB} GiB`,
      value: duration,
      baseline: { what: 'hashing it alone', value: await medianMs(1, () => hashFile(source)) },
    },
    { what: '  memory gained meanwhile', value: (peak - before) / MIB, unit: 'MiB', limit: 32 },
    {
      what: '  event loop delay, 99th percentile',
      value: delay.percentile(99) / 1e6,
      limit: 8,
      baseline: { what: 'the longest', value: delay.max / 1e6 },
    },
    {
      what: '  read its last 64 KiB',
      value: await medianMs(51, () => read('bytes=-65536')),
      limit: 8,
      baseline: { what: 'its first', value: await medianMs(51, () => read('bytes=0-65535')) },
    },
  ]
}

async function fontLookups(dir: string, repo: Repository): Promise<Row> {
  const fonts = new FontLibrary(join(dir, 'fonts'), repo, new GoogleFontsClient(fetch))
  const file = join(dir, 'font.ttf')
  for (let family = 0; family < FONT_LIMITS.fonts; family++) {
    // The same path is overwritten for each family, so adding one must be finished before the next
    // is written.
    await writeFile(file, fontOf(`Family ${family}`))
    await fonts.addFiles([file])
  }
  // The run number picks the family, which spreads the lookups over the list instead of repeating
  // one.
  const lookUp = (run: number) => fonts.resolve(fonts.list()[run]?.faces[0]?.hash ?? '')
  return {
    what: `list and resolve among ${fonts.list().length} font families`,
    value: await medianMs(FONT_LIMITS.fonts, lookUp),
    limit: 0.1,
    baseline: { what: 'listing them from the database', value: await medianMs(51, () => repo.listFonts()) },
  }
}

export default async function measureMedia(): Promise<Row[]> {
  const dir = await mkdtemp(join(tmpdir(), 'orvanta-bench-'))
  const { db } = openAndMigrate(join(dir, 'library.sqlite'))
  // Synchronous throughout, because the interrupt handler exits the process right after it.
  const cleanUp = () => {
    db.close()
    rmSync(dir, { recursive: true, force: true })
  }
  // Ctrl+C must not leave gigabytes behind.
  const interrupt = () => {
    cleanUp()
    // By convention 128 plus 2, the number of SIGINT.
    process.exit(130)
  }
  process.once('SIGINT', interrupt)
  try {
    const repo = new Repository(db)
    const video = await largeVideo(dir, new MediaRegistry(join(dir, 'media'), repo))
    return [await hashing(dir), ...video, await fontLookups(dir, repo)]
  } finally {
    // Taken off first, so an interrupt during the clean-up cannot close the database a second
    // time.
    process.off('SIGINT', interrupt)
    cleanUp()
  }
}

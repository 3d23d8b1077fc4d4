/*
 * Reads posted Bible files and posts back what they hold.
 */
import type { BibleFile } from '#core/bible/bible.ts'
import { bibleFromFiles } from '#core/bible/import.ts'

addEventListener('message', ({ data }: MessageEvent<BibleFile[]>) => postMessage(bibleFromFiles(data)))

/*
 * Turns the bytes of one picked file into songs and issues. A file is sorted by a fixed series of
 * checks: empty, refused by extension, ZIP by content, and otherwise text for a reader chosen by
 * extension and content. Each accepted archive entry goes through the same checks one level
 * deeper. All levels draw on one byte budget, and its exhaustion is reported once, at the top.
 */
import { compact } from '#core/parse.ts'
import type { SongImportIssue, SongImportIssueProblem } from '#core/songs/import-result.ts'
import { archiveEntries, isZipArchive } from './archive.ts'
import { chooseReader, READABLE_EXTENSIONS } from './choose-reader.ts'
import { fileExtension } from './clean.ts'
import { decodeSongText } from './decode.ts'
import { REFUSED_EXTENSIONS } from './extensions.ts'
import type { ParsedSong } from './parsed-song.ts'

/** An archive, and one inside it. */
const MAX_ARCHIVE_DEPTH = 2
/**
 * A zero byte beyond this range goes unnoticed, and the file is treated as text.
 */
const BINARY_CHECK_BYTES = 4096

export interface ArchiveLimits {
  /**
   * Counted anew for each archive, nested ones included; entries skipped for their size do not
   * count.
   */
  maxEntries: number
  /**
   * Applies to the packed and the expanded size. An entry of exactly this size is still read.
   */
  maxEntryBytes: number
  /** For one picked file, the archives inside it included. */
  maxExpandedBytes: number
}

export interface ParsedFile {
  songs: ParsedSong[]
  issues: SongImportIssue[]
}

/** Shared by everything that is read out of one picked file. */
interface Expansion extends ArchiveLimits {
  /** Below zero once an entry no longer fitted. */
  bytesLeft: number
}

const refusal = (file: string, problem: SongImportIssueProblem, detail?: string): ParsedFile => ({
  songs: [],
  issues: [compact({ file, problem, detail })],
})

const merged = (files: ParsedFile[]): ParsedFile => ({
  songs: files.flatMap(({ songs }) => songs),
  issues: files.flatMap(({ issues }) => issues),
})

function looksBinary(bytes: Uint8Array): boolean {
  // UTF-16 text is full of zero bytes, so its mark has to exempt it from the check.
  const isUtf16 = (bytes[0] === 0xff && bytes[1] === 0xfe) || (bytes[0] === 0xfe && bytes[1] === 0xff)
  return !isUtf16 && bytes.subarray(0, BINARY_CHECK_BYTES).includes(0)
}

function readText(name: string, extension: string, bytes: Uint8Array): ParsedFile {
  const unsupported = refusal(name, 'unsupported_format', extension)
  const readable = READABLE_EXTENSIONS.includes(extension)
  if (looksBinary(bytes)) {
    const detail = extension === 'pro' ? 'propresenter7' : extension || 'binary'
    return readable ? refusal(name, 'binary_file', detail) : unsupported
  }
  try {
    const text = decodeSongText(bytes)
    // Only for extensions that are read: a blank file of another kind is left to the choice of
    // reader.
    if (readable && !text.trim()) return refusal(name, 'empty_file')
    // Undefined means that no reader fits, an empty list that the reader found no title; the two
    // are reported differently.
    const songs = chooseReader(extension, text)?.(text, name)
    if (!songs) return unsupported
    return songs.length > 0 ? { songs, issues: [] } : refusal(name, 'no_title', extension)
  } catch {
    return refusal(name, 'parse_failed', extension)
  }
}

/** One entry at a time: a few kilobytes can stand for gigabytes. */
async function readArchive(name: string, bytes: Uint8Array, expansion: Expansion, depth: number) {
  const files: ParsedFile[] = []
  let taken = 0
  try {
    for await (const { path, expandedBytes, packedBytes, expand } of archiveEntries(bytes)) {
      // Tested before an entry is taken, so an archive with exactly the permitted number ends
      // without an issue.
      if (taken === expansion.maxEntries) {
        files.push(refusal(name, 'song_limit'))
        break
      }
      // Judged by the declared sizes before anything is expanded. A skipped entry costs no budget.
      if (Math.max(expandedBytes, packedBytes) > expansion.maxEntryBytes) {
        files.push(refusal(`${name}/${path}`, 'too_large'))
        continue
      }
      // Paid before expanding and never refunded. Once below zero it stays there, so the loops of
      // the enclosing archives stop at their next entry too, while songs already read are kept.
      expansion.bytesLeft -= expandedBytes
      if (expansion.bytesLeft < 0) break
      taken++
      files.push(await readFile(`${name}/${path}`, await expand(), expansion, depth + 1))
    }
  } catch {
    // Any failure while listing or expanding ends here, and what this archive gave so far is
    // dropped. An inner archive catches its own failure, so the outer one goes on.
    return refusal(name, 'encrypted_archive')
  }
  return merged(files)
}

async function readFile(
  name: string,
  bytes: Uint8Array,
  expansion: Expansion,
  depth: number,
): Promise<ParsedFile> {
  if (bytes.length === 0) return refusal(name, 'empty_file')
  const extension = fileExtension(name)
  // Before the archive check: Office documents are archives too.
  const refused = REFUSED_EXTENSIONS.get(extension)
  if (refused) return refusal(name, 'unsupported_format', refused)
  if (!isZipArchive(bytes)) return readText(name, extension, bytes)
  // The picked archive has depth 0 and one inside it 1; a third level arrives with 2 and is
  // refused unopened.
  if (depth >= MAX_ARCHIVE_DEPTH) return refusal(name, 'archive_failed', 'nested')
  return readArchive(name, bytes, expansion, depth)
}

/** The songs of one picked file, and why it or a file inside it gave none. Never rejects. */
export async function parseFile(name: string, bytes: Uint8Array, limits: ArchiveLimits): Promise<ParsedFile> {
  // A new object, so the caller's limits stay unchanged while every level lowers the same count.
  const expansion = { ...limits, bytesLeft: limits.maxExpandedBytes }
  const file = await readFile(name, bytes, expansion, 0)
  return expansion.bytesLeft < 0 ? merged([file, refusal(name, 'too_large')]) : file
}

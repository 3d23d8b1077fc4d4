import { Uint8ArrayReader, Uint8ArrayWriter, ZipReader } from '@zip.js/zip.js/lib/zip-core-native.js'

export interface ArchiveEntry {
  path: string
  /** Declared by the archive; `expand` fails when it is false. */
  expandedBytes: number
  packedBytes: number
  expand: () => Promise<Uint8Array>
}

/** "PK", then a file's header or the end record of an empty archive. */
export const isZipArchive = (bytes: Uint8Array): boolean =>
  bytes[0] === 0x50 && bytes[1] === 0x4b && (bytes[2] === 3 || bytes[2] === 5)

/** Folders, hidden files, and what the desktops add by themselves. */
const IGNORED_PATH = /(^|\/)(__MACOSX\/|\.[^/]*$|Thumbs\.db$)|\/$/

/** The files that hold anything, in archive order. Throws on a damaged or encrypted archive. */
export async function* archiveEntries(bytes: Uint8Array): AsyncGenerator<ArchiveEntry> {
  const reader = new ZipReader(new Uint8ArrayReader(bytes), {
    useWebWorkers: false,
    checkCrc32: true,
    checkOverlappingEntry: true,
    // The names are only shown, never used as paths.
    filenameValidation: 'tolerant',
  })
  for await (const entry of reader.getEntriesGenerator()) {
    if (entry.directory || entry.uncompressedSize === 0 || IGNORED_PATH.test(entry.filename)) continue
    yield {
      path: entry.filename,
      expandedBytes: entry.uncompressedSize,
      packedBytes: entry.compressedSize,
      expand: () => entry.getData(new Uint8ArrayWriter()),
    }
  }
}

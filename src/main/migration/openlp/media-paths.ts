import nativePaths, { type PlatformPath } from 'node:path'
import { asRecord, isList } from '#core/parse.ts'
import { parseJson } from '../../db/cells.ts'

const MAX_PATH_CHARS = 1024
const PATH_START = /[a-z]:[\\/]|\//i
const PATH_JSON = /"(?:parts|__Path__)"\s*:\s*\[[^\]]{0,4096}\]/g
const NEVER_IN_A_PATH = new Set('"\'<>|*?\r\n')

/** From a plain path (version 2) or the JSON of its parts (version 3). Null unless it is absolute. */
export function openLpPath(raw: unknown, paths: PlatformPath = nativePaths): string | null {
  let path = typeof raw === 'string' ? raw.trim() : ''
  if (path.startsWith('{')) {
    const json = asRecord(parseJson<unknown>(path, null))
    const parts = json.parts ?? json['__Path__']
    if (!isList(parts) || !parts.every((part) => typeof part === 'string')) return null
    path = paths.join(...parts)
  }
  return paths.isAbsolute(path) ? path : null
}

/** Finds the endings and looks back from each: looking ahead from every slash takes quadratic time. */
function* plainPaths(text: string, extensions: readonly string[]): Generator<string> {
  // The registry parts the entries of a list with "\0".
  const endings = new RegExp(String.raw`\.(?:${extensions.join('|')})(?=["'<,\]\s]|\\0|$)`, 'gi')
  let previousEnd = 0
  for (const { 0: ending, index } of text.matchAll(endings)) {
    const earliest = Math.max(previousEnd, index - MAX_PATH_CHARS)
    let from = index
    while (from > earliest && !NEVER_IN_A_PATH.has(text.charAt(from - 1))) from--
    previousEnd = index + ending.length

    const stretch = text.slice(from, previousEnd)
    const start = stretch.search(PATH_START)
    if (start < 0) continue
    yield stretch.slice(start)
    // A comma may be part of the name, or end the entry before this one.
    for (const comma of stretch.matchAll(/, (?=[a-z]:[\\/]|\/)/gi)) yield stretch.slice(comma.index + 2)
  }
}

/** Whatever looks like a path, however it is escaped. The caller keeps those that exist. */
export function mediaPathsInSettings(
  settings: string,
  extensions: readonly string[],
  paths: PlatformPath = nativePaths,
): string[] {
  const text = settings.replaceAll('\\\\', '\\').replaceAll('\\"', '"').replaceAll('&quot;', '"')
  const fromJson = Array.from(text.matchAll(PATH_JSON), ([member]) => openLpPath(`{${member}}`, paths) ?? '')
  const isWanted = (path: string) => extensions.includes(paths.extname(path).slice(1).toLowerCase())
  return [...new Set([...plainPaths(text, extensions), ...fromJson.filter(isWanted)])]
}

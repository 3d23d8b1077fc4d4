/*
 * Checks the order of precedence between the directory names, and that a cache file such as
 * `Cookies` does not make a directory count as a library.
 */
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { resolveUserDataDir } from './user-data.ts'

test.each([
  [[], 'Calvesta Orvanta'],
  [['Pewlight/Cookies'], 'Calvesta Orvanta'],
  [['Calvesta Orvanta/Cookies', 'pewlight/songs.json'], 'pewlight'],
  [['Pewlight/orvanta.sqlite', 'pewlight/songs.json'], 'Pewlight'],
  [['Pewlight/orvanta.sqlite', 'Calvesta Orvanta/themes.json'], 'Calvesta Orvanta'],
])('with the files %j the library is in %s', (files, directory) => {
  // The comparison is exact, so `Pewlight` and `pewlight` differ here on every platform.
  const exists = (path: string) => files.some((file) => join('data', file) === path)
  expect(resolveUserDataDir('data', exists)).toBe(join('data', directory))
})

/*
 * Checks the commit name that a build carries and the structure of the icon file in the build
 * folder.
 */
import { readFileSync } from 'node:fs'
import { join, parse } from 'node:path'
import { expect, test } from 'vitest'
import { buildCommit } from './build-commit.ts'
import { encodeIco } from './ico.ts'
import { ROOT } from './paths.ts'

test.each([
  [{ BUILD_COMMIT: '0123456789abcdef', GITHUB_SHA: 'fffffff' }, '0123456'],
  [{ BUILD_COMMIT: '', GITHUB_SHA: 'fffffffff' }, 'fffffff'],
  [{ BUILD_COMMIT: 'main' }, 'dev'],
  [{}, 'dev'],
])('outside a repository the build commit for %j is %s', (env, commit) => {
  // At the root of the file system git finds no repository, so only the environment can name a
  // commit.
  expect(buildCommit(env, parse(ROOT).root)).toBe(commit)
})

test('every entry of the Windows icon points at a picture of its size', () => {
  const ico = readFileSync(join(ROOT, 'build', 'icon.ico'))
  const images = Array.from({ length: ico.readUInt16LE(4) }, (_, index) => {
    // An entry gives the picture's length at byte 8 and its offset at byte 12; a PNG has its width
    // at byte 16, big-endian.
    const entry = ico.subarray(6 + 16 * index)
    const png = ico.subarray(entry.readUInt32LE(12)).subarray(0, entry.readUInt32LE(8))
    return { stated: entry[0], size: png.readUInt32BE(16), png }
  })
  expect(images.map(({ size }) => size)).toEqual([16, 24, 32, 48, 64, 128, 256])
  expect(images.map(({ stated }) => stated)).toEqual([16, 24, 32, 48, 64, 128, 0])
  expect(encodeIco(images).equals(ico)).toBe(true)
})

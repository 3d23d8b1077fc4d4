/*
 * Checks which path leads the search list on each of three platforms, first with both folder
 * variables set, then with an empty one.
 */
import { expect, test } from 'vitest'
import { runtimeFiles } from './runtime-files.ts'

test.each([
  [
    'win32',
    'D:\\six',
    'D:\\six\\Processing.NDI.Lib.x64.dll',
    'C:\\Program Files\\NDI\\NDI 6 Runtime\\v6\\Processing.NDI.Lib.x64.dll',
  ],
  ['darwin', '/six', '/six/libndi.dylib', '/usr/local/lib/libndi.dylib'],
  ['linux', '/six', '/six/libndi.so.6', 'libndi.so.6'],
] as const)('on %s the newest named folder comes before the usual places', (platform, dir, named, usual) => {
  expect(runtimeFiles(platform, { NDI_RUNTIME_DIR_V5: 'five', NDI_RUNTIME_DIR_V6: dir })[0]).toBe(named)
  // An empty variable counts as unset, and without ProgramFiles the Windows path starts from
  // C:/Program Files.
  expect(runtimeFiles(platform, { NDI_RUNTIME_DIR_V6: '' })[0]).toBe(usual)
})

import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { temporaryDirectory } from '../../src/main/support/temporary-directory.fixture.ts'
import { electronSwitches, rejoinScreenInfo, sandboxObstacle } from './runtime.ts'

test.for([
  '--screen-info={1600x900 label=Operator}{1920x1080 label=Projector}',
  '--screen-info={0,0 1600x900} {1600,0 1920x1080 label=Projector}',
  '--screen-info={800x600}',
])('%s means the same with and without quotes', (screens) => {
  const args = ['--headless', screens, 'calvesta-orvanta://open?church=grace', '--lang=it']
  expect(rejoinScreenInfo(args)).toEqual(args)
  expect(rejoinScreenInfo(args.join(' ').split(' '))).toEqual(args)
})

test.each([
  ['linux', { DISPLAY: ':0', WAYLAND_DISPLAY: 'wayland-0' }, [], ['--ozone-platform=x11']],
  ['linux', { DISPLAY: ':0' }, ['--ozone-platform=wayland'], ['--ozone-platform=wayland']],
  ['linux', { WAYLAND_DISPLAY: 'wayland-0' }, [], []],
  ['darwin', { DISPLAY: ':0' }, [], []],
] as const)('on %s with %j and %j Electron gets %j', (platform, env, args, switches) => {
  expect(electronSwitches([...args], { platform, env })).toEqual(switches)
})

test('a sandbox helper that is not setuid root is an obstacle only where user namespaces are banned', () => {
  const dir = temporaryDirectory()
  const [electron, helper, ban] = [join(dir, 'electron'), join(dir, 'chrome-sandbox'), join(dir, 'ban')]
  writeFileSync(helper, '')
  expect(sandboxObstacle(electron, ban)).toBeUndefined()
  writeFileSync(ban, '0\n')
  expect(sandboxObstacle(electron, ban)).toBeUndefined()
  writeFileSync(ban, '1\n')
  expect(sandboxObstacle(electron, ban)).toContain(`sudo chmod 4755 '${helper}'`)
})

// The installer builder has a folder of its own, so that a first `npm start` does not wait for its 280 packages.
import { join } from 'node:path'
import { installPackages } from './install-packages.mjs'
import { ROOT } from './paths.ts'
import { takeTurns } from './take-turns.mjs'

export const PACKAGING = join(ROOT, 'packaging')
export const BUILDER = join(PACKAGING, 'node_modules', 'electron-builder', 'cli.js')

export async function installBuilder(): Promise<boolean> {
  let installed = false
  await takeTurns(PACKAGING, async () => void (installed = await installPackages(PACKAGING)))
  return installed
}

import { accessSync, constants, mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { app } from './app.ts'

/** Electron becomes ready without a place for its profile, too, and the program can then say what is wrong. */
export function ownDir(name: string): string {
  try {
    const dir = join(app.hostDir, name)
    mkdirSync(dir, { recursive: true })
    accessSync(dir, constants.W_OK)
    return dir
  } catch {
    const dir = mkdtempSync(join(app.getPath('temp'), `host-${name}-`))
    process.once('exit', () => rmSync(dir, { recursive: true, force: true, maxRetries: 5 }))
    return dir
  }
}

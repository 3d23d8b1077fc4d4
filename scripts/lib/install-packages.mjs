import { createHash } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { runToEnd } from './run-to-end.mjs'

/**
 * Installs what the folder's lock file names, unless that is there already. Answers whether it is there now.
 * @param {string} folder
 */
export async function installPackages(folder) {
  const stamp = join(folder, 'node_modules', '.installed')
  const wanted = createHash('sha256')
    .update(readFileSync(join(folder, 'package-lock.json')))
    .digest('hex')
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return true

  console.log('Installing packages…')
  // The project's own Node must not run the command that deletes it.
  const PATH = (process.env.PATH ?? '')
    .split(delimiter)
    .filter((entry) => entry !== join(folder, 'node_modules', '.bin'))
    .join(delimiter)
  const install = ['npm', 'ci', '--include=dev', '--include=optional', '--loglevel=error']
  const status = await runToEnd(install, {
    cwd: folder,
    env: { ...process.env, PATH },
    shell: process.platform === 'win32',
    // Asked politely, npm first unpacks everything and then deletes it again. The next install clears up anyway.
    killSignal: 'SIGKILL',
  })
  if (status === 0) writeFileSync(stamp, wanted)
  return status === 0
}

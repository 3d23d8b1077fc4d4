// The door to every npm script. It runs on whatever Node the system has, before anything is installed:
// it installs what is missing and then hands over to scripts/<task>.ts on Node 24.
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { delimiter, dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { runToEnd } from './lib/run-to-end.mjs'
import { takeTurns } from './lib/take-turns.mjs'

const root = dirname(dirname(fileURLToPath(import.meta.url)))
const bin = join(root, 'node_modules', '.bin')
const isWindows = process.platform === 'win32'

/** @type {(sentence: string) => never} */
function fail(sentence) {
  console.error(sentence)
  process.exit(1)
}

async function installPackages() {
  const stamp = join(root, 'node_modules', '.installed')
  const wanted = createHash('sha256')
    .update(readFileSync(join(root, 'package-lock.json')))
    .digest('hex')
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return

  console.log('Installing packages…')
  // The project's own Node must not run the command that deletes it.
  const PATH = (process.env.PATH ?? '')
    .split(delimiter)
    .filter((entry) => entry !== bin)
    .join(delimiter)
  const install = ['npm', 'ci', '--include=dev', '--include=optional', '--loglevel=error']
  const status = await runToEnd(install, {
    cwd: root,
    env: { ...process.env, PATH },
    shell: isWindows,
    // Asked politely, npm first unpacks everything and then deletes it again. The next install clears up anyway.
    killSignal: 'SIGKILL',
  })
  if (status !== 0) fail('The packages were not installed: run the command again.')
  writeFileSync(stamp, wanted)
}

function findNode24() {
  if (existsSync(join(bin, 'node'))) return join(bin, 'node')
  if (Number.parseInt(process.versions.node, 10) >= 24) return process.execPath
  return fail('Install Node 24 or newer and run the command again.')
}

await takeTurns(root, installPackages)
const node = findNode24()
const [task, ...switches] = process.argv.slice(2)
const command = [node, join(root, 'scripts', `${task}.ts`), ...switches]

// Replacing this process leaves nobody between a signal and the task.
if (!isWindows) process.execve?.(node, command)
process.exit(await runToEnd(command))

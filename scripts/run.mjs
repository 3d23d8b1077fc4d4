// The door to every npm script. It runs on whatever Node the system has, before anything is installed:
// it installs what is missing and then hands over to scripts/<task>.ts on Node 24.
import { existsSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { installPackages } from './lib/install-packages.mjs'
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

function findNode24() {
  if (existsSync(join(bin, 'node'))) return join(bin, 'node')
  if (Number.parseInt(process.versions.node, 10) >= 24) return process.execPath
  return fail('Install Node 24 or newer and run the command again.')
}

await takeTurns(root, async () => {
  if (!(await installPackages(root))) fail('The packages were not installed: run the command again.')
})
const node = findNode24()
const [task, ...switches] = process.argv.slice(2)
const command = [node, join(root, 'scripts', `${task}.ts`), ...switches]

// Replacing this process leaves nobody between a signal and the task.
if (!isWindows) process.execve?.(node, command)
process.exit(await runToEnd(command))

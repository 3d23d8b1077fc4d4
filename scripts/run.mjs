// The door to every npm script. It runs on whatever Node the system has, before anything is installed:
// it installs what is missing and then hands over to scripts/<task>.ts on Node 24.
import { spawn, spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { constants } from 'node:os'
import { delimiter, dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'

const root = dirname(dirname(fileURLToPath(import.meta.url)))
const bin = join(root, 'node_modules', '.bin')

/** @type {(sentence: string) => never} */
function fail(sentence) {
  console.error(sentence)
  process.exit(1)
}

function installPackages() {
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
  const { status } = spawnSync('npm ci --include=dev --include=optional --loglevel=error', {
    cwd: root,
    env: { ...process.env, PATH },
    shell: true,
    stdio: 'inherit',
  })
  if (status !== 0) fail('The packages could not be installed: check the network and run the command again.')
  writeFileSync(stamp, wanted)
}

function findNode24() {
  if (existsSync(join(bin, 'node'))) return join(bin, 'node')
  if (Number.parseInt(process.versions.node, 10) >= 24) return process.execPath
  return fail('Install Node 24 or newer and run the command again.')
}

installPackages()
const node = findNode24()
const [task, ...switches] = process.argv.slice(2)
const args = [join(root, 'scripts', `${task}.ts`), ...switches]

// Replacing this process leaves nobody between a signal and the task.
if (process.platform !== 'win32') process.execve?.(node, [node, ...args])

const child = spawn(node, args, { stdio: 'inherit' })
process.on('SIGINT', () => child.kill('SIGINT'))
process.on('SIGTERM', () => child.kill('SIGTERM'))
child.on('exit', (code, signal) => process.exit(code ?? 128 + constants.signals[signal ?? 'SIGKILL']))

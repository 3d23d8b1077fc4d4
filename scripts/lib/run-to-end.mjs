import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { constants } from 'node:os'

const SIGNALS = /** @type {const} */ (['SIGINT', 'SIGTERM'])

/**
 * Passes signals on while the command runs (as `killSignal`, if given), and answers its exit code.
 * @param {string[]} command
 * @param {import('node:child_process').SpawnOptions} [options]
 */
export async function runToEnd([file = '', ...args], options) {
  const child = spawn(file, args, { stdio: 'inherit', ...options })
  const passOn = (/** @type {NodeJS.Signals} */ signal) => void child.kill(options?.killSignal ?? signal)
  for (const signal of SIGNALS) process.on(signal, passOn)
  await once(child, 'exit')
  for (const signal of SIGNALS) process.off(signal, passOn)
  return child.exitCode ?? 128 + constants.signals[child.signalCode ?? 'SIGKILL']
}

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
  /** @param {NodeJS.Signals} signal */
  function passOn(signal) {
    // On Windows the console tells the child of Ctrl+C itself, and every signal from here kills at once.
    if (process.platform !== 'win32' || signal !== 'SIGINT') child.kill(options?.killSignal ?? signal)
  }
  for (const signal of SIGNALS) process.on(signal, passOn)
  await once(child, 'exit')
  for (const signal of SIGNALS) process.off(signal, passOn)
  return exitCodeOf(child)
}

/**
 * As a shell reports it.
 * @param {import('node:child_process').ChildProcess} child
 */
export const exitCodeOf = (child) => child.exitCode ?? 128 + constants.signals[child.signalCode ?? 'SIGKILL']

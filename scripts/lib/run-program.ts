import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { exitCodeOf, runToEnd } from './run-to-end.mjs'
import type { Command } from './runtime.ts'

const SIGNALS = ['SIGINT', 'SIGTERM', 'SIGHUP'] as const

/** A signal after this time is no echo: the program has not quit, and somebody wants it gone. */
const PATIENCE_MS = 10_000

/**
 * Runs the program and answers its exit code. Electron quits in order at its first signal and dies at the second,
 * and one Ctrl+C comes twice: from the terminal and from npm. So it gets a process group of its own, and one signal.
 */
export async function runProgram(command: Command, env = process.env): Promise<number> {
  if (process.platform === 'win32') return runToEnd(command, { env })
  const [file, ...args] = command
  const program = spawn(file, args, { env, stdio: 'inherit', detached: true })
  let passedOnAt = -Infinity
  function passOn(signal: NodeJS.Signals): void {
    if (performance.now() - passedOnAt < PATIENCE_MS) return
    passedOnAt = performance.now()
    program.kill(signal)
  }
  // They stay to the end of this process, which a late echo would otherwise cut short.
  for (const signal of SIGNALS) process.on(signal, passOn)

  // SIGKILL cannot be passed on. It closes this shell's input, and the shell takes the program along.
  const undertaker = spawn('/bin/sh', ['-c', `read _; kill -9 ${program.pid}`], {
    stdio: ['pipe', 'ignore', 'ignore'],
    detached: true,
  })
  await once(program, 'exit').finally(() => undertaker.kill('SIGKILL'))
  return exitCodeOf(program)
}

/*
 * Starts a real launcher process that calls `runProgram`, sends it signals and reads what the
 * program inside still prints.
 */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { text } from 'node:stream/consumers'
import { expect, test } from 'vitest'

/** Like Electron it heeds one signal. It goes on until its input ends, so that a second one would find it at work. */
const PROGRAM = `
  process.once('SIGINT', () => console.error('quitting'))
  process.stdin.resume().on('end', () => console.log('saved'))
  console.error('running')`

async function launch(program: string) {
  const script = `
    import { runProgram } from ${JSON.stringify(new URL('run-program.ts', import.meta.url))}
    const ended = runProgram([process.execPath, '-e', process.argv[1]])
    process.on('SIGINT', () => process.send('signalled'))
    process.exit(await ended)`
  // Detached, the launcher leads a process group of its own, so a signal to the group spares the
  // test runner.
  const launcher = spawn(process.execPath, ['--input-type=module', '-e', script, program], {
    detached: true,
    stdio: ['pipe', 'pipe', 'pipe', 'ipc'],
  })
  // The first output is the program's "running", so signals sent from here on find it at work.
  await once(launcher.stderr!, 'data')
  return { launcher, pid: launcher.pid!, printed: text(launcher.stdout!) }
}

const isWindows = process.platform === 'win32'

test.skipIf(isWindows)(
  'one Ctrl+C that comes from the terminal and from npm lets the program finish',
  async () => {
    const { launcher, pid, printed } = await launch(PROGRAM)
    // The negative id reaches the whole group, launcher and program, as a terminal does.
    process.kill(-pid, 'SIGINT')
    await Promise.all([once(launcher.stderr!, 'data'), once(launcher, 'message')])
    // This one goes to the launcher alone. `PROGRAM` listens once, so a second signal passed on
    // would kill it before "saved".
    process.kill(pid, 'SIGINT')
    await once(launcher, 'message')
    launcher.stdin!.end()
    expect(await Promise.all([once(launcher, 'exit'), printed])).toEqual([[0, null], 'saved\n'])
  },
)

test.skipIf(isWindows)('a launcher that is killed takes the program along', async () => {
  const { launcher, printed } = await launch(
    `console.error('running'); setTimeout(console.log, 10_000, 'left behind')`,
  )
  launcher.kill('SIGKILL')
  // The stream ends only when the program, too, has let go of it.
  expect(await printed).toBe('')
})

import type { Program } from '../e2e/program.ts'

/**
 * At each signal it logs, since the one before, the longest that the event loop was busy, the longest wait for its
 * next turn, and the memory that is in use. A wait also counts the time that a loaded machine takes to wake an idle
 * process.
 */
const WATCHER = `
  let [turn, slept, block, wait] = [performance.now(), 0, 0, 0]
  function look() {
    const [now, idle] = [performance.now(), performance.nodeTiming.idleTime]
    wait = Math.max(wait, now - turn)
    block = Math.max(block, now - turn - (idle - slept))
    turn = now
    slept = idle
  }
  setInterval(look, 1).unref()
  process.on('SIGUSR2', () => {
    look()
    const longest = [block, wait]
    gc()
    const { heapUsed, external } = process.memoryUsage()
    setTimeout(() => {
      look()
      block = wait = 0
      console.log('[watched]', ...longest, (heapUsed + external) / 2 ** 20)
    }, 50)
  })`

/** The environment of a program whose main process can be asked. */
export const WATCHED_MAIN = {
  NODE_OPTIONS: `--expose-gc --import=data:text/javascript,${encodeURIComponent(WATCHER)}`,
}

export async function askMain(program: Program): Promise<Record<'blockMs' | 'waitMs' | 'megabytes', number>> {
  const known = program.log.length
  process.kill(program.pid, 'SIGUSR2')
  const logged = () => /\[watched] (\S+) (\S+) (\S+)\n/.exec(program.log.slice(known)) ?? undefined
  const [, block, wait, memory] = await program.waitFor('the figures of the main process', logged)
  return { blockMs: Number(block), waitMs: Number(wait), megabytes: Number(memory) }
}

export const longestBlock = async (program: Program): Promise<number> => (await askMain(program)).blockMs

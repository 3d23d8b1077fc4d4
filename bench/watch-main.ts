import type { Program } from '../e2e/program.ts'

/**
 * At each signal it logs the longest wait of the event loop since the one before, the most of such a wait that went
 * into computing (the rest is the kernel's, or the machine's), and the memory that is in use.
 */
const WATCHER = `
  import { monitorEventLoopDelay } from 'node:perf_hooks'
  const delays = monitorEventLoopDelay({ resolution: 1 })
  delays.enable()
  let [computed, mostComputed] = [0, 0]
  setInterval(() => {
    const now = process.threadCpuUsage().user / 1000
    mostComputed = Math.max(mostComputed, now - computed)
    computed = now
  }, 1).unref()
  process.on('SIGUSR2', () => {
    const longest = [delays.max / 1e6, mostComputed]
    gc()
    const { heapUsed, external } = process.memoryUsage()
    setTimeout(() => {
      delays.reset()
      mostComputed = 0
      console.log('[watched]', ...longest, (heapUsed + external) / 2 ** 20)
    }, 50)
  })`

/** The environment of a program whose main process can be asked. */
export const WATCHED_MAIN = {
  NODE_OPTIONS: `--expose-gc --import=data:text/javascript,${encodeURIComponent(WATCHER)}`,
}

export async function askMain(
  program: Program,
): Promise<Record<'blockMs' | 'computedMs' | 'megabytes', number>> {
  const known = program.log.length
  process.kill(program.pid, 'SIGUSR2')
  const logged = () => /\[watched] (\S+) (\S+) (\S+)\n/.exec(program.log.slice(known)) ?? undefined
  const [, block, computed, memory] = await program.waitFor('the figures of the main process', logged)
  return { blockMs: Number(block), computedMs: Number(computed), megabytes: Number(memory) }
}

export const longestBlock = async (program: Program): Promise<number> => (await askMain(program)).blockMs

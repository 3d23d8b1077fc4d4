import type { Program } from '../e2e/program.ts'

/** At each signal it logs the longest wait of the event loop since the one before, and the memory that is in use. */
const WATCHER = `
  import { monitorEventLoopDelay } from 'node:perf_hooks'
  const delays = monitorEventLoopDelay({ resolution: 1 })
  delays.enable()
  process.on('SIGUSR2', () => {
    const block = delays.max / 1e6
    gc()
    const { heapUsed, external } = process.memoryUsage()
    setTimeout(() => {
      delays.reset()
      console.log('[watched]', block, (heapUsed + external) / 2 ** 20)
    }, 50)
  })`

/** The environment of a program whose main process can be asked. */
export const WATCHED_MAIN = {
  NODE_OPTIONS: `--expose-gc --import=data:text/javascript,${encodeURIComponent(WATCHER)}`,
}

export async function askMain(program: Program): Promise<{ blockMs: number; megabytes: number }> {
  const known = program.log.length
  process.kill(program.pid, 'SIGUSR2')
  const logged = () => /\[watched] (\S+) (\S+)\n/.exec(program.log.slice(known)) ?? undefined
  const [, block, memory] = await program.waitFor('the figures of the main process', logged)
  return { blockMs: Number(block), megabytes: Number(memory) }
}

export const longestBlock = async (program: Program): Promise<number> => (await askMain(program)).blockMs

import { buildIfStale } from './build.ts'
import { runToEnd } from './lib/run-to-end.mjs'
import { runtimeCommand } from './lib/runtime.ts'

await buildIfStale()
const command = await runtimeCommand(process.argv.slice(2))

// Replacing this process leaves nobody between a signal and the program.
if (process.platform !== 'win32') process.execve?.(command[0], command)
process.exit(await runToEnd(command))

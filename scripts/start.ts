import { buildIfStale } from './build.ts'
import { runProgram } from './lib/run-program.ts'
import { runtimeCommand } from './lib/runtime.ts'

await buildIfStale()
process.exit(await runProgram(await runtimeCommand(process.argv.slice(2))))

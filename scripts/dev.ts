// The pages come from a server and reload as they change. The main process and the bridges need a new start.
import { join } from 'node:path'
import { createServer } from 'vite'
import { buildIfStale } from './build.ts'
import { ROOT } from './lib/paths.ts'
import { runProgram } from './lib/run-program.ts'
import { runtimeCommand } from './lib/runtime.ts'

await buildIfStale()
const command = await runtimeCommand(process.argv.slice(2))

const server = await createServer({ configFile: join(ROOT, 'vite.config.ts'), clearScreen: false })
await server.listen()
server.printUrls()
// The server would end this process at the signal, before the program has quit.
process.removeAllListeners('SIGTERM')

const env = { ...process.env, ORVANTA_DEV_SERVER_URL: server.resolvedUrls?.local[0] }
const code = await runProgram(command, env)
await server.close()
process.exit(code)

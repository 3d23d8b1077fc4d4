import { randomUUID } from 'node:crypto'
import { once } from 'node:events'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { pipeline } from 'node:stream/promises'
import type * as Electron from 'electron'
import { ignore, type PartOf, strict } from './contract.ts'

type Handler = Parameters<Electron.Protocol['handle']>[1]

/** Other programs on this computer can reach the port, but do not know this. */
const SECRET_PATH = `/${randomUUID()}/`

const handlers = new Map<string, Handler>()
let origin: Promise<string> | undefined

export const customSchemes: string[] = []

export const protocol = strict('protocol', {
  registerSchemesAsPrivileged: (schemes) => void customSchemes.push(...schemes.map(({ scheme }) => scheme)),
  handle: (scheme, handler) => void handlers.set(scheme, handler),
} satisfies PartOf<Electron.Protocol>)

async function serve({ url: path = '', method = 'GET', headers }: IncomingMessage, out: ServerResponse) {
  const url = path.startsWith(SECRET_PATH) ? decodeURIComponent(path.slice(SECRET_PATH.length)) : ''
  const handler = handlers.get(url.slice(0, url.indexOf(':')))
  if (!handler) return void out.destroy()
  const response = await handler(new Request(url, { method, headers: headers as Record<string, string> }))
  out.writeHead(response.status, Object.fromEntries(response.headers))
  // A player drops its request at every seek.
  await pipeline(response.body ?? [], out).catch(ignore)
}

async function listen(): Promise<string> {
  const server = createServer((request, out) => {
    serve(request, out).catch((error: unknown) => {
      console.error(error)
      out.destroy()
    })
  })
  await once(server.listen(0, '127.0.0.1'), 'listening')
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`
}

/** Where the browser gets what the program's handler answers to an address of a custom scheme. */
export async function loopbackUrl(url: string): Promise<string> {
  return (await (origin ??= listen())) + SECRET_PATH + encodeURIComponent(url)
}

import type { Server, Socket } from 'node:net'

/** A browser opens six, and a streaming computer may run several. */
export const MAX_CONNECTIONS_PER_ADDRESS = 100
const MAX_CONNECTIONS = 1000

/**
 * Opening a connection needs no key, and each takes a file handle of the main process, two while a file is sent.
 * With none left, the show could open no picture or video.
 */
export function limitConnections(server: Server): void {
  const open = new Map<string | undefined, number>()
  let total = 0
  server.on('connection', (socket: Socket) => {
    const address = socket.remoteAddress
    // No flood may shut out the browser sources of this computer.
    if (address === '127.0.0.1') return
    const count = open.get(address) ?? 0
    if (total >= MAX_CONNECTIONS || count >= MAX_CONNECTIONS_PER_ADDRESS) return void socket.destroy()
    total++
    open.set(address, count + 1)
    socket.once('close', () => {
      total--
      const left = (open.get(address) ?? 1) - 1
      if (left > 0) open.set(address, left)
      else open.delete(address)
    })
  })
}

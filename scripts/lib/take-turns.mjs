import { createHash } from 'node:crypto'
import { createSocket } from 'node:dgram'
import { once } from 'node:events'
import { setTimeout as sleep } from 'node:timers/promises'

/** Below the ports that systems hand out by themselves. */
const PORTS = { first: 20_000, count: 7000 }
const RETRY_MS = 200

/**
 * Runs `work` once no other process does so for the same folder: two installs or builds at once destroy each other.
 * The lock is a UDP port, because Node 20 has no file lock and a lock file would outlive a killed process.
 * @param {string} folder
 * @param {() => Promise<void>} work
 */
export async function takeTurns(folder, work) {
  const port = PORTS.first + (createHash('sha256').update(folder).digest().readUInt16BE() % PORTS.count)
  for (let attempt = 0; ; attempt++) {
    const lock = createSocket('udp4')
    const isTaken = await once(lock.bind(port, '127.0.0.1'), 'listening').then(
      () => false,
      (/** @type {NodeJS.ErrnoException} */ error) => error.code === 'EADDRINUSE',
    )
    if (!isTaken) return work().finally(() => lock.close())
    lock.close()
    if (attempt === 0) console.log(`Waiting for another install or build (it holds UDP port ${port})…`)
    await sleep(RETRY_MS)
  }
}

import { networkInterfaces } from 'node:os'

/** Asking takes Windows tens of milliseconds, and the outputs ask at every change of the show. */
const LOCAL_IPS_TTL_MS = 5000

export const listenAddress = (lan: boolean): string => (lan ? '0.0.0.0' : '127.0.0.1')

/** Answers a reader of the IPv4 addresses at which a phone can reach this machine. */
export function localAddresses(now: () => number): () => string[] {
  let addresses: string[] = []
  let readAt = -Infinity
  return () => {
    if (Math.abs(now() - readAt) > LOCAL_IPS_TTL_MS) {
      readAt = now()
      addresses = Object.values(networkInterfaces())
        .flatMap((entries) => entries ?? [])
        .filter(({ family, internal }) => family === 'IPv4' && !internal)
        .map(({ address }) => address)
    }
    return addresses
  }
}

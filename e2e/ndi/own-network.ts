// A sender listens on every interface and announces itself, so whatever sends runs in a network of its own.
import { execFile, spawnSync } from 'node:child_process'
import { join } from 'node:path'
import { promisify } from 'node:util'
import koffi from 'koffi'
import { MODULES } from '../../scripts/lib/paths.ts'

/** A real runtime, for the tests only. */
const RUNTIME_DIR = join(MODULES, '@grandi', 'linux-x64')
export const RUNTIME_FILE = join(RUNTIME_DIR, 'libndi.so.6')

const UNSHARE = process.getuid?.() === 0 ? ['--net'] : ['--net', '--map-root-user']

/** Null where NDI can be tried. */
export function whyNoNdi(): string | null {
  try {
    koffi.load(RUNTIME_FILE)
  } catch (error) {
    return `the NDI runtime for Linux on x64 does not load (${String(error)})`
  }
  return spawnSync('unshare', [...UNSHARE, 'true']).status === 0 ? null : 'no network namespace can be made'
}

/** A new network's loopback is down, and not every system has the `ip` command. */
function raiseLoopback(): void {
  const [AF_INET, SOCK_DGRAM, SIOCSIFFLAGS, IFF_UP] = [2, 2, 0x8914, 1]
  const libc = koffi.load('libc.so.6')
  const socket: unknown = libc.func('int socket(int, int, int)')(AF_INET, SOCK_DGRAM, 0)
  const request = Buffer.alloc(40)
  request.write('lo')
  request.writeUInt16LE(IFF_UP, 16)
  if (libc.func('int ioctl(int, unsigned long, void *)')(socket, SIOCSIFFLAGS, request) !== 0) {
    throw new Error('The loopback interface stays down')
  }
}

/** Runs the default export of the module `file` there, and answers what it answers. */
export async function inOwnNetwork<T>(file: string): Promise<T> {
  const { stdout } = await promisify(execFile)('unshare', [
    ...UNSHARE,
    process.execPath,
    import.meta.filename,
    file,
  ])
  return JSON.parse(stdout.trimEnd().split('\n').at(-1) ?? '') as T
}

async function runHere(file: string): Promise<void> {
  raiseLoopback()
  process.env.NDI_RUNTIME_DIR_V6 = RUNTIME_DIR
  const { default: work } = (await import(file)) as { default: () => Promise<unknown> }
  console.log(JSON.stringify(await work()))
}

// Not awaited: the module that it runs may import this one.
if (import.meta.main) void runHere(process.argv[2] ?? '')

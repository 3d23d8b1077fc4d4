import { spawnSync } from 'node:child_process'
import { findBrowser } from '../../host/find-browser.ts'

const succeeds = (command: string, ...args: string[]) => spawnSync(command, args).status === 0

/** Only where that needs no password: as root, or with a `sudo` that does not ask. */
function installDebianChromium(): void {
  if (!succeeds('apt-get', '--version')) return
  const isRoot = process.getuid?.() === 0
  if (!isRoot && !succeeds('sudo', '-n', 'true')) return

  console.log('Installing Chromium…')
  const aptGet = (...args: string[]) => {
    const line = [
      'DEBIAN_FRONTEND=noninteractive',
      'apt-get',
      '-qq',
      '-o',
      'DPkg::Lock::Timeout=300',
      ...args,
    ]
    const [command, rest] = isRoot ? ['env', line] : ['sudo', ['-n', 'env', ...line]]
    spawnSync(command, rest, { stdio: ['ignore', 'ignore', 'inherit'] })
  }
  aptGet('update')
  aptGet('install', '-y', '--no-install-recommends', 'chromium', 'chromium-sandbox', 'fonts-liberation')
}

/** The path of an installed browser. Without one the process ends, saying what to install. */
export function ensureBrowser(): string {
  if (!findBrowser()) installDebianChromium()
  const browser = findBrowser()
  if (browser) return browser
  console.error(
    'Install Chromium, Chrome or Edge (on Debian: sudo apt-get install chromium) and run this again.',
  )
  return process.exit(1)
}

/** For the browsers that tests and tools drive: nothing of theirs needs the network. */
export const OFFLINE_SWITCHES = [
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-quic',
  '--disable-sync',
  '--host-resolver-rules=MAP * ~NOTFOUND , EXCLUDE 127.0.0.1 , EXCLUDE localhost',
]

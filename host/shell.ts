/*
 * Hands an address to the driver's report in a driven run, to the log in a headless one, and
 * otherwise to the platform's opener.
 */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import type * as Electron from 'electron'
import { type PartOf, strict } from './contract.ts'
import { isDriven, report } from './driver.ts'
import { isHeadless } from './switches.ts'

const OPENERS: Partial<Record<NodeJS.Platform, string>> = { darwin: 'open', win32: 'explorer' }

export const shell = strict('shell', {
  async openExternal(address) {
    const url = new URL(address).href
    if (isDriven) return report({ type: 'external', url })
    if (isHeadless) return console.warn(`[host] Open this in a browser: ${url}`)
    // Waits for the opener to start, not to end; a failed start rejects.
    await once(
      spawn(OPENERS[process.platform] ?? 'xdg-open', [url], { detached: true, stdio: 'ignore' }),
      'spawn',
    )
  },
} satisfies PartOf<Electron.Shell>)

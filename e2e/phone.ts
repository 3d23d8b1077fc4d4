// A phone's way to the running program. Free of the test runner, so that the benches can take it too.
import { type Browser, chromium, type Page } from 'playwright'
import type { RemoteDeviceScope } from '#core/remote/server.ts'
import { ensureBrowser, OFFLINE_SWITCHES } from '../scripts/lib/browser.ts'
import { freePort } from '../src/main/support/free-port.fixture.ts'
import { loaded } from './operator.ts'
import type { Program } from './program.ts'

export const PHONE = { viewport: { width: 360, height: 640 }, hasTouch: true, isMobile: true }

/** Loopback under a name that browsers and the server treat as they do an address on the LAN. */
export const LAN_HOST = '[::ffff:127.0.0.1]'

/** Not the program's own browser, whose same-origin policy is off. */
export const launchDeviceBrowser = (): Promise<Browser> =>
  chromium.launch({
    executablePath: ensureBrowser(),
    args: [
      ...OFFLINE_SWITCHES.map((name) => name.replace('EXCLUDE', 'EXCLUDE ::ffff:7f00:1 , EXCLUDE')),
      '--autoplay-policy=no-user-gesture-required',
    ],
  })

/** On a free port, and left on for the next launch. */
export async function startServer(program: Program): Promise<{ port: number; origin: string }> {
  await loaded(program)
  const port = await freePort()
  const status = await program.operator.evaluate(async (remotePort) => {
    await window.api.saveSettings({ remoteEnabled: true, remotePort })
    return window.api.remoteStart(remotePort)
  }, port)
  if (!status.enabled || status.port !== port) throw new Error(`The server did not start: ${status.error}`)
  return { port, origin: `http://127.0.0.1:${port}` }
}

export async function enterPin(page: Page, pin: string): Promise<void> {
  await page.getByPlaceholder('000000').fill(pin)
  await page.keyboard.press('Enter')
}

export async function pair(
  program: Program,
  page: Page,
  url: string,
  scope?: RemoteDeviceScope,
): Promise<void> {
  const { pin = '' } = await program.operator.evaluate((it) => window.api.remoteNewPin(it), scope)
  await page.goto(url)
  await enterPin(page, pin)
  await page.locator('.badge:not([data-status=reconnecting])').waitFor()
}

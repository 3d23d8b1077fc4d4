// What the tests of phones, stage screens and browser sources share.
import { type Browser, type BrowserContextOptions, chromium, type Locator, type Page } from 'playwright'
import { expect } from 'vitest'
import type { RemoteDeviceScope } from '#core/remote.ts'
import type { ServiceItem } from '#core/service-item.ts'
import { refName } from '#core/show/fixtures/running-order.ts'
import type { Song } from '#core/songs/song.ts'
import { ensureBrowser, OFFLINE_SWITCHES } from '../scripts/lib/browser.ts'
import { freePort } from '../src/main/remote/lan.fixture.ts'
import { test as base } from './fixture.ts'
import { loaded, showState } from './operator.ts'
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

/** `device` opens a page on a device of its own, a phone unless told otherwise. An error in it fails the test. */
export const test = base.extend<{ device: (options?: BrowserContextOptions) => Promise<Page> }>({
  // oxlint-disable-next-line no-empty-pattern -- Vitest reads a fixture's needs from this pattern
  device: async ({}, provide) => {
    const errors: string[] = []
    await using browser = await launchDeviceBrowser()
    await provide(async (options) => {
      const page = await browser.newPage({ ...PHONE, locale: 'en-US', colorScheme: 'dark', ...options })
      page.setDefaultTimeout(15_000)
      page.on('pageerror', (error) => errors.push(error.message))
      page.on(
        'console',
        (line) => line.text().includes('Content Security Policy') && errors.push(line.text()),
      )
      return page
    })
    if (errors.length > 0) throw new Error(errors.join('\n'))
  },
})

/** On a free port, and left on for the next launch. */
export async function startServer(program: Program): Promise<{ port: number; origin: string }> {
  await loaded(program)
  const port = await freePort()
  const status = await program.operator.evaluate(async (remotePort) => {
    await window.api.saveSettings({ remoteEnabled: true, remotePort })
    return window.api.remoteStart(remotePort)
  }, port)
  expect(status).toMatchObject({ enabled: true, port })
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

/** "song1 live", "song0 black" or "null off air". */
export async function onProgram(program: Program): Promise<string> {
  const { program: ref, isLive, isBlack } = await showState(program)
  return `${refName(ref)} ${isLive ? (isBlack ? 'black' : 'live') : 'off air'}`
}

export const button = (page: Page | Locator, name: string | RegExp): Locator =>
  page.getByRole('button', { name, exact: true })

/** Presses until `done` holds, then lets go. */
export async function hold(control: Locator, done: () => Promise<unknown>): Promise<void> {
  await control.hover()
  await control.page().mouse.down()
  await done()
  await control.page().mouse.up()
}

export function lyrics(id: string, title: string, sections: Record<string, string[]>): Song {
  const slides = Object.entries(sections).map(([label, lines], index) => ({
    id: `${id}-${index}`,
    label,
    lines,
  }))
  return { id, title, slides }
}

export const HYMN: ServiceItem = {
  ...lyrics('hymn', 'Évening Hymn', { 'Verse 1': ['First'], 'Verse 1 (2)': ['Second'], Chorus: ['Third'] }),
  type: 'song',
}

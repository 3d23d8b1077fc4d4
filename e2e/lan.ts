// What the tests of phones, stage screens and browser sources share.
import type { BrowserContextOptions, Locator, Page } from 'playwright'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { refName } from '#core/show/fixtures/running-order.ts'
import { test as base } from './fixture.ts'
import { showState } from './operator.ts'
import { launchDeviceBrowser, PHONE } from './phone.ts'
import type { Program } from './program.ts'
import { song } from './service.ts'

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

/** "song1 live", "song0 black" or "null off air". */
export async function onProgram(program: Program): Promise<string> {
  const { program: ref, isLive, isBlack } = await showState(program)
  return `${refName(ref)} ${isLive ? (isBlack ? 'black' : 'live') : 'off air'}`
}

/** Presses until `done` holds, then lets go. */
export async function hold(control: Locator, done: () => Promise<unknown>): Promise<void> {
  await control.hover()
  await control.page().mouse.down()
  await done()
  await control.page().mouse.up()
}

export const HYMN: ServiceItem = {
  ...song('hymn', 'Évening Hymn', { 'Verse 1': ['First'], 'Verse 1 (2)': ['Second'], Chorus: ['Third'] }),
  type: 'song',
}

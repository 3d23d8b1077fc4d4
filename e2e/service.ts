// A small library, and the places of the operator window where a service is built and run.
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Locator, Page } from 'playwright'
import type { ServiceItem } from '#core/service-item.ts'
import type { Song } from '#core/songs/song.ts'

export function song(id: string, title: string, sections: Record<string, string[]>): Song {
  const slides = Object.entries(sections).map(([label, lines], index) => ({
    id: `${id}-${index}`,
    label,
    lines,
  }))
  return { id, title, slides }
}

export const itemOf = ({ id, title, slides }: Song, rest?: Partial<ServiceItem>): ServiceItem => ({
  id: `item-${id}`,
  type: 'song',
  title,
  slides,
  songId: id,
  ...rest,
})

/** Its verses read "Title 1", "Title 2" and so on. */
export const countingSong = (title: string, verses: number): Song =>
  song(
    title.toLowerCase(),
    title,
    Object.fromEntries(Array.from({ length: verses }, (_, n) => [`Verse ${n + 1}`, [`${title} ${n + 1}`]])),
  )

/** Different files of one pixel, named 1.png, 2.png and so on. */
export function writeImages(dir: string, count: number): string[] {
  const pixel =
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg=='
  return Array.from({ length: count }, (_, index) => {
    const file = join(dir, `${index + 1}.png`)
    writeFileSync(file, Buffer.concat([Buffer.from(pixel, 'base64'), Buffer.from([index])]))
    return file
  })
}

export const button = (within: Page | Locator, name: string | RegExp): Locator =>
  within.getByRole('button', { name, exact: true })

export const rows = (page: Page): Locator => page.locator('[data-row-of]')
export const row = (page: Page, title: string): Locator => rows(page).filter({ hasText: title })
export const cards = (page: Page): Locator => page.getByRole('button', { name: /^Slide \d/ })

export const showWorkspace = (page: Page, name: 'Prepare' | 'Live'): Promise<void> =>
  page.getByRole('radio', { name, exact: true }).click()

export async function choose(page: Page, menu: string, entry: string): Promise<void> {
  await button(page, menu).click()
  await page.getByRole('menuitem', { name: entry }).click()
}

export const storedItems = (page: Page): Promise<ServiceItem[]> =>
  page.evaluate(() => window.api.getService())
export const storedTitles = async (page: Page): Promise<string[]> =>
  (await storedItems(page)).map(({ title }) => title)

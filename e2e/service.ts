// A small library, and the places of the operator window where a service is built and run.
import type { Locator, Page } from 'playwright'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { Song } from '#core/songs/song.ts'
import { button, choose, radio } from './controls.ts'
import { fileIn, plainPng } from './media-files.ts'

/**
 * Slide ids join the song id and the position, so song "a" gets a-0, a-1. Slides follow the key
 * order of `sections`, where keys that are whole numbers would come before the others.
 */
export function song(id: string, title: string, sections: Record<string, string[]>): Song {
  const slides = Object.entries(sections).map(([label, lines], index) => ({
    id: `${id}-${index}`,
    label,
    lines,
  }))
  return { id, title, slides }
}

/**
 * `rest` is spread last, so it can replace any field, even the id or the slides. Without it the
 * item holds the same slides array as the song.
 */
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

/** Named 1.png, 2.png and so on. */
export const writeImages = (dir: string, count: number): string[] =>
  Array.from({ length: count }, (_, index) => fileIn(dir, `${index + 1}.png`, plainPng([index, 0, 0])))

export const rows = (page: Page): Locator => page.locator('[data-row-of]')
/**
 * The match is a substring that ignores case, so "Song 1" also finds the row of "Song 10".
 */
export const row = (page: Page, title: string): Locator => rows(page).filter({ hasText: title })
export const cards = (page: Page): Locator => page.getByRole('button', { name: /^Slide \d/ })

export const showWorkspace = (page: Page, name: 'Prepare' | 'Live'): Promise<void> =>
  radio(page, name).click()

export async function chooseFrom(page: Page, menu: string, entry: string): Promise<void> {
  await button(page, menu).click()
  await choose(page, entry)
}

/**
 * Reads the service through the page's own API, so a check does not depend on what the list has
 * drawn.
 */
export const storedItems = (page: Page): Promise<ServiceItem[]> =>
  page.evaluate(() => window.api.getService())
export const storedTitles = async (page: Page): Promise<string[]> =>
  (await storedItems(page)).map(({ title }) => title)

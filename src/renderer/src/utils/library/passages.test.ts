import { afterEach, describe, expect, it, vi } from 'vitest'
import type { BibleData } from '#core/bible/bible.ts'
import { forgetBible, loadBibleCached, lookupPassage, searchPassagesByText } from './bible-cache.ts'
import {
  findPassageItem,
  osisVerseRef,
  type Passage,
  passageSubset,
  passageToServiceItem,
} from './passages.ts'

const verses = (book_name: string, ...places: string[]) =>
  places.map((place) => {
    const [chapter = 0, verse = 0] = place.split(':').map(Number)
    return { book_name, chapter, verse, text: `  ${book_name}\n ${place}` }
  })
const PLACES = ['3:15', '3:16', '3:17', '3:18', '4:1']
const passage: Passage = {
  reference: 'John 3:15-4:1',
  verses: verses('John', ...PLACES),
  secondaryReference: 'Giovanni 3:15-4:1',
  secondaryVerses: verses('Giovanni', ...PLACES).map((verse) => (verse.verse === 17 ? null : verse)),
}

describe('passages', () => {
  it.each([
    [[3, 0, 1, 1], 'John 3:15-16,18', 'Giovanni 3:15-16,18'],
    [[0, 1, 2, 3], 'John 3:15-18', 'Giovanni 3:15-16,18'],
    [[4, 2], 'John 3:17; 4:1', 'Giovanni 4:1'],
    [[2], 'John 3:17', undefined],
    [[9], undefined, undefined],
  ])('labels the picks %j', (picks, first, second) => {
    const subset = passageSubset(passage, picks)
    expect([subset?.reference, subset?.secondaryReference]).toEqual([first, second])
  })

  it('makes one line of each verse, and finds a row only with the same texts', () => {
    const item = passageToServiceItem(passage)
    expect(item.type).toBe('scripture-bilingual')
    expect(item.slides[0]).toMatchObject({ lines: ['John 3:15'], secondaryLabel: 'Giovanni 3:15' })
    expect(item.slides[2]).not.toHaveProperty('secondaryLines')
    const other = { ...passage, verses: passage.verses.map((verse) => ({ ...verse, text: 'Other' })) }
    expect([passage, other].map((wanted) => findPassageItem([item], wanted))).toEqual([item, undefined])
  })
})

describe('the Bible cache', () => {
  const bible = (id: string): BibleData => ({
    id,
    name: id,
    abbreviation: id,
    books: [{ name: 'Romani', short: '', chapters: [[`primo ${id}`, `secondo ${id}`]] }],
  })
  function library() {
    const api = {
      loadBible: vi.fn(async (id: string) => (id === 'gone' ? null : bible(id))),
      saveBible: vi.fn(async () => true),
    }
    vi.stubGlobal('window', { api })
    return api
  }
  afterEach(() => {
    for (const id of 'abcd') forgetBible(id)
    vi.unstubAllGlobals()
  })

  it('loads once, and lets the first loaded go when a fourth comes', async () => {
    const api = library()
    await Promise.all([loadBibleCached('a', true), loadBibleCached('a', true)])
    for (const id of ['b', 'gone', 'c', 'a', 'd', 'b', 'a']) await loadBibleCached(id)
    expect(api.loadBible.mock.calls.flat()).toEqual(['a', 'b', 'gone', 'c', 'd', 'a'])
    expect(api.saveBible).toHaveBeenCalledOnce()
  })

  it('keeps and saves nothing of a load that failed or was forgotten', async () => {
    const api = library()
    api.loadBible.mockRejectedValueOnce(new Error('busy'))
    await expect(loadBibleCached('a')).rejects.toThrow('busy')
    const load = loadBibleCached('a', true)
    forgetBible('a')
    await load
    await loadBibleCached('a')
    expect([api.loadBible.mock.calls.length, api.saveBible.mock.calls.length]).toEqual([3, 0])
  })

  it('finds verses by their words and again by their neutral reference', async () => {
    library()
    const [hit] = await searchPassagesByText('a', 'secondo', 'b', 5)
    expect(hit).toMatchObject({ reference: 'Romani 1:2', secondaryVerses: [{ text: 'secondo b' }] })
    const reference = hit?.verses[0] && osisVerseRef(bible('a'), 0, hit.verses[0])
    expect(reference).toBe('Rom 1:2')
    expect(await lookupPassage('a', reference ?? '', 'b')).toEqual(hit)
  })
})

import { describe, expect, it } from 'vitest'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { prose, textSlide } from '#render/fixtures/show.ts'
import { approximateMeasure, resetMeasureCache } from '#render/text/measure.ts'
import { buildPlaylist, type FooterOptions } from './build-playlist.ts'

const LONG = Array.from({ length: 20 }, (_, line) => prose(5, line + 1))
const item = (id: string, type: ServiceItem['type'], lines: string[], rest?: Partial<ServiceItem>) => ({
  id,
  type,
  title: id,
  slides: [textSlide(lines, { id: `${id}-1` })],
  ...rest,
})
const publish = (items: ServiceItem[], options?: FooterOptions, active = 'default-dark') =>
  buildPlaylist(items, DEFAULT_THEMES, active, approximateMeasure, options)

describe('buildPlaylist', () => {
  it('leaves out what the main process would refuse, and what is only planning', () => {
    const empty = item('a', 'song', [], { slides: [], section: 'Worship', songId: 's', loop: true })
    const badPage = item('b', 'song', [], { slides: [textSlide(['x'], { id: 'no blank' })] })
    expect(publish([empty, item('a', 'song', ['again']), item('bad id!', 'song', ['x']), badPage])).toEqual([
      { id: 'a', type: 'song', title: 'a', slides: [], loop: true },
      { id: 'b', type: 'song', title: 'b', slides: [] },
    ])
  })

  it('cuts an item off at the number of pages that the main process takes', () => {
    const slides = Array.from({ length: 2001 }, (_, verse) => ({
      id: `v${verse}`,
      label: '',
      lines: ['Amen'],
    }))
    expect(publish([item('psalms', 'scripture', [], { slides })])[0]?.slides).toHaveLength(2000)
  })

  it('lets scripture flow and carry its reference; a song keeps its lines', () => {
    const lines = ['Dio ha tanto', 'amato il mondo']
    const items = [item('v', 'scripture', lines), item('s', 'song', lines)]
    const [verse, song] = publish(items, { scriptureReference: true }).map(({ slides }) => slides[0])
    expect(verse).toMatchObject({ lines: ['Dio ha tanto amato il mondo'], reference: { primary: 'Verse' } })
    expect(song).toEqual(items[1]?.slides[0])
    expect(publish(items)[0]?.slides[0]?.reference).toBeUndefined()
  })

  it('puts the footer on the last projected page and transposed chords on matching lines', () => {
    const song = item('s', 'song', ['Amazing grace!', ...LONG], { transpose: 2 })
    const pages = publish([song], { footerFor: () => '©', chordSheetFor: () => '[G]Amazing [C]grace' })[0]
      ?.slides
    expect(pages?.length).toBeGreaterThan(2)
    expect(pages?.filter((page) => page.footer)).toEqual([pages?.at(-1)])
    expect(pages?.[0]?.chords?.slice(0, 2)).toEqual(['[A]Amazing [D]grace', null])
    expect(pages?.[1]).not.toHaveProperty('chords')
  })

  it('keeps unchanged items, and after every change equals a fresh pagination', () => {
    const song = item('s', 'song', ['Amazing grace', ...LONG])
    const verse = item('v', 'scripture', [prose(90)])
    const sheet = { chordSheetFor: () => '[G]Amazing grace' }
    const steps: Parameters<typeof publish>[] = [
      [[song, verse]],
      [[song, verse], {}, 'default-bold'],
      [[song, verse], { scriptureReference: true }, 'default-bold'],
      [[{ ...song, type: 'scripture' }], { scriptureReference: true }, 'default-bold'],
      [[song], { footerFor: () => 'a' }],
      [[song], { footerFor: () => 'b' }],
      [[song], { footerFor: () => 'b', placement: 'first' }],
      [[song]],
      [[song], sheet],
      [[{ ...song, transpose: 1 }], sheet],
    ]
    for (const [items, ...rest] of steps) {
      expect(publish(items, ...rest)).toEqual(publish(structuredClone(items), ...rest))
    }

    const [before] = publish([song, verse], sheet)
    expect(publish([verse, song], sheet)[1]).toBe(before)
    resetMeasureCache()
    expect(publish([song], sheet)[0]?.slides).not.toBe(before?.slides)
  })
})

/*
 * Checks that the page on air is found again after its song has been edited, using pairs of page
 * lists in a compact notation. `song` turns a list into a running order with a single item, and
 * `starred` turns the same list into the reference of its starred page, so one string gives both
 * the input and the expected answer.
 */
import { expect, test } from 'vitest'
import { followPage } from './follow-pages.ts'

/** Each page as its id, or as its id and its words: "v1=Amen". The star marks the page on air. */
const song = (pages: string) => ({
  playlist: [
    {
      id: 'song',
      title: '',
      type: 'song' as const,
      slides: pages.split(' ').map((page) => {
        const [id = '', ...lines] = page.replace('*', '').split('=')
        return { id, label: '', lines }
      }),
    },
  ],
})
/**
 * The star must end the page, after any words, or the index becomes -1. In 'v1 c* v2' it is 1.
 */
const starred = (pages: string) => ({
  itemId: 'song',
  slideIndex: pages.split(' ').findIndex((page) => page.endsWith('*')),
})

test.each([
  ['an earlier chorus goes', 'c v1 c.2* v2', 'v1 c* v2'],
  ['an earlier chorus goes and a later one takes its id', 'c v1 c.2* v2 c.3 v3', 'v1 c* v2 c.2 v3'],
  ['a chorus is put in front', 'v1 c* v2', 'c v1 c.2* v2'],
  ['a chorus is put at the end', 'v1 c c:p:2* v2', 'v1 c c:p:2* v2 c.2 c.2:p:2'],
  ['the verses change places', 'v1 c v2 c.2*', 'v2 c v1 c.2*'],
  ['the chorus becomes shorter', 'c c:p:2 v1 c.2 c.2:p:2* v2', 'c v1 c.2* v2'],
  ['larger type needs more pages', 'v=ab v:p:1=cd* w=e', 'v=a v:p:1=b v:p:2=c* v:p:3=d w=e'],
  ['smaller type needs fewer pages', 'v=a v:p:1=b v:p:2=c* v:p:3=d w=e', 'v=ab v:p:1=cd* w=e'],
  ['its verse is parted', 'v=ab v:p:1=cd* w=e', 'v=ab new=cd* w=e'],
  ['its verse joins the one before', 'v=ab w=cd* x=e', 'v=abcd* x=e'],
  ['its own words are mended', 'v=ab v:p:1=c* w=cd', 'v=ab v:p:1=x* w=cd'],
])('the page on air keeps its place in the song when %s', (_name, before, after) => {
  expect(followPage(starred(before), song(before), song(after))).toEqual(starred(after))
})

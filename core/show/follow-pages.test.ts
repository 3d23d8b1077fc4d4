import { expect, test } from 'vitest'
import { followPage } from './follow-pages.ts'

const song = (ids: string) => ({
  playlist: [
    {
      id: 'song',
      title: '',
      type: 'song' as const,
      slides: ids.split(' ').map((id) => ({ id: id.replace('*', ''), label: '', lines: [] })),
    },
  ],
})
const starred = (ids: string) => ({
  itemId: 'song',
  slideIndex: ids.split(' ').findIndex((id) => id.endsWith('*')),
})

test.each([
  ['an earlier chorus goes', 'c v1 c.2* v2', 'v1 c* v2'],
  ['an earlier chorus goes and a later one takes its id', 'c v1 c.2* v2 c.3 v3', 'v1 c* v2 c.2 v3'],
  ['a chorus is put in front', 'v1 c* v2', 'c v1 c.2* v2'],
  ['a chorus is put at the end', 'v1 c c:p:2* v2', 'v1 c c:p:2* v2 c.2 c.2:p:2'],
  ['the verses change places', 'v1 c v2 c.2*', 'v2 c v1 c.2*'],
  ['the chorus becomes shorter', 'c c:p:2 v1 c.2 c.2:p:2* v2', 'c v1 c.2* v2'],
])('the chorus on air keeps its place in the song when %s', (_name, before, after) => {
  expect(followPage(starred(before), song(before), song(after))).toEqual(starred(after))
})

import type { Song } from './song.ts'

/** What a new library starts with. The words are in the public domain. */
export const SAMPLE_SONGS: readonly Song[] = [
  {
    id: 'sample-1',
    title: 'Amazing Grace',
    artist: 'John Newton',
    slides: [
      {
        id: 'ag-v1',
        label: 'Verse 1',
        lines: [
          'Amazing grace, how sweet the sound',
          'That saved a wretch like me',
          'I once was lost, but now am found',
          'Was blind, but now I see',
        ],
      },
      {
        id: 'ag-v2',
        label: 'Verse 2',
        lines: [
          '’Twas grace that taught my heart to fear',
          'And grace my fears relieved',
          'How precious did that grace appear',
          'The hour I first believed',
        ],
      },
      {
        id: 'ag-chorus',
        label: 'Chorus',
        lines: [
          'Through many dangers, toils and snares',
          'I have already come',
          '’Tis grace hath brought me safe thus far',
          'And grace will lead me home',
        ],
      },
    ],
  },
]

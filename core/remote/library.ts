// The library as a paired phone reads it.
import type { Slide } from '../slide.ts'

/** The longest typed reference, in characters. */
export const MAX_REF_QUERY = 60

export interface RemoteSong {
  id: string
  title: string
  artist?: string
  slides: Slide[]
}

export interface RemoteBook {
  /** The book's place in its Bible, from 0. */
  idx: number
  name: string
  short: string
  chapters: number
}

/** A typed reference, in the numbers that "present-verse" takes. */
export interface RemoteRef {
  book: number
  chapter: number
  from: number
  to: number
  label: string
  /** The query named a chapter and no verses. */
  whole: boolean
}

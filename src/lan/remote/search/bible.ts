/*
 * Keeps the state of the Bible search and loads what it shows. `loadBibles` fetches the list and
 * picks a Bible, `pickBible` fetches its books, and `loadChapter` fetches verses; `goRef` has a
 * typed reference resolved and then joins that same path. Answers may come late, so books are
 * checked against the current Bible and verses against `view` before they are written. The choice
 * of both Bibles is also put in storage.
 */
import { create } from 'zustand'
import type { BibleMeta, BibleSelection } from '#core/bible/bible.ts'
import type { RemoteBook, RemoteRef } from '#core/remote/library.ts'
import { Unauthorized } from '../../shared/connection.ts'
import { load, store } from '../../shared/storage.ts'
import { apiJson } from '../show.ts'
import { L } from '../texts.ts'
import { toast } from '../toast.tsx'
import type { VerseSelection } from './verse-selection.ts'

const BIBLE_KEY = 'qp-remote-bible'
const SECOND_KEY = 'qp-remote-bible2'
/**
 * Stored for a deliberate "none", to tell it from no stored choice, where the operator's second
 * Bible applies.
 */
const NO_SECOND = 'none'

export interface BibleState {
  listStatus: 'loading' | 'failed' | 'ready'
  bibles: BibleMeta[]
  bible: BibleMeta | null
  second: BibleMeta | null
  /** In the field for a reference; it outlives the tab. */
  typed: string
  books: RemoteBook[]
  book: RemoteBook | null
  /** From 0. */
  chapter: number | null
  verses: string[] | 'loading' | 'failed'
  selection: VerseSelection | null
  /** Counts the books and chapters opened, so that a late answer knows it is not wanted. */
  view: number
}

export const useBible = create<BibleState>(() => ({
  listStatus: 'ready',
  bibles: [],
  bible: null,
  second: null,
  typed: '',
  books: [],
  book: null,
  chapter: null,
  verses: [],
  selection: null,
  view: 0,
}))
const { getState, setState } = useBible

/** The phone's own choice, or until there is one the operator's. */
let secondId: string | null = null
/**
 * The latest request for books. Its failure is swallowed, so `goRef` can await it without a catch
 * of its own and then look at `books`.
 */
let booksLoaded: Promise<void> = Promise.resolve()

const bibleWith = (id: string | null) => getState().bibles.find((bible) => bible.id === id) ?? null
const pathOf = ({ id }: BibleMeta) => `/bibles/${encodeURIComponent(id)}`

export async function loadBibles(): Promise<void> {
  const { bible, books, listStatus } = getState()
  // A list that is loading, or books that are already there, need no new request. After a failure
  // neither holds, so the next call tries again.
  if (listStatus === 'loading' || books.length > 0) return
  // Its books did not arrive, and a select cannot pick the same Bible again.
  if (bible) return pickBible(bible.id)
  setState({ listStatus: 'loading' })
  try {
    const { bibles, selection } = await apiJson<{ bibles: BibleMeta[]; selection: BibleSelection }>('/bibles')
    setState({ bibles, listStatus: 'ready' })
    const stored = load(SECOND_KEY)
    secondId = stored === NO_SECOND ? null : (bibleWith(stored)?.id ?? selection.secondary)
    // The phone's stored Bible comes first, then the operator's, then the first of the list. A
    // stored id that matches no Bible falls through to the next choice, and an empty list leaves
    // `bible` null.
    const first = bibleWith(load(BIBLE_KEY)) ?? bibleWith(selection.primary) ?? bibles[0]
    if (first) pickBible(first.id)
  } catch {
    setState({ listStatus: 'failed' })
  }
}

export function pickBible(id: string): void {
  const bible = bibleWith(id)
  if (!bible) return
  store(BIBLE_KEY, id)
  // Only `second` is blanked on a clash, and `secondId` is kept: with B as the second Bible,
  // picking B as the main one shows no second, and picking C after that brings B back.
  setState({ bible, second: secondId === id ? null : bibleWith(secondId), books: [] })
  // Raises `view` as well, so a chapter still on its way from the previous Bible is dropped.
  showList(null)
  booksLoaded = apiJson<RemoteBook[]>(`${pathOf(bible)}/books`).then(
    (books) => {
      if (getState().bible === bible) setState({ books })
    },
    () => undefined,
  )
}

/** The empty id is "none". */
export function pickSecond(id: string): void {
  secondId = id || null
  store(SECOND_KEY, id || NO_SECOND)
  setState({ second: bibleWith(secondId) })
}

/** A book's chapters, or without one the books. */
export function showList(book: RemoteBook | null): void {
  setState(({ view }) => ({ book, chapter: null, selection: null, view: view + 1 }))
}

export function pickBook(book: RemoteBook): void {
  if (book.chapters === 1) void loadChapter(book, 0)
  else showList(book)
}

export async function loadChapter(
  book: RemoteBook,
  chapter: number,
  selection?: VerseSelection,
): Promise<void> {
  const { bible } = getState()
  if (!bible) return
  // With `view` at 4, this load takes 5. If another chapter or list is opened before the answer
  // comes, `view` is 6 and the check below drops the answer.
  const view = getState().view + 1
  setState({ book, chapter, view, verses: 'loading', selection: null })
  const answer = await apiJson<{ verses: string[] }>(
    `${pathOf(bible)}/book/${book.idx}/chapter/${chapter}`,
  ).catch(() => null)
  if (getState().view !== view) return
  setState(answer ? { verses: answer.verses, selection: selection ?? null } : { verses: 'failed' })
}

/** Answers whether the reference was opened. */
export async function goRef(typed: string): Promise<boolean> {
  const { bible } = getState()
  if (!bible || !typed.trim()) return false
  try {
    const ref = await apiJson<RemoteRef>(`${pathOf(bible)}/ref?q=${encodeURIComponent(typed.trim())}`)
    // The reference names its book by `idx`, which is looked up in the loaded list, and that list
    // may still be on its way.
    await booksLoaded
    if (getState().bible !== bible) return false
    const book = getState().books.find(({ idx }) => idx === ref.book)
    if (!book) throw new Error('The books could not be loaded')
    // Not awaited: the result true means that the chapter was opened, not that its verses have
    // arrived. A reference to a whole chapter selects no verses.
    void loadChapter(book, ref.chapter, ref.whole ? undefined : { from: ref.from, to: ref.to })
    return true
  } catch (error) {
    if (!(error instanceof Unauthorized)) toast(L.refNotFound)
    return false
  }
}

/*
 * Answers the reads of songs, macros and Bibles from the functions in `deps`. Fixed paths are
 * tried first; whatever is left goes to the Bible routes, which tell a malformed request from a
 * thing that is not there.
 */
import type { ServerResponse } from 'node:http'
import { isValidId } from '#core/ids.ts'
import { MAX_REF_QUERY } from '#core/remote/library.ts'
import type { RemoteDeps } from './deps.ts'
import { type Exchange, sendError, sendJson } from './exchange.ts'
import { sendList } from './send-stream.ts'

/**
 * "/bibles/x/book/43/chapter/3" gives the id "x", book 43 and chapter 3. For "books" and "ref"
 * both numbers stay undefined.
 */
const BIBLE_ROUTE_RE = /^\/bibles\/([^/]+)\/(books|ref|book\/(\d{1,3})\/chapter\/(\d{1,3}))$/

const sendFound = (response: ServerResponse, value: object | null) =>
  value ? sendJson(response, value) : sendError(response, 'not_found')

function answerBible(deps: RemoteDeps, { url, response }: Exchange): void {
  const [, id, route, book, chapter] = BIBLE_ROUTE_RE.exec(url.pathname) ?? []
  if (route === 'ref') {
    const query = url.searchParams.get('q') ?? ''
    // A bad id or a blank or overlong query is "invalid_reference"; a proper query that resolves
    // to nothing is "not_found".
    return isValidId(id) && query.trim() && query.length <= MAX_REF_QUERY
      ? sendFound(response, deps.resolveBibleRef(id, query))
      : sendError(response, 'invalid_reference')
  }
  if (!isValidId(id)) return sendError(response, 'not_found')
  if (route === 'books') return sendFound(response, deps.getBibleBooks(id))
  const chapterIdx = Number(chapter)
  // Any number from 0 to 999 gets this far, so the lookup has to answer null for a chapter that
  // does not exist.
  const found = deps.getBibleChapter(id, Number(book), chapterIdx)
  sendFound(response, found && { bookName: found.bookName, chapterIdx, verses: found.verses })
}

/** Answers every GET of a control device that is not about the show, if only with "not_found". */
export function answerLibrary(deps: RemoteDeps, exchange: Exchange): void | Promise<void> {
  const { url, response } = exchange
  switch (url.pathname) {
    case '/songs':
      return sendList(response, deps.listSongs())
    case '/macros':
      return sendJson(response, deps.listMacros())
    case '/bibles':
      return sendJson(response, { bibles: deps.listBibles(), selection: deps.bibleSelection() })
    default:
      return answerBible(deps, exchange)
  }
}

/*
 * Sends requests to the media handler for a real temporary file and checks status, headers and
 * body. The tables cover byte ranges that are met, ignored or refused, and the order in which a
 * request is judged. Further tests change the file during a transfer, try addresses that nearly
 * match, and compare the content types with the file types that the library takes.
 */
import { randomBytes } from 'node:crypto'
import { rmSync, truncateSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { FONT_EXTENSIONS } from '#core/themes/custom-font.ts'
import { temporaryDirectory } from '../support/temporary-directory.fixture.ts'
import { answerMediaRequest } from './answer-request.ts'
import { contentTypeFor } from './content-type.ts'
import { MEDIA_EXTENSIONS } from './file-types.ts'
import { mediaUrlFor, parseFontUrl, parseMediaUrl } from './urls.ts'

/**
 * 64 hexadecimal digits, the length of a SHA-256 hash.
 */
const HASH = 'ab'.repeat(32)
const MEDIA = mediaUrlFor(HASH)
const FONT = `media://font/${HASH}`

function serve(content: string | Buffer = '0123456789') {
  const file = join(temporaryDirectory(), 'a.wav')
  writeFileSync(file, content)
  // Serves the same file as media and as font, so the address alone decides how it is treated. Any
  // other hash is unknown.
  const lookup = (hash: string) => (hash === HASH ? file : null)
  const ask = (url: string, range?: string, method = 'GET') =>
    answerMediaRequest(new Request(url, { method, headers: range ? { Range: range } : {} }), {
      mediaFile: lookup,
      fontFile: lookup,
    })
  return { file, ask }
}

// The file has ten bytes, at positions 0 to 9. An end beyond it is cut, so 7-500 gives 7-9, and a
// suffix counts from the end, so -3 starts at 10 - 3 = 7. Several ranges, an empty one or another
// unit are ignored, and the whole file comes with 200.
test.each([
  [undefined, 200, null, '0123456789'],
  ['bytes=2-4', 206, 'bytes 2-4/10', '234'],
  ['bytes=0-0', 206, 'bytes 0-0/10', '0'],
  ['bytes=8-', 206, 'bytes 8-9/10', '89'],
  ['bytes=7-500', 206, 'bytes 7-9/10', '789'],
  ['bytes=-3', 206, 'bytes 7-9/10', '789'],
  ['bytes=-50', 206, 'bytes 0-9/10', '0123456789'],
  ['bytes=0-1,5-6', 200, null, '0123456789'],
  ['bytes=-', 200, null, '0123456789'],
  ['items=1-2', 200, null, '0123456789'],
])('the range %s is answered %i, by HEAD without the body', async (range, status, contentRange, body) => {
  const { ask } = serve()
  const [get, head] = [await ask(MEDIA, range), await ask(MEDIA, range, 'HEAD')]
  for (const response of [get, head]) {
    expect(response.status).toBe(status)
    // Compares the full set of headers, so an extra one fails as well. HEAD must announce the
    // length of the body it leaves out.
    expect(Object.fromEntries(response.headers)).toEqual({
      'accept-ranges': 'bytes',
      'access-control-allow-origin': '*',
      'content-length': String(body.length),
      'content-type': 'audio/wav',
      ...(contentRange && { 'content-range': contentRange }),
    })
  }
  expect([await get.text(), head.body]).toEqual([body, null])
})

// Each of these starts behind its end: 10 after 9, 9 after 1, and -0 gives 10 - 0 = 10. The 400
// digits become Infinity, which is beyond any file.
test.each(['bytes=10-', 'bytes=9-1', 'bytes=-0', `bytes=${'9'.repeat(400)}-`])(
  'a range that cannot be met is answered 416 (case %#)',
  async (range) => {
    const { status, headers } = await serve().ask(MEDIA, range)
    expect([status, headers.get('Content-Range')]).toEqual([416, 'bytes */10'])
  },
)

test('an empty file has no body and no range', async () => {
  const { ask } = serve('')
  const { status, headers, body } = await ask(MEDIA)
  expect([status, headers.get('Content-Length'), body]).toEqual([200, '0', null])
  // Even the last byte of an empty file does not exist: the start is 0 and the end is -1, so the
  // range is refused.
  expect((await ask(MEDIA, 'bytes=-1')).headers.get('Content-Range')).toBe('bytes */0')
})

// The method is judged before the address, so a POST to a nonsense address gets 405 and not 400.
// The font row sends a range too, but fonts are answered whole.
test.each([
  ['POST', 'media://nonsense', 405, 'Method not allowed'],
  ['GET', `${MEDIA}?x=1`, 400, 'Bad request'],
  ['GET', mediaUrlFor('c'.repeat(64)), 404, 'Not found'],
  ['GET', `media://font/${'c'.repeat(64)}`, 404, 'Not found'],
  ['GET', FONT, 200, '0123456789'],
])('%s %s with a range is answered %i, to any origin', async (method, url, status, text) => {
  const response = await serve().ask(url, 'bytes=2-4', method)
  expect([response.status, await response.text()]).toEqual([status, text])
  expect(response.headers.get('Access-Control-Allow-Origin')).toBe('*')
})

test('a long range arrives whole, and fails when the file is cut short or removed under it', async () => {
  const content = randomBytes(2_000_000)
  const { file, ask } = serve(content)
  // Both ends belong to the range, so the slice to compare with ends at 1,900,001. The part is
  // longer than one chunk, so the pieces must join without a gap.
  const part = await (await ask(MEDIA, 'bytes=1000-1900000')).bytes()
  expect(content.subarray(1000, 1_900_001).equals(part)).toBe(true)

  // No byte is read before the body is asked for, so the cut below comes before the first chunk,
  // though the full length is already announced.
  const underWay = await ask(MEDIA)
  // The first chunk still fits and the second comes back short, up to byte 700,000. The third
  // finds nothing and must fail, as ending quietly would pass for a whole file.
  truncateSync(file, 700_000)
  await expect(underWay.bytes()).rejects.toThrow('The file ended early')
  rmSync(file)
  expect((await ask(MEDIA)).status).toBe(404)
})

test('only the exact address names a file', () => {
  expect([parseMediaUrl(MEDIA), parseMediaUrl(`${MEDIA}#t=0.1`), parseFontUrl(FONT)]).toEqual([
    HASH,
    HASH,
    HASH,
  ])
  // Near misses that a lenient URL parser could turn into the valid address: extra endings, dot
  // segments, ports, user names, capitals and a leading space.
  const others = [
    ...['/', '/x', '?', '0', '\n'].map((ending) => MEDIA + ending),
    ...['local/x/..', 'local/%2e%2e', 'local:', 'local:80', 'me@local', 'LOCAL', 'font', ''].map(
      (place) => `media://${place}/${HASH}`,
    ),
    `media://local/${HASH.toUpperCase()}`,
    `file://local/${HASH}`,
    ` ${MEDIA}`,
  ]
  // Whatever is wrongly accepted stays in the list, so a failure names the address.
  expect(others.filter(parseMediaUrl)).toEqual([])
  expect(parseFontUrl(MEDIA)).toBeNull()
})

// Keeps the two lists in step: an extension added to the library without a content type fails
// here. Capitals show that case does not matter.
test('every file that a library takes has a content type of its kind', () => {
  for (const [kind, extensions] of Object.entries({ ...MEDIA_EXTENSIONS, font: FONT_EXTENSIONS }))
    for (const ext of extensions) expect(contentTypeFor(`a.${ext.toUpperCase()}`)).toMatch(`${kind}/`)
  // The dot belongs to a folder here, so the file has no extension and gets the general type.
  expect(contentTypeFor('a.png/constructor')).toBe('application/octet-stream')
})

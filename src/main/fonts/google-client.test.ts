import { expect, test } from 'vitest'
import { cssUrl, CSS_URL, FILES_PREFIX, METADATA_URL } from './google-formats.ts'
import { CATALOG, fontFace, googleService, offline, type Answers } from './google-service.fixture.ts'

const MIB = 1024 * 1024
const status = (code: number) => () => new Response('', { status: code })

test('the catalogue lists the free families, and is asked for until it has arrived once', async () => {
  // The first answer is a network's sign-in page. It is no JSON, so the call fails and nothing is
  // remembered; the second answer is kept and serves the third call, which makes two requests.
  const bodies = ['<html>Sign in to this network</html>', CATALOG]
  const { client, requests } = googleService({ catalog: () => new Response(bodies.shift()) })
  expect(requests).toEqual([])
  await expect(client.catalog()).rejects.toThrow('Google Fonts: network')
  await client.catalog()
  expect(await client.catalog()).toEqual([
    { family: 'abel', category: 'sans', styles: 1, variants: ['400'] },
    { family: 'Caveat', category: 'script', styles: 1, variants: ['400'] },
    { family: 'Roboto Slab', category: 'serif', styles: 3, variants: ['400', '700', '400i'] },
  ])
  expect(requests).toHaveLength(2)
})

test('a download asks for every style, follows no redirect and stays on the hosts of the service', async () => {
  const { client, requests } = googleService()
  // The default stylesheet has a third face on another host, which is neither returned nor
  // requested.
  expect(await client.download('roboto slab')).toMatchObject([
    { weight: 400, italic: true },
    { weight: 700, italic: false },
  ])
  expect(requests.map(({ url }) => url)).toEqual([
    METADATA_URL,
    `${CSS_URL}?family=Roboto+Slab:ital,wght@0,400;0,700;1,400`,
    `${FILES_PREFIX}s/robotoslab/v36/italic-400.ttf`,
    `${FILES_PREFIX}s/robotoslab/v36/normal-700.ttf`,
  ])
  for (const { options } of requests) {
    expect(options).toMatchObject({ redirect: 'error', headers: { 'User-Agent': 'Mozilla/4.0' } })
    expect(options.signal).toBeInstanceOf(AbortSignal)
  }
})

test('the styles of a stylesheet address are sorted, then cut to what a family holds', () => {
  // Weights 140 down to 101, with one italic before them. Sorted, the uprights come first, so a
  // cut at 36 ends at 136 and drops the italic.
  const weights = Array.from({ length: 40 }, (_, index) => String(140 - index))
  expect(cssUrl('A', ['100i', ...weights])).toMatch(/@0,101;0,102;.*;0,136$/)
})

test('a family typed by hand is downloaded without the catalogue, unless it is no family name', async () => {
  const { client, requests } = googleService({ catalog: status(500) })
  await expect(client.download('Abel&text=x')).rejects.toMatchObject({ reason: 'not-found' })
  // The name is refused before even the catalogue is asked for.
  expect(requests).toEqual([])
  expect(await client.download('Abel')).toHaveLength(2)
  // The first request was the failed catalogue. Without an entry no variants are known, so the
  // address names no styles.
  expect(requests[1]?.url).toBe(`${CSS_URL}?family=Abel`)
})

// The announced file has a body that never delivers, so only its header can end the wait. In the
// last case each file is under the limit for one file, but three make 81 MiB.
test.each<[string, string, Answers]>([
  ['an unknown family', 'not-found', { css: status(400) }],
  ['a missing file', 'not-found', { file: status(404) }],
  ['a stylesheet without faces', 'not-found', { css: () => new Response('body {}') }],
  ['a server error', 'network', { css: status(503) }],
  ['a failed request', 'network', { file: offline }],
  [
    'a file announced too large',
    'too-large',
    { file: () => new Response(new ReadableStream(), { headers: { 'Content-Length': `${30 * MIB + 1}` } }) },
  ],
  [
    'files too large together',
    'too-large',
    { css: () => new Response(fontFace(400).repeat(3)), file: () => new Response(new Uint8Array(27 * MIB)) },
  ],
])('%s fails with %s', async (_what, reason, answers) => {
  await expect(googleService(answers).client.download('Abel')).rejects.toMatchObject({ reason })
})

test('an endless file is abandoned at the limit', async () => {
  const seen = { chunks: 0, cancelled: false }
  const endless = new ReadableStream(
    {
      pull(controller) {
        seen.chunks++
        controller.enqueue(new Uint8Array(MIB))
      },
      cancel: () => void (seen.cancelled = true),
    },
    { highWaterMark: 0 },
  )
  const { client } = googleService({ file: () => new Response(endless) })
  await expect(client.download('Abel')).rejects.toMatchObject({ reason: 'too-large' })
  // After 30 chunks the limit is reached but not passed, so one more is read before the client
  // gives up.
  expect(seen).toEqual({ chunks: 31, cancelled: true })
})

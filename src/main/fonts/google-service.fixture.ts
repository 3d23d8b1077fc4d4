// Stands where the network is: answers in the form in which the font service gives them.
import { fontOf } from './font-file.fixture.ts'
import { GoogleFontsClient } from './google-client.ts'
import { CSS_URL, FILES_PREFIX, METADATA_URL } from './google-formats.ts'

/**
 * Only Roboto Slab, abel and Caveat get through the parser. The others are each refused for a
 * reason of their own: not open, a brand font, a bad name, no styles, no record.
 */
export const CATALOG = `)]}'\n${JSON.stringify({
  axisRegistry: [],
  familyMetadataList: [
    { family: 'Roboto Slab', category: 'Serif', fonts: { 400: {}, '400i': {}, 700: {}, 1000: {} } },
    { family: 'abel', category: 'Sans Serif', fonts: { 400: {} }, isOpenSource: true, isBrandFont: false },
    { family: 'Caveat', category: 'Handwriting', fonts: { 400: {} } },
    { family: 'Closed', fonts: { 400: {} }, isOpenSource: false },
    { family: 'Brand', fonts: { 400: {} }, isBrandFont: true },
    { family: 'Evil"', fonts: { 400: {} } },
    { family: 'Empty', fonts: {} },
    null,
  ],
})}`

/**
 * Style and weight are part of the file's address, so each face has an address of its own.
 */
export const fontFace = (weight: number, style = 'normal', host = FILES_PREFIX): string => `@font-face {
  font-family: 'Roboto Slab';
  font-style: ${style};
  font-weight: ${weight};
  src: url(${host}s/robotoslab/v36/${style}-${weight}.ttf) format('truetype');
}
`

/**
 * A test replaces only the answers it cares about; the rest keep their defaults.
 */
export type Answers = Partial<Record<'catalog' | 'css' | 'file', (url: string) => Response>>

/**
 * Fails the way fetch does without a network. As it never returns, it fits wherever a response is
 * expected.
 */
export function offline(): never {
  throw new TypeError('fetch failed')
}

export function googleService(answers: Answers = {}) {
  const {
    catalog = () => new Response(CATALOG),
    css = () =>
      new Response(
        fontFace(400, 'italic') +
          fontFace(700) +
          fontFace(400, 'normal', 'https://fonts.gstatic.com.example/'),
      ),
    file = (url) => new Response(fontOf(url)),
  } = answers
  // Handed out as the live array and filled before the answer is made, so requests that fail are
  // recorded too.
  const requests: { url: string; options: RequestInit }[] = []
  const client = new GoogleFontsClient(async (url, options) => {
    requests.push({ url, options })
    if (url === METADATA_URL) return catalog(url)
    // Whatever is neither catalogue nor stylesheet counts as a file. By default its font is named
    // after its address, so two faces do not share the same bytes.
    return url.startsWith(CSS_URL) ? css(url) : file(url)
  })
  return { client, requests }
}

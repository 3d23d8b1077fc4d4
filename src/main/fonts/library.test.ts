import { readFileSync, rmSync, truncateSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { describe, expect, test, vi } from 'vitest'
import { FONT_LIMITS } from '#core/limits.ts'
import { customFontId, type CustomFont } from '#core/themes/custom-font.ts'
import { filesUnder, openLibraries } from '../media/libraries.fixture.ts'
import { damagedCopies } from '../support/damage.fixture.ts'
import { fontOf } from './font-file.fixture.ts'
import { fontFace, offline, type Answers } from './google-service.fixture.ts'

/**
 * Has the signature and length of a WOFF2 file but no readable tables, so family and style come
 * from the file name.
 */
const woff2 = (content: string) => `wOF2${content.padEnd(12)}`
/**
 * Faces appear in their stored order, which shows when a replaced face has moved to the end.
 */
const outline = (fonts: CustomFont[]) =>
  fonts.map(
    ({ family, faces }) =>
      `${family}: ${faces.map((face) => face.weight + (face.italic ? 'i' : '')).join(' ')}`,
  )

/** Its faces weigh 1, 2, 3 and so on. */
const storedFamily = (family: string, faces = 1): CustomFont => ({
  id: customFontId(family),
  family,
  category: 'serif',
  source: 'google',
  faces: Array.from({ length: faces }, (_, i) => ({
    hash: 'a'.repeat(64),
    ext: 'ttf',
    weight: i + 1,
    italic: false,
  })),
})

describe('font files', () => {
  test('are grouped by family, and each that is refused says why', async () => {
    const { fonts, pick } = openLibraries()
    const huge = pick('huge.ttf', fontOf('Huge'))
    // Grows the file to one byte over the limit. Its beginning is still a proper font, so only the
    // size can be the reason for refusal.
    truncateSync(huge, FONT_LIMITS.fileBytes + 1)
    const result = await fonts.addFiles([
      pick('a.otf', fontOf('Lora')),
      pick('zeros.ttf', Buffer.alloc(40)),
      huge,
      join(dirname(huge), 'gone.ttf'),
      pick('Lora-BoldItalic.woff2', woff2('bold')),
      pick('Cut-Light.ttf', fontOf('Lost').subarray(0, 40)),
      pick('v.ttf', fontOf('Var', { axis: [0, 1200] })),
    ])
    // In the order of the files, with Lora named once although two files went into it.
    expect(result.added).toEqual(['Lora', 'Cut', 'Var'])
    expect(result.rejected).toEqual([
      { name: 'zeros.ttf', reason: 'not-font' },
      { name: 'huge.ttf', reason: 'too-large' },
      { name: 'gone.ttf', reason: 'not-font' },
    ])
    // Sorted by name. "Cut-Light.ttf" has lost its tables, so its file name supplies both family
    // and weight, and "Lost" appears nowhere.
    expect(outline(result.fonts)).toEqual(['Cut: 300', 'Lora: 400 700i', 'Var: 1'])
    expect(result.fonts[1]).toMatchObject({ id: 'font-lora', source: 'file', category: 'sans' })
    expect(result.fonts[2]?.faces[0]?.weightMax).toBe(1000)
    const hash = result.fonts[1]?.faces[0]?.hash ?? ''
    expect([fonts.resolve(hash), fonts.resolve('a'.repeat(64))]).toEqual([
      join(fonts.root, `${hash}.ttf`),
      null,
    ])
  })

  // A regular file that even root cannot read.
  test.runIf(process.platform === 'linux')('after one that cannot be read are still added', async () => {
    const { fonts, pick } = openLibraries()
    // The file that cannot be read comes first, so the font after it proves that the batch goes
    // on.
    expect(await fonts.addFiles(['/proc/self/mem', pick('a.ttf', fontOf('Lora'))])).toMatchObject({
      added: ['Lora'],
      rejected: [{ name: 'mem', reason: 'not-font' }],
    })
  })

  test('without a name never replace each other', async () => {
    const { fonts, pick } = openLibraries()
    const [first, second] = [pick('明朝.woff2', woff2('1')), pick('宋体.woff2', woff2('2'))]
    const others = [pick('font.woff2', woff2('3')), pick('楷-Bold.woff2', woff2('4'))]
    // The first two and font.woff2 are all regular, so they spread over "Font", "Font 2" and "Font
    // 3". The bold one finds no rival in "Font" and joins it. Adding the first two again finds
    // their own hashes, so no further family is made.
    const result = await fonts.addFiles([first, second, ...others, first, second])
    expect(result.added).toEqual(['Font', 'Font 2', 'Font 3'])
    // Adding the first file again replaced its own face, which therefore now stands after the bold
    // one.
    expect(outline(result.fonts)).toEqual(['Font: 700 400', 'Font 2: 400', 'Font 3: 400'])
  })

  test('restore a stored file that is damaged or gone', async () => {
    const { fonts, pick } = openLibraries()
    const source = pick('a.ttf', fontOf('Lora'))
    const hash = (await fonts.addFiles([source])).fonts[0]?.faces[0]?.hash ?? ''
    const stored = fonts.resolve(hash) ?? ''
    // The database still knows the face, but its file is cut to 10 bytes. Adding the same source
    // must write it again and not rely on the known hash.
    truncateSync(stored, 10)
    await fonts.addFiles([source])
    expect(readFileSync(stored)).toEqual(fontOf('Lora'))
    rmSync(stored)
    // A known hash is not enough: without the file on disk there is nothing to serve.
    expect(fonts.resolve(hash)).toBeNull()
  })

  test('find no room in a full library or family, except in place of a style', async () => {
    const { fonts, repo, pick } = openLibraries()
    repo.upsertFont(storedFamily('Full', FONT_LIMITS.faces))
    // Starts at 1 because "Full" already takes one place, so the library is now exactly full.
    for (let n = 1; n < FONT_LIMITS.fonts; n++) repo.upsertFont(storedFamily(`Other ${n}`))
    const result = await fonts.addFiles([
      pick('new.ttf', fontOf('New')),
      pick('extra.ttf', fontOf('Full')),
      pick('again.ttf', fontOf('FULL', { weight: 7 })),
      pick('other.ttf', fontOf('Other 1')),
    ])
    expect(result.added).toEqual(['FULL', 'Other 1'])
    expect(result.rejected).toEqual(['new.ttf', 'extra.ttf'].map((name) => ({ name, reason: 'limit' })))
    // The stored family keeps its spelling, category and source, although the file calls it "FULL"
    // and was added by hand.
    expect(result.fonts[0]).toMatchObject({ family: 'Full', category: 'serif', source: 'google' })
    // The new face of weight 7 stands last, behind the untouched 36.
    expect(result.fonts[0]?.faces.map(({ weight }) => weight).slice(-2)).toEqual([36, 7])
    expect((await fonts.addGoogle('Roboto Slab')).rejected).toEqual([
      { name: 'Roboto Slab', reason: 'limit' },
    ])
  })

  test('that are damaged are either refused or there to be served', async () => {
    const { fonts, pick } = openLibraries()
    for (const bytes of damagedCopies(fontOf('Lora', { axis: [100, 900] }), 200)) {
      const { added, rejected, fonts: all } = await fonts.addFiles([pick('a.ttf', bytes)])
      // Each damaged copy must be either added or refused, never both and never neither.
      expect(added.length + rejected.length).toBe(1)
      // The face just added is the last of its family. With a refused copy nothing is selected,
      // and both sides of the comparison are empty.
      const served = all
        .filter(({ id }) => added.map(customFontId).includes(id))
        .map(({ faces }) => readFileSync(fonts.resolve(faces.at(-1)?.hash ?? '') ?? ''))
      expect(served).toEqual(added.map(() => bytes))
    }
  })
})

describe('a Google family', () => {
  test('is added under the name and category of the catalogue', async () => {
    const { fonts } = openLibraries()
    const result = await fonts.addGoogle('roboto slab')
    expect(result).toMatchObject({ added: ['Roboto Slab'], fonts: [{ category: 'serif', source: 'google' }] })
    expect(outline(result.fonts)).toEqual(['Roboto Slab: 400i 700'])
    expect((await fonts.catalog()).at(-1)).toEqual({ family: 'Roboto Slab', category: 'serif', styles: 3 })
  })

  // In the first case the italic file arrives before the 700 fails, so a half-finished download
  // must leave neither a family nor a file behind.
  test.each<[string, Answers]>([
    ['network', { file: (url) => (url.includes('700') ? offline() : new Response(fontOf('A'))) }],
    ['not-found', { file: () => new Response('<html>no font</html>') }],
  ])('refused as %s leaves no trace', async (reason, answers) => {
    const { fonts } = openLibraries(answers)
    expect(await fonts.addGoogle('abel')).toEqual({
      fonts: [],
      added: [],
      rejected: [{ name: 'abel', reason }],
    })
    expect(filesUnder(fonts.root)).toEqual([])
  })

  // With 35 faces, 400 takes the last place, 500 and 600 are refused, and 7 replaces the stored 7.
  // That leaves 34 old faces followed by 400 and 7. With 36 faces nothing fits, and the old ones
  // stay as they were.
  test.each([
    [35, [400, 500, 600, 7], ['abel'], 2, [400, 7]],
    [36, [400, 500], [], 2, [35, 36]],
  ])('with %i faces takes of %j those that fit', async (count, weights, added, refused, lastWeights) => {
    const { fonts, repo } = openLibraries({
      css: () => new Response(weights.map((w) => fontFace(w)).join('')),
    })
    repo.upsertFont(storedFamily('abel', count))
    const result = await fonts.addGoogle('abel')
    expect(result.added).toEqual(added)
    expect(result.rejected).toEqual(
      Array.from({ length: refused }, () => ({ name: 'abel', reason: 'limit' })),
    )
    expect(result.fonts[0]?.faces.slice(34).map(({ weight }) => weight)).toEqual(lastWeights)
  })
})

test('a file goes with the last family that uses it', async () => {
  const { fonts, pick } = openLibraries()
  // Both files have the same bytes and thus the same hash, so two families share one stored file.
  await fonts.addFiles([pick('One.woff2', woff2('same')), pick('Two.woff2', woff2('same'))])
  // An unknown id deletes nothing and still returns the list.
  expect(await fonts.delete('font-none')).toHaveLength(2)
  // The file must outlive the first family, because the second still refers to it.
  expect([outline(await fonts.delete('font-one')), filesUnder(fonts.root).length]).toEqual([['Two: 400'], 1])
  expect([await fonts.delete('font-two'), filesUnder(fonts.root)]).toEqual([[], []])
})

test('reading asks the database once', async () => {
  const { fonts, repo, pick } = openLibraries()
  await fonts.addFiles([pick('a.ttf', fontOf('Lora'))])
  // Set up only after the font was added, so it counts just the calls made by reading.
  const listFonts = vi.spyOn(repo, 'listFonts')
  expect(fonts.resolve(fonts.list()[0]?.faces[0]?.hash ?? '')).not.toBeNull()
  expect(listFonts).not.toHaveBeenCalled()
})

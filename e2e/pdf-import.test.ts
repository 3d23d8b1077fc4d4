/*
 * Imports PDF files through the operator's dialog and follows them to the projector and to the
 * media folder on disk. The first test imports while a song is live and judges each page by the
 * colour at its middle. The second breaks off or spoils three imports and counts the files left
 * over. Both rely on `choosePdf` to start an import and on the intents to move the show.
 */
import { join } from 'node:path'
import { expect } from 'vitest'
import { filesUnder } from '../src/main/media/libraries.fixture.ts'
import { button } from './controls.ts'
import { test } from './fixture.ts'
import { prepareSong, VERSES } from './hall.ts'
import { choosePdf, middleColor } from './media-desk.ts'
import { fileIn, imagePage, pdfOf, textPages } from './media-files.ts'
import { intend } from './operator.ts'
import { storedItems } from './service.ts'

const RED_JPEG_2000 = Buffer.from(
  'ff4fff51002f000000000008000000080000000000000000000000080000000800000000000000000003070101070101070101' +
    'ff52000c00000001000004040001ff5c00044040' +
    'ff90000a0000000000260001ff93cfb41414005caf87df8028115054a36fdf8028115054a36fffd9',
  'hex',
)
const SQUARE = '/Width 8 /Height 8'

/** Each needs a file that the build puts beside the page, and comes out white without it. */
const DEMANDING_PAGES = [
  imagePage(`${SQUARE} /BitsPerComponent 8 /ColorSpace /DeviceRGB /Filter /JPXDecode`, RED_JPEG_2000),
  imagePage(
    `${SQUARE} /BitsPerComponent 1 /ColorSpace /DeviceGray /Filter /CCITTFaxDecode
     /DecodeParms << /K -1 /Columns 8 /Rows 8 /BlackIs1 true >>`,
    Buffer.from('ff001001', 'hex'),
  ),
  {
    content: '0 0 1 rg BT /F 500 Tf 330 100 Td (M) Tj ET',
    font: `/Subtype /Type0 /BaseFont /Ryumin-Light /Encoding /90ms-RKSJ-H /DescendantFonts [<< /Type /Font
           /Subtype /CIDFontType0 /BaseFont /Ryumin-Light /FontDescriptor << /FontName /Ryumin-Light /Flags 4 >>
           /CIDSystemInfo << /Registry (Adobe) /Ordering (Japan1) /Supplement 2 >> >>]`,
  },
]

test('a PDF imported during the show reaches the projector, and survives a cancelled second import', async ({
  program,
  userDataDir,
}) => {
  const [main] = (await program.operator.evaluate(() => window.api.outputsGet())).outputs
  await prepareSong(program, [main!])
  await intend(program, { type: 'goLive' })
  const projector = await program.output()
  const path = fileIn(userDataDir, 'Notices.PDF', pdfOf(DEMANDING_PAGES))

  const dialog = await choosePdf(program, path)
  await dialog.waitFor()
  // The show moves on while the import is under way, and the projector has to follow.
  await intend(program, { type: 'next' })
  await projector.getByText(VERSES[1]).waitFor()
  await dialog.getByText('3 pages ready').waitFor()
  // With the name cleared, the item is still expected to be called "Notices", after the file and
  // without its upper-case extension.
  await dialog.getByLabel('Presentation name').clear()
  // Two clicks in one turn, before the dialog can close: the list below must still hold the
  // presentation once.
  await button(dialog, 'Save presentation').evaluate((save: HTMLElement) => [save.click(), save.click()])
  await dialog.waitFor({ state: 'detached' })
  const service = await storedItems(program.operator)
  expect(service.map(({ title }) => title)).toEqual(['Amazing Grace', 'Notices'])

  await choosePdf(program, path)
  await dialog.getByText('3 pages ready').waitFor()
  await button(dialog, 'Cancel').click()

  await intend(program, { type: 'take' })
  await expect.poll(() => middleColor(projector)).toEqual([255, 0, 0])
  // The natural size is that of the stored picture, whatever size it is laid out at.
  expect(
    await projector.locator('img').evaluate((it: HTMLImageElement) => [it.naturalWidth, it.naturalHeight]),
  ).toEqual([2880, 1620])
  await intend(program, { type: 'next' })
  await expect.poll(() => middleColor(projector)).toEqual([0, 0, 0])
  await intend(program, { type: 'next' })
  // The third page is a blue letter on white. Blue is 255 in both, so only a red below 240 tells
  // the letter from blank paper, with room for a softened edge.
  await expect
    .poll(() => middleColor(projector))
    .toSatisfy(([red, , blue]: [number, number, number]) => blue === 255 && red < 240)
  // One file for each page of the saved import; the cancelled one has added none.
  expect(filesUnder(join(userDataDir, 'media'))).toHaveLength(3)
})

test('a PDF that is cancelled midway, damaged or no PDF at all leaves nothing behind', async ({
  program,
  userDataDir,
}) => {
  const { operator } = program
  // Escape comes in the turn after the third page has been handed to the library, before that can answer.
  await operator.evaluate(() => {
    let pages = 0
    Blob.prototype.arrayBuffer = async function () {
      // Reads through `bytes`, since calling `arrayBuffer` here would call this replacement again
      // without end.
      const { buffer } = await this.bytes()
      const escape = new KeyboardEvent('keydown', { key: 'Escape', bubbles: true })
      // The count rises with each blob read, so the key is sent once, at the third of forty pages,
      // while most are still to come. It bubbles from the focused element up to whatever listens
      // around it.
      if (++pages === 3) setTimeout(() => document.activeElement?.dispatchEvent(escape))
      return buffer
    }
  })
  const stored = () => filesUnder(join(userDataDir, 'media'))
  const dialog = await choosePdf(program, fileIn(userDataDir, 'long.pdf', pdfOf(textPages(40))))
  await dialog.waitFor()
  // Nothing here closes the dialog but the Escape planted above.
  await dialog.waitFor({ state: 'detached' })

  program.allowError('PDF import failed:')
  // This file begins like a PDF, so it gets as far as the dialog and fails there. The letter below
  // lacks that beginning and is turned away with a message in the window.
  await choosePdf(program, fileIn(userDataDir, 'damaged.pdf', '%PDF-1.5 and nothing more'))
  await dialog.getByRole('alert').getByText('The PDF could not be read.').waitFor()
  expect(await button(dialog, 'Save presentation').isDisabled()).toBe(true)
  await button(dialog, 'Cancel').click()

  await choosePdf(program, fileIn(userDataDir, 'letter.pdf', 'Dear friends'))
  await operator.getByText('This file is not a PDF.').waitFor()
  // Polled, because a cancelled import may still be removing its pages. The one check at the end
  // covers all three files.
  await expect.poll(stored).toEqual([])
})

// What an operator does in the media sections, and what the congregation then sees.
import type { Locator, Page } from 'playwright'
import { button, choose } from './controls.ts'
import type { Rgb } from './media-files.ts'
import type { Program } from './program.ts'

/**
 * The answer to the file dialog is given before the menu is opened, so that it is there when the
 * entry asks for files. An entry that needs no file, such as the camera, comes without paths, and
 * then no answer is prepared.
 */
export async function chooseImport(program: Program, entry: string, ...paths: string[]): Promise<void> {
  if (paths.length > 0) program.answerDialog(...paths)
  await button(program.operator, 'Import media').click()
  await choose(program.operator, entry)
}

export async function choosePdf(program: Program, path: string): Promise<Locator> {
  program.answerDialog(path)
  await button(program.operator, 'Add to the running order').click()
  await choose(program.operator, 'Import PDF…')
  return program.operator.getByRole('dialog', { name: 'Import PDF' })
}

/** The mean colour of the square in the middle of a page. */
export async function middleColor(page: Page): Promise<Rgb> {
  // The square runs from 710 to 1210 across and from 290 to 790 down, so its centre is at 960,
  // 540: the middle of a page of 1920 by 1080, and of no other size.
  const shot = await page.screenshot({ clip: { x: 710, y: 290, width: 500, height: 500 } })
  // The page decodes its own screenshot. Arguments of evaluate must be serialisable, hence the
  // trip through base64.
  return page.evaluate(async (base64) => {
    const bytes = Uint8Array.from(atob(base64), (letter) => letter.charCodeAt(0))
    const context = new OffscreenCanvas(50, 50).getContext('2d')!
    context.drawImage(await createImageBitmap(new Blob([bytes])), 0, 0, 50, 50)
    const { data } = context.getImageData(0, 0, 50, 50)
    // The pixels lie as red, green, blue, alpha, so the remainder by four picks the channel.
    const mean = (channel: number) =>
      Math.round(
        data.reduce((sum, value, at) => (at % 4 === channel ? sum + value : sum), 0) / (data.length / 4),
      )
    return [mean(0), mean(1), mean(2)] as const
  }, shot.toString('base64'))
}

/*
 * Follows a video and a font from the file dialog through a live show to their deletion. The tests
 * call the program's own interface in the operator page and send intents, then read the video
 * element or the font list of the projector page, which shows what really arrived. The order
 * matters: a file is first shown, then refused or removed, and the user data directory or the font
 * list is checked last.
 */
import { readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect } from 'vitest'
import { customFontStack } from '#core/themes/custom-font.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { ROOT } from '../scripts/lib/paths.ts'
import { filesUnder } from '../src/main/media/libraries.fixture.ts'
import { test } from './fixture.ts'
import { prepareItem } from './hall.ts'
import { intend } from './operator.ts'

/**
 * A bold italic face, so that weight and style, 700 italic, show that they were read from the
 * file.
 */
const FONT_FILE = join(ROOT, 'node_modules/pdfjs-dist/standard_fonts/LiberationSans-BoldItalic.ttf')

/** A minute of video behind a filler that a player skips, so that it must ask for a byte range far into the file. */
function longVideo(): Buffer {
  // The filler goes between the file's header and its segment. The header stays at the very start,
  // where a player looks for it, and all pictures move 32 MiB back.
  const webm = readFileSync(join(ROOT, 'render/fixtures/one-minute.webm'))
  const segment = webm.indexOf('18538067', 0, 'hex')
  // An EBML Void element of 32 MiB.
  const filler = [Buffer.from('ec12000000', 'hex'), Buffer.alloc(0x2000000)]
  return Buffer.concat([webm.subarray(0, segment), ...filler, webm.subarray(segment)])
}

test('a picked video plays and seeks on the projector, and cannot be deleted until it has left it', async ({
  program,
  userDataDir,
}) => {
  const { operator } = program
  // The capital extension is on purpose: the record has webm in small letters, but keeps the
  // original name as it was.
  const original = join(userDataDir, 'Welcome.WEBM')
  writeFileSync(original, longVideo())
  program.answerDialog(original)
  const record = await operator.evaluate(() => window.api.pickMediaFile('video'))
  expect(record).toMatchObject({ kind: 'video', ext: 'webm', originalName: 'Welcome.WEBM' })
  // With the picked file gone, everything that follows must play from the program's own copy.
  rmSync(original)
  // Called only for the folder in which its dialog opens. The first dialog had none to suggest;
  // this one, though for images, starts where the video was picked.
  await operator.evaluate(() => window.api.pickMediaFile('image'))
  expect(program.dialogs.map(({ defaultPath }) => defaultPath)).toEqual([undefined, userDataDir])
  const { hash } = record!
  // A refusal comes back as a value with a reason, not as an exception, so each attempt can be
  // compared whole.
  const remove = () => operator.evaluate((file) => window.api.mediaDelete(file), hash)

  // The slide refers to the video by its hash, the same key that the deletion uses.
  const slide = { id: 'v', label: '', lines: [], kind: 'video' as const, mediaPath: hash }
  await prepareItem(program, { id: 'welcome', type: 'video', title: 'Welcome', slides: [slide] })
  await intend(program, { type: 'goLive' })
  const video = (await program.output()).locator('video')
  /** Null while there is no picture for the position. */
  const secondShown = () =>
    video.evaluate((it: HTMLVideoElement) =>
      it.seeking || it.readyState < it.HAVE_CURRENT_DATA ? null : it.currentTime,
    )
  await expect.poll(secondShown).toBeGreaterThan(0)

  await intend(program, { type: 'videoPause' })
  // The places lie far apart and go both ways, so the projector cannot get there by playing on.
  // While paused, the position can be compared exactly: 50 is sent as 50000 milliseconds and must
  // read 50. During a seek the element already reports the new time, so secondShown gives null
  // until the picture is there.
  for (const second of [50, 5, 58, 20]) {
    await intend(program, { type: 'videoSeek', ms: second * 1000 })
    await expect.poll(secondShown).toBe(second)
  }
  await intend(program, { type: 'videoPlay' })
  await expect.poll(secondShown).toBeGreaterThan(20)

  // At this point both the running order and the screen hold the file.
  expect(await remove()).toEqual({ ok: false, reason: 'in-use' })
  // Emptying the running order takes away the first holder; the video stays on the projector.
  await operator.evaluate(() => window.api.saveService([]))
  await operator.reload()
  // The cue goes once the empty running order has been published.
  await expect
    .poll(() => operator.evaluate(() => window.api.presentationGetState()))
    .toMatchObject({ preview: null })
  expect(await remove(), 'with nothing but the screen holding it').toEqual({ ok: false, reason: 'in-use' })
  // Clears the screen, the last holder, after which the same call succeeds.
  await intend(program, { type: 'clearAll' })
  // The monitor of the page that was just reloaded may still be fetching the file.
  program.allowError(/index\.html\] Failed to load resource.*media:/)
  expect(await remove()).toEqual({ ok: true })
  // The copy itself must be gone from the disk, not just its record.
  expect(filesUnder(join(userDataDir, 'media'))).toEqual([])
})

test('a font that is picked during the show reaches the projector, and leaves it when deleted', async ({
  program,
}) => {
  const { operator } = program
  // The theme names a font that is not installed yet, so the text is on the projector in a
  // fallback before the font arrives.
  const theme = { ...DEFAULT_THEMES[0], id: 'own', fontFamily: customFontStack('Liberation Sans', 'sans') }
  await operator.evaluate((own) => window.api.saveThemes([own]), theme)
  const slides = [{ id: 's', label: '', lines: ['Welcome'] }]
  await prepareItem(program, { id: 'notice', type: 'announcement', title: '', themeId: theme.id, slides })
  await intend(program, { type: 'goLive' })
  const output = await program.output()
  await output.getByText('Welcome').waitFor()
  // A page loads a face only when it draws with it.
  const faces = () =>
    output.evaluate(() =>
      [...document.fonts]
        .filter(({ family }) => family.includes('Liberation Sans'))
        .map(({ weight, style, status }) => `${weight} ${style} ${status}`),
    )

  // The file that is no font is reported by name and reason, and the other is still added.
  program.answerDialog(join(ROOT, 'package.json'), FONT_FILE)
  expect(await operator.evaluate(() => window.api.fontsAddFiles())).toMatchObject({
    added: ['Liberation Sans'],
    rejected: [{ name: 'package.json', reason: 'not-font' }],
  })
  // The state loaded means that the slide already on air is now drawn with the new face, without
  // being sent again.
  await expect.poll(faces).toEqual(['700 italic loaded'])

  await operator.evaluate(() => window.api.fontDelete('font-liberation-sans'))
  await expect.poll(faces).toEqual([])
})

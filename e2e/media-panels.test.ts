/*
 * Drives the media sections as an operator would, by buttons, keys, mouse and file dialogs, and
 * then checks the result where it counts: on the projector page, in the stored running order or on
 * disk. Files are made in the user data directory or taken from the repository, and their paths
 * are handed over before the dialog opens. Positions, colours and stored items are mostly polled,
 * because the projector and the storage follow the operator with a delay. The camera tests launch
 * the program themselves, since the number of fake cameras is a launch argument.
 */
import { join } from 'node:path'
import { expect } from 'vitest'
import { ROOT } from '../scripts/lib/paths.ts'
import { filesUnder } from '../src/main/media/libraries.fixture.ts'
import { button, openSection, openSettings } from './controls.ts'
import { test } from './fixture.ts'
import { chooseImport, middleColor } from './media-desk.ts'
import { fileIn, plainPng, type Rgb } from './media-files.ts'
import { intend } from './operator.ts'
import { storedItems } from './service.ts'

/**
 * The keys give the file names and the order of import. The first three are pure colours, so that
 * a wrong slide cannot pass for the right one; the last is the image that never joins the
 * slideshow.
 */
const COLORS = { a: [255, 0, 0], b: [0, 255, 0], c: [0, 0, 255], unused: [9, 9, 9] } satisfies Record<
  string,
  Rgb
>

test('picked images become a slideshow in the order of picking, and then cannot be deleted', async ({
  program,
  userDataDir,
}) => {
  const { operator } = program
  const bin = await openSection(program.operator, 'Media')
  const files = Object.entries(COLORS).map(([name, color]) =>
    fileIn(userDataDir, `${name}.png`, plainPng(color)),
  )
  await chooseImport(program, 'Images…', ...files)
  await bin.getByRole('region', { name: '4 selected' }).waitFor()

  // The picking order c, a, b differs from the order of import and of the names, so neither of
  // those could pass the check below. Each image is picked in another way: by click, by click with
  // the modifier key and by checkbox.
  await button(bin, 'c.png').click()
  await button(bin, 'a.png').click({ modifiers: ['ControlOrMeta'] })
  await bin.getByRole('checkbox', { name: 'Select «b.png»' }).click()
  // What the search hides stays picked.
  await bin.getByRole('searchbox').fill('UNÚSED')
  // The one row left is unused.png, found in spite of capitals and an accent. None of the three
  // picked images is visible when the slideshow is made.
  await expect.poll(() => bin.getByRole('listitem').count()).toBe(1)
  await button(bin, 'Add as slideshow').click()
  await operator.getByText('3 images').first().waitFor()
  await button(operator, /^Take/i).click()
  const projector = await program.output()
  // The colour is awaited before each step, so a slide that is skipped or shown out of turn fails
  // here.
  for (const color of [COLORS.c, COLORS.a, COLORS.b]) {
    await expect.poll(() => middleColor(projector)).toEqual(color)
    await intend(program, { type: 'next' })
  }

  // With the search cleared, a click on the first row and a Shift click on the last select all
  // four files.
  await bin.getByRole('searchbox').clear()
  await bin.locator('[data-nav]').first().click()
  await bin
    .locator('[data-nav]')
    .last()
    .click({ modifiers: ['Shift'] })
  await operator.keyboard.press('Delete')
  // The question counts all four, but three are held by the slideshow. Only unused.png goes, which
  // leaves 4 - 1 = 3 in the list.
  await button(operator.getByRole('dialog', { name: 'Delete 4 files?' }), 'Delete').click()
  await operator.getByText('1 file deleted; the others are still used').waitFor()
  expect(await bin.getByRole('listitem').count()).toBe(3)
  // The list could be right while the files are not, so the directory is counted too.
  expect(filesUnder(join(userDataDir, 'media'))).toHaveLength(3)
})

test('the transport moves the projector once, at the release, and follows it round a loop', async ({
  program,
}) => {
  const { operator } = program
  const bin = await openSection(program.operator, 'Media')
  await chooseImport(program, 'Videos…', join(ROOT, 'render/fixtures/one-minute.webm'))
  await button(bin, 'one-minute.webm').dblclick()
  const video = (await program.output()).locator('video')
  // The position on the projector, in seconds.
  const projected = () => video.evaluate((it: HTMLVideoElement) => it.currentTime)
  await expect.poll(projected).toBeGreaterThan(0)

  const bar = operator.getByRole('group', { name: 'Video controls' })
  const slider = bar.getByRole('slider')
  // The slider counts in milliseconds; divided by 1000 it can be compared with the projector.
  const shown = async () => Number(await slider.inputValue()) / 1000
  // The video is paused first, so that after the restart the position stands still and later
  // changes come from the slider alone.
  await button(bar, 'Pause').click()
  await button(bar, 'Restart').click()
  await expect.poll(projected).toBeLessThan(0.4)
  await expect.poll(shown).toBe(0)
  // The list lives in the projector page and grows there; the handle reads it later. Only seeks to
  // a place after the start are noted, so one that belongs to the restart does not count.
  const seeks = await video.evaluateHandle((it: HTMLVideoElement) => {
    const targets: number[] = []
    it.addEventListener('seeking', () => it.currentTime > 0 && targets.push(it.currentTime))
    return targets
  })

  // Hovering puts the pointer on the middle of the slider. If the press already moved the
  // projector, that seek would be in the list.
  await slider.hover()
  await operator.mouse.down()
  const { x, y, width } = (await slider.boundingBox())!
  // Several steps make a real drag with places in between. The end is at 0.93 of a minute, about
  // 55.8 seconds, hence the check for more than 55.
  await operator.mouse.move(x + width * 0.93, y, { steps: 8 })
  // Read while the button is still down, as the place at which the release must put the projector.
  const target = await shown()
  expect(target).toBeGreaterThan(55)
  await operator.mouse.up()
  await expect.poll(projected).toBe(target)
  // Exactly one seek, to the place of the release: none came from the press or from the steps of
  // the drag.
  expect(await seeks.jsonValue()).toEqual([target])

  await button(operator, 'Playback').click()
  await operator.getByRole('switch', { name: 'Loop' }).click()
  await operator.keyboard.press('Escape')
  await bar.getByRole('img', { name: 'Loop' }).waitFor()
  await button(bar, 'Play').click()
  // Playback starts after second 55, so a position below 30 can only come from the jump back to
  // the start.
  await expect.poll(projected).toBeLessThan(30)
  // Both positions must stand still to be compared, since they are read one after the other.
  await button(bar, 'Pause').click()
  await expect.poll(async () => Math.abs((await shown()) - (await projected()))).toBeLessThan(0.5)
})

test('a video that cannot be decoded is marked in the bin and on the monitor, not on the projector', async ({
  program,
  userDataDir,
}) => {
  const bin = await openSection(program.operator, 'Media')
  // The file holds the opening bytes of the format and no picture at all.
  await chooseImport(program, 'Videos…', fileIn(userDataDir, 'old.avi', 'RIFF....AVI LIST'))
  await bin.getByText('This video cannot be played').waitFor()
  await button(bin, 'Go live now · old.avi').click()
  await program.operator.getByRole('figure').locator('[data-media-fault]').first().waitFor()
  const projector = await program.output()
  // Without this wait the black below could merely mean that the video has not been loaded yet.
  await projector.waitForFunction(() => document.querySelector('video')?.error)
  expect(await middleColor(projector)).toEqual([0, 0, 0])
})

/**
 * Chromium supplies this many simulated cameras; with 0 it has none.
 */
const cameras = (count: number) => ({ args: [`--use-fake-device-for-media-stream=device-count=${count}`] })

test('the second camera goes on air under its typed name after a restart', async ({ launch }) => {
  const first = await launch(cameras(2))
  await openSection(first.operator, 'Media')
  await chooseImport(first, 'Live input (camera)…')
  const dialog = first.operator.getByRole('dialog')
  const name = dialog.getByLabel('Name in the running order')
  await dialog.getByLabel('Device').selectOption('fake_device_1')
  // As long as nothing is typed, the name follows the chosen device.
  expect(await name.inputValue()).toBe('fake_device_1')
  // A typed name must survive a change of device and back, and is stored without the spaces around
  // it.
  await name.fill(' Pulpit ')
  await dialog.getByLabel('Device').selectOption('fake_device_0')
  await dialog.getByLabel('Device').selectOption('fake_device_1')
  await button(dialog, 'Add to the running order').click()
  // The new item is the last of the stored running order. It must be there before the program
  // closes, or the second launch has nothing to show.
  await expect
    .poll(async () => (await storedItems(first.operator)).at(-1))
    .toMatchObject({ type: 'live', title: 'Pulpit' })
  await first.close()

  const second = await launch(cameras(2))
  await second.operator.getByText('Pulpit').first().dblclick()
  const picture = (await second.output()).locator('[data-live-state="playing"]')
  // The label is read from the stream that is really playing, so the right title over the wrong
  // camera would fail.
  const device = await picture.evaluate(
    (it: HTMLVideoElement) => (it.srcObject as MediaStream).getTracks()[0]?.label,
  )
  expect(device).toBe('fake_device_1')
})

test('without a camera the dialog says so, and does not blame the privacy settings', async ({ launch }) => {
  const program = await launch(cameras(0))
  await openSection(program.operator, 'Media')
  await chooseImport(program, 'Live input (camera)…')
  const dialog = program.operator.getByRole('dialog')
  await dialog.getByText('No camera found').waitFor()
  expect(await button(dialog, 'Add to the running order').isDisabled()).toBe(true)
})

test('fonts are added from files, and deleted after a question', async ({ program }) => {
  const { operator } = program
  await openSettings(operator, 'Fonts')
  // Both files answer one dialog: the one that is no font is named in a message and does not keep
  // the other from being added.
  program.answerDialog(
    join(ROOT, 'package.json'),
    join(ROOT, 'node_modules/pdfjs-dist/standard_fonts/LiberationSans-Bold.ttf'),
  )
  await button(operator, 'Add from file').click()
  await operator.getByText('package.json: this is not a font file').waitFor()
  // This button only opens the question; the next one confirms it.
  await button(operator, 'Delete «Liberation Sans»?').click()
  await button(operator, 'Delete').click()
  await operator.getByText('No fonts added yet.').waitFor()
  expect(await operator.evaluate(() => window.api.fontsGet())).toEqual([])
})

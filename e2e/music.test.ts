/*
 * Plays and queues real sound files through the audio section and the small player, and checks the
 * names shown against the state of the audio element itself. The tracks are silent files made for
 * each test and imported through the file dialog. The element is not part of the page, so it has
 * to be caught by watching play, and the watch must be set before the first track starts.
 */
import type { Page } from 'playwright'
import { expect } from 'vitest'
import { button, choose, hasFocus, openSection } from './controls.ts'
import { test } from './fixture.ts'
import { fileIn, silentWav } from './media-files.ts'
import type { Program } from './program.ts'

/** Each of another length, or they would be one file. */
async function importTracks(program: Program, ...names: string[]) {
  // The section is opened first and returned at the end, so that a test can go on working in it.
  const section = await openSection(program.operator, 'Audio')
  // The first file lasts 120 seconds and each further one a second more: four names give 120, 121,
  // 122 and 123.
  program.answerDialog(
    ...names.map((name, index) => fileIn(program.userDataDir, name, silentWav(120 + index))),
  )
  await button(section, 'Import').first().click()
  await program.operator.getByText(`${names.length} audio files added`).waitFor()
  return section
}

/** The player's element is not in the page; it gives itself away when it is first asked to play. */
const watchPlayer = (page: Page) =>
  page.evaluateHandle(() => {
    // Until something plays, an idle element stands in, so that reading from it gives plain values
    // instead of failing.
    const seen = { element: new Audio() }
    // A function, not an arrow, because the element is known only as this. The method is inherited
    // from the media element, so the assignment covers it for audio alone and the inherited one
    // can still be called.
    HTMLAudioElement.prototype.play = function () {
      seen.element = this
      return HTMLMediaElement.prototype.play.call(this)
    }
    // The object stays in the page and the caller gets a handle, so later reads see the element
    // caught since then.
    return seen
  })

test("after a restart a macro's music plays on the chosen output, and a late fade-out keeps the next track off", async ({
  launch,
}) => {
  const first = await launch()
  const section = await importTracks(first, 'Prelude.wav', 'Offering.wav')
  await section.getByRole('button', { name: 'Audio output' }).click()
  await first.operator.getByRole('option', { name: 'Fake Audio Output 2' }).click()
  // The macro names its track by the hash, which is looked up through the file name.
  await first.operator.evaluate(async () => {
    const { hash } = (await window.api.mediaList()).find(
      ({ originalName }) => originalName === 'Prelude.wav',
    )!
    await window.api.macrosSave([
      { id: 'walk-in', name: 'Walk-in', color: 'slate', actions: [{ type: 'audioPlay', hash }] },
    ])
  })
  await openSection(first.operator, 'Media')
  // Both the macro and the chosen output must now come from storage, as the second launch sets
  // neither.
  await first.close()

  const { operator } = await launch()
  const player = await watchPlayer(operator)
  await button(operator, /Walk-in/).click()
  const mini = operator.getByRole('group', { name: 'Now playing' })
  await mini.getByText('Prelude.wav').waitFor()
  // The element knows its output only by an id, so the label is looked up among the devices of the
  // page.
  const output = () =>
    player.evaluate(
      async ({ element }) =>
        (await navigator.mediaDevices.enumerateDevices()).find(({ deviceId }) => deviceId === element.sinkId)
          ?.label,
    )
  await expect.poll(output).toBe('Fake Audio Output 2')
  await expect.poll(() => player.evaluate(({ element }) => element.currentTime)).toBeGreaterThan(0)

  // In one step, so that a slow machine cannot reach the end before the press.
  await button(mini, /^Lower the volume/).evaluate((fade: HTMLElement, { element }) => {
    // The fade starts first, then the track jumps to one second before its end, so that it runs
    // out during the fade.
    fade.click()
    element.currentTime = element.duration - 1
  }, player)
  await mini.getByText('Offering.wav').waitFor()
  // The next track is shown as the current one, but stands paused at its start.
  expect(await player.evaluate(({ element }) => [element.paused, element.currentTime])).toEqual([true, 0])
})

test('the queue is reordered, cleared and brought back, and a deleted file leaves it', async ({
  program,
}) => {
  const { operator } = program
  const section = await importTracks(program, 'a.wav', 'b.wav', 'c.wav', 'd.wav')
  await section.getByRole('radio', { name: 'Queue' }).click()
  const rows = section.getByRole('listitem')
  // Takes the letter before .wav from each row, so the whole queue reads as one word, at first
  // "abcd".
  const order = async () => (await rows.allInnerTexts()).map((text) => /(\w)\.wav/.exec(text)?.[1]).join('')

  // The delay holds the mouse button down for a moment at each click. The second click must not
  // pause what the first has started.
  await button(section, 'Play now · b.wav').dblclick({ delay: 100 })
  await button(section, 'Pause · b.wav').waitFor()
  // Dropping the first row on the third turns "abcd" into "bcad"; b is playing and is now at the
  // top.
  await rows.nth(0).dragTo(rows.nth(2))
  await expect.poll(order).toBe('bcad')
  // Puts d right behind the playing b, so "bcad" becomes "bdca".
  await button(section, 'Actions for «d.wav»').click()
  await choose(operator, 'Play next')
  await section.getByText('Track 1 of 4 · Next: d.wav').waitFor()

  const mini = operator.getByRole('group', { name: 'Now playing' })
  await button(mini, 'Pause').press('Shift+Tab')
  await operator.keyboard.press('Enter')
  await button(mini, 'Play').waitFor()
  await hasFocus(operator.getByRole('region', { name: 'Show controls' }))

  // Clearing takes effect after a question. Undo brings back the tracks in their last order, but
  // does not start the music again.
  await button(section, 'Clear').click()
  await button(operator.getByRole('dialog'), 'Clear').click()
  await button(operator, 'Undo').click()
  await expect.poll(order).toBe('bdca')
  await section.getByText('Nothing playing').waitFor()

  await section.getByRole('radio', { name: 'Audio files' }).click()
  await button(section, 'Play now · c.wav').click()
  // The file is deleted while it plays: it leaves the queue, four tracks become three, and the
  // small player disappears.
  await button(section, 'Pause · c.wav').press('Backspace')
  await button(operator.getByRole('dialog'), 'Delete').click()
  await section.getByText('3 tracks in the queue').waitFor()
  expect(await operator.getByRole('group', { name: 'Now playing' }).count()).toBe(0)
})

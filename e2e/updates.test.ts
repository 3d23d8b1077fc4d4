/*
 * Runs an installed copy of the program against an update feed that the tests fill themselves, and
 * checks when a new version is downloaded, offered and put in place of the old file. A test gets
 * its own copy, whose launch options it hands to launch; what publish returns is later compared
 * with the installed file. Order matters: a release published before the launch can be found by
 * the check at startup, while one published afterwards needs another check. The last test packs
 * the program first and then takes the packed result through the same steps.
 */
import { spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { join } from 'node:path'
import { describe, expect } from 'vitest'
import { MANUAL_DOWNLOAD_URL } from '#core/brand/product.ts'
import manifest from '../package.json' with { type: 'json' }
import { BUILDER } from '../scripts/lib/builder.ts'
import { ROOT } from '../scripts/lib/paths.ts'
import { button, dialog, hasFocus, noDialog, openSettings, radio } from './controls.ts'
import { test as base } from './fixture.ts'
import { prepareItem } from './hall.ts'
import {
  checkFeed,
  InstalledCopy,
  NEW_VERSION,
  OLD_FILE,
  type Release,
  updaterStatus,
} from './installed-copy.ts'
import { expectOnAir } from './on-air.ts'
import { intend, loaded, reload, tamper } from './operator.ts'
import { type Program, removeDir } from './program.ts'
import { countingSong, itemOf } from './service.ts'

const SONG = itemOf(countingSong('Grace', 2))
/**
 * The image with its onerror handler is there to be dropped: the first test expects the list item
 * to hold the bold word and the plain text after it, and nothing else.
 */
const NOTES = '## Better\n\n- **Faster** starts<img src=x onerror="document.title=1">'

const test = base.extend<{ copy: InstalledCopy; userDataDir: string }>({
  // oxlint-disable-next-line no-empty-pattern -- Vitest reads a fixture's needs from this pattern
  copy: async ({}, provide) => {
    // The using declaration disposes of the copy when this function ends, which is after the test,
    // because provide resolves only then. A failing test is cleaned up too.
    using copy = await InstalledCopy.create()
    await provide(copy)
  },
  // Takes the folder from the copy, so that a fixture which asks for userDataDir works in the same
  // place where the tests look for backups.
  userDataDir: ({ copy }, provide) => provide(copy.userDataDir),
})

const expectState = (program: Program, state: string) =>
  expect.poll(async () => (await updaterStatus(program)).state).toBe(state)

/**
 * A locator is looked up anew at each use, so this can be built before the notice exists and can
 * also be used to wait until it is gone.
 */
const notice = ({ operator }: Program) => operator.getByRole('status').filter({ hasText: 'Update ready' })

async function goLive(program: Program): Promise<void> {
  await prepareItem(program, SONG)
  await program.output()
  await intend(program, { type: 'goLive' })
  await expectOnAir(program, 'Grace 1')
}

/** The window may be gone before the click has been confirmed. */
async function restartNow(program: Program): Promise<number | null> {
  // Must be set before the click, since the restart can cut off the request that the click
  // started.
  program.allowError('Update request failed')
  const restart = button(notice(program), 'Restart now')
  await restart.waitFor()
  // A failed click is swallowed because the exit code is the real result. A missing button is
  // still caught, by the wait before it.
  await restart.click().catch(() => {})
  return program.exited
}

// On other platforms the whole group is skipped.
describe.runIf(process.platform === 'linux')('an installed copy', () => {
  test('neither downloads nor restarts while live, and restarts after its backup', async ({
    copy,
    launch,
  }) => {
    const program = await launch(copy.launchOptions())
    const { operator } = program
    // Nothing has been published yet, so the startup check finds no update. Waiting for that
    // answer keeps it from running into the release that is published below.
    await expectState(program, 'not-available')
    await goLive(program)
    const newFile = copy.publish({ notes: NOTES })
    const section = await openSettings(program.operator, 'Updates')
    await button(section, 'Check now').click()
    await section.getByText(`Version ${NEW_VERSION} will download when the show goes off air.`).waitFor()
    await button(section, `What's new in ${NEW_VERSION}`).click()
    // Anchored at both ends, so a leftover of the image would fail the match. The part before the
    // bracket lets the strong tag carry attributes.
    expect(await section.getByRole('listitem').innerHTML()).toMatch(/^<strong[^<]*>Faster<\/strong> starts$/)
    await button(operator, 'Done').click()
    await noDialog(operator)
    expect(copy.downloads).toBe(0)

    // Going off air is enough to start the download; no second check is asked for. Going live
    // again must take the finished update's notice away.
    await intend(program, { type: 'offAir' })
    await notice(program).waitFor()
    await intend(program, { type: 'goLive' })
    await notice(program).waitFor({ state: 'detached' })
    // Calls the window's API directly, past the hidden button, to show that the refusal does not
    // depend on the interface.
    expect(await operator.evaluate(() => window.api.updaterInstall())).toBe(false)
    // The rail's button now leads straight to the section.
    await reload(program)
    await button(operator, 'Settings').click()
    await section.getByText('Available once the show is off air.').waitFor()
    expect(await button(section, 'Restart now').isDisabled()).toBe(true)
    await button(operator, 'Done').click()

    await intend(program, { type: 'offAir' })
    const backups = join(copy.userDataDir, 'backups')
    // Clears away earlier backups, so that the one listed in the start report must have been made
    // by this restart.
    removeDir(backups)
    expect(await restartNow(program)).toBe(0)
    // The new file starts on its own, after the old process has exited, so its report can arrive
    // later than the exit code.
    await expect.poll(() => existsSync(copy.startReport)).toBe(true)
    // No write-ahead log: the library was closed.
    expect(readFileSync(copy.startReport, 'utf8')).toMatch(/^backups\/\S+\.sqlite\norvanta\.sqlite\n$/)
    expect(copy.installedFile()).toBe(newFile)
  })

  test('installs a beta on quit, and says once what is new', async ({ copy, launch }) => {
    const newFile = copy.publish({ channel: 'beta' })
    const program = await launch(copy.launchOptions())
    // The beta is already on the feed, but the copy starts on another channel and does not see it.
    // Choosing Beta below brings the notice without a press of Check now.
    await expectState(program, 'not-available')
    await prepareItem(program, SONG)
    const section = await openSettings(program.operator, 'Updates')
    await radio(section, 'Beta').click()
    await button(program.operator, 'Done').click()
    await program.operator.keyboard.press('Tab')
    await button(notice(program), 'On quit').press('Enter')
    // The notice disappears together with its focused button, so the focus has to land somewhere
    // useful instead of being lost.
    await hasFocus(button(program.operator, 'Settings'))
    await notice(program).waitFor({ state: 'detached' })
    // Settings are stored as JSON, hence the double quotes inside the SQL string. The next start
    // compares this value with its own version and reports an update from 0.9.0.
    tamper(program, `UPDATE settings SET value = '"0.9.0"' WHERE key = 'lastRunVersion'`)
    expect(await program.quit()).toBe(0)
    // The new file is in place but there is no start report: installing on quit does not start the
    // program again.
    expect([copy.installedFile(), existsSync(copy.startReport)]).toEqual([newFile, false])

    const updated = await launch(copy.launchOptions({ env: { ORVANTA_DISABLE_UPDATES: '1' } }))
    const whatsNew = dialog(updated.operator, `What's new in ${manifest.version}`)
    await whatsNew.getByText('Updated from version 0.9.0.').waitFor()
    await whatsNew.getByRole('listitem').first().waitFor()
    await loaded(updated)
    await updated.output()
    // Going live puts the dialog away without counting it as read. It is back once the show is off
    // air, and stays until Got it is clicked.
    await intend(updated, { type: 'selectPreview', itemId: SONG.id, slideIndex: 0 }, { type: 'goLive' })
    await noDialog(updated.operator)
    await intend(updated, { type: 'offAir' })
    await button(whatsNew, 'Got it').click()
    await noDialog(updated.operator)
    expect(await updaterStatus(updated)).not.toHaveProperty('justUpdatedFrom')
    await updated.quit()
    // A further launch proves that the acknowledgement was stored and not merely held in memory.
    expect(await updaterStatus(await launch(copy.launchOptions()))).not.toHaveProperty('justUpdatedFrom')
  })

  test('keeps its file through forged and cut downloads, and offers the download page', async ({
    copy,
    launch,
  }) => {
    const program = await launch(copy.launchOptions())
    await expectState(program, 'not-available')
    // Has the right length but the wrong bytes, so a check of the size alone would accept it.
    const forged: Release['serve'] = (response, file) => response.end(Buffer.alloc(file.length, '#'))
    // Destroys the connection in the callback of write, so that the first nine bytes are handed
    // over before the download breaks off.
    const cut: Release['serve'] = (response, file) =>
      response.write(file.subarray(0, 9), () => response.destroy())
    // The check at the top of the loop runs after 0, 1 and 2 failures and finds no manualUrl each
    // time. The download page is offered after the third.
    for (const serve of [forged, cut, forged]) {
      expect(await updaterStatus(program)).not.toHaveProperty('manualUrl')
      copy.publish({ serve })
      await checkFeed(program)
      await expectState(program, 'error')
    }
    const section = await openSettings(program.operator, 'Updates')
    await section.getByText('Could not check for updates. Try again later.').waitFor()
    await button(section, 'Download page').click()
    await expect.poll(() => program.openedUrls).toEqual([MANUAL_DOWNLOAD_URL])
    await program.quit()
    // Three releases led to three downloads, so a failed one was not fetched again behind the
    // test's back, and the old file is untouched.
    expect([copy.downloads, copy.installedFile()]).toEqual([3, OLD_FILE])
  })

  test('quits with its file intact when the download has vanished', async ({ copy, launch }) => {
    copy.publish()
    const program = await launch(copy.launchOptions())
    await expectState(program, 'downloaded')
    // Removed after the state says downloaded, so the program still believes that it has an update
    // when the restart is asked for.
    removeDir(join(copy.cache, 'orvanta-updater'))
    expect(await restartNow(program)).toBe(0)
    expect(copy.installedFile()).toBe(OLD_FILE)
  })

  // `npm test` installs the builder.
  test(
    'is packed with all that it needs',
    { timeout: 240_000, skip: !existsSync(BUILDER) },
    async ({ copy, launch }) => {
      // In place of Electron, a script that shows how it was started.
      const runtime = join(copy.home, 'runtime')
      mkdirSync(join(runtime, 'resources'), { recursive: true })
      // The mode makes the script executable; without it the packed program could not be started.
      writeFileSync(join(runtime, 'electron'), '#!/bin/sh\necho "$@"\n', { mode: 0o755 })
      const dist = join(copy.home, 'dist')
      const switches = ['--linux', 'dir', `-c.electronDist=${runtime}`, `-c.directories.output=${dist}`]
      const packing = spawnSync(process.execPath, [join(ROOT, 'scripts', 'package.ts'), ...switches])
      // The packer's output is passed as the message, so a failure shows what it printed.
      expect(packing.status, packing.output.join('')).toBe(0)

      const installed = join(
        dist,
        readdirSync(dist).find((name) => name.endsWith('-unpacked'))!,
      )
      const startedWith = (DISPLAY: string, arg: string) =>
        String(spawnSync(join(installed, manifest.name), [arg], { env: { ...process.env, DISPLAY } }).stdout)
      // With a display the launcher adds the x11 switch, without one it adds nothing, and a
      // platform that the caller chose is passed on alone.
      expect([
        startedWith(':0', 'link'),
        startedWith('', 'link'),
        startedWith(':0', '--ozone-platform=wayland'),
      ]).toEqual(['--ozone-platform=x11 link\n', 'link\n', '--ozone-platform=wayland\n'])

      const resources = join(installed, 'resources')
      const appDir = join(resources, 'app')
      const asar = createRequire(BUILDER)('@electron/asar') as {
        extractAll: (from: string, to: string) => void
      }
      // Unpacked beside node_modules on purpose: a require from the main file walks up through the
      // app folder to resources and finds koffi there, as checked below.
      asar.extractAll(join(resources, 'app.asar'), appDir)
      // An exact list, so a file that is packed by accident fails here.
      expect(readdirSync(appDir)).toEqual(['out', 'package.json'])
      expect(readdirSync(join(resources, 'node_modules'))).toEqual(['@koromix', 'koffi'])
      expect(readdirSync(join(resources, 'app.asar.unpacked', 'out', 'main'))).toContain('sender-worker.cjs')
      expect(createRequire(join(appDir, manifest.main))('koffi')).toHaveProperty('load')

      // With an empty APPIMAGE the copy has no file of its own to replace. It must still run a
      // show, but offers no check for updates.
      const loose = await launch({ ...copy.launchOptions({ resources, env: { APPIMAGE: '' } }), appDir })
      await goLive(loose)
      const section = await openSettings(loose.operator, 'Updates')
      await section.getByText('This copy cannot update itself.').waitFor()
      expect(await button(section, 'Check now').count()).toBe(0)
      await loose.quit()

      const newFile = copy.publish()
      // The same packed app, now without the empty APPIMAGE, goes through the whole update.
      expect(await restartNow(await launch({ ...copy.launchOptions({ resources }), appDir }))).toBe(0)
      expect(copy.installedFile()).toBe(newFile)
    },
  )
})

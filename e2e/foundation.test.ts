/*
 * Checks what the program's pages may reach, by trying it from inside them: globals, scripts,
 * other hosts, navigation, devices and the clipboard. The attempts run in the real pages, and the
 * outcome is read from the page's own events or from what the program recorded. The last test
 * covers the fonts and theme colours that the operator page depends on.
 */
import type { Page } from 'playwright'
import { expect } from 'vitest'
import { test } from './fixture.ts'

const globalsOf = (page: Page) =>
  page.evaluate(() =>
    ['api', 'outputApi', 'require', 'process', 'module', 'Buffer'].filter((name) => name in window),
  )

test('each page has its own bridge and nothing of Node', async ({ program }) => {
  expect(await globalsOf(program.operator)).toEqual(['api'])
  expect(await globalsOf(await program.output())).toEqual(['outputApi'])
})

test('the security policy refuses inline scripts, frames and other hosts', async ({ program }) => {
  // Each refusal is also logged as an error, which would fail the test at its end.
  program.allowError('Content Security Policy')
  for (const page of [program.operator, await program.output()]) {
    // The handle keeps the set alive in the page, so violations that are reported later still show
    // up when it is read again. Being a set, it holds a directive once, however often it is
    // violated.
    const refused = await page.evaluateHandle(() => {
      const directives = new Set<string>()
      addEventListener('securitypolicyviolation', (event) => directives.add(event.effectiveDirective))
      const add = (tag: string, fields: object) =>
        document.body.append(Object.assign(document.createElement(tag), fields))
      add('script', { text: 'document.title = "ran"' })
      add('iframe', { src: 'https://example.org/' })
      add('img', { src: 'https://example.org/a.png' })
      // The rejection is expected. Left alone, it would count as an error of the page.
      fetch('https://example.org/').catch(() => {})
      return directives
    })
    await expect
      .poll(() => refused.evaluate((directives) => [...directives].toSorted()))
      .toEqual(['connect-src', 'frame-src', 'img-src', 'script-src-elem'])
    expect(await page.title()).not.toBe('ran')
  }
})

test('a page cannot leave, and only an https link reaches the system browser', async ({ program }) => {
  const { operator } = program
  const home = operator.url()
  for (const url of ['https://example.org/', 'file:///etc/passwd']) {
    // The wait starts before the navigation, so that a quick refusal is not missed.
    const refused = operator.waitForEvent('requestfailed', (request) => request.url() === url)
    await operator.evaluate((target) => location.assign(target), url)
    expect((await refused).failure()?.errorText).toBe('net::ERR_ABORTED')
  }
  await operator.evaluate(() => {
    window.open('http://example.org/plain')
    window.open('HTTPS://example.org/script')
    const link = Object.assign(document.createElement('a'), {
      href: 'https://example.org/link',
      target: '_blank',
    })
    document.body.appendChild(link).click()
  })

  // The plain http address is absent, and the one written in capitals arrives with its scheme in
  // lower case.
  await expect
    .poll(() => program.openedUrls)
    .toEqual(['https://example.org/script', 'https://example.org/link'])
  expect(operator.url()).toBe(home)
  expect(program.pages().filter((page) => page.url().includes('example.org'))).toEqual([])
})

test('a page gets the camera and may copy, and nothing else', async ({ program }) => {
  const granted = await program.operator.evaluate(async () => {
    const requests = {
      camera: () => navigator.mediaDevices.getUserMedia({ video: true }),
      microphone: () => navigator.mediaDevices.getUserMedia({ audio: true }),
      both: () => navigator.mediaDevices.getUserMedia({ video: true, audio: true }),
      copy: () => navigator.clipboard.writeText('1234'),
      paste: () => navigator.clipboard.readText(),
    }
    // A refusal must not hide the other answers. They keep the order of the requests, so the index
    // leads back to the name. Asking for both devices fails as a whole, even though the camera
    // alone is granted.
    const answers = await Promise.allSettled(Object.values(requests).map((request) => request()))
    return Object.keys(requests).filter((_, index) => answers[index]?.status === 'fulfilled')
  })
  expect(granted).toEqual(['camera', 'copy'])
})

test('the operator page has its fonts and the tokens of both themes', async ({ program }) => {
  const { faces, frames } = await program.operator.evaluate(async () => {
    const root = document.documentElement
    const token = (name: string) => getComputedStyle(root).getPropertyValue(name)
    // A token holds a list of families, and the first is the one that must load. If no face has
    // that name the result is empty, and the status is undefined instead of "loaded".
    const firstFamily = (name: string) => document.fonts.load(`16px ${token(name).split(',')[0]}`)
    return {
      faces: (await Promise.all(['--font-sans', '--font-display', '--font-brand'].map(firstFamily))).map(
        ([face]) => face?.status,
      ),
      frames: ['dark', 'light'].map((theme) => {
        // Styles read right after the change already follow the new theme, so no wait is needed.
        root.dataset.theme = theme
        return token('--color-frame')
      }),
    }
  })
  expect(faces).toEqual(['loaded', 'loaded', 'loaded'])
  expect(frames).toEqual(['#090a0e', '#dcdee6'])
})

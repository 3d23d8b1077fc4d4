/*
 * Checks the rules that decide which addresses, permission queries, ids and markup the main
 * process accepts. The tables run against a made-up renderer folder and need neither Electron nor
 * files on disk. Each permission row goes through both the request rule and the check rule,
 * because the two differ on purpose for audio output.
 */
import { join, resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import { expect, test } from 'vitest'
import { assertId, escapeHtml, safeEqual } from './guards.ts'
import { grantsRequest, passesCheck, type PermissionDetails } from './permissions.ts'
import { isSafeExternalUrl, isTrustedRendererUrl } from './trust.ts'

const rendererDir = resolve('/app/renderer')
const installed = { devUrl: null, rendererDir }
const own = pathToFileURL(join(rendererDir, 'index.html')).href
const foreign = 'https://example.org/'

// The URL parser resolves `..` and `%2e%2e` alike, so both rows end in /app/main, outside the
// folder. `renderer-2` shares the folder's name as a prefix, which a plain string comparison would
// let through. `localhost:5173` parses with `localhost:` as its scheme and so has the origin
// "null", just as the `data:` address does; the two must not match.
test.each([
  [`${own}?output=1#top`, null, true],
  [own.replace('index.html', '../main/index.cjs'), null, false],
  [own.replace('index.html', '%2e%2e/main/index.cjs'), null, false],
  [own.replace('renderer', 'renderer-2'), null, false],
  ['file://other-machine/app/renderer/index.html', null, false],
  ['http://127.0.0.1:5173/?a=1', null, false],
  ['http://127.0.0.1:5173/?a=1', 'http://127.0.0.1:5173', true],
  ['http://127.0.0.1:5174/', 'http://127.0.0.1:5173', false],
  [foreign, 'http://127.0.0.1:5173', false],
  ['data:text/html,x', 'localhost:5173', false],
  [own, 'not an address', true],
  ['not an address', null, false],
])('%s with the development server %s is trusted: %s', (url, devUrl, trusted) => {
  expect(isTrustedRendererUrl(url, { devUrl, rendererDir })).toBe(trusted)
})

test('only https and this machine may open in the system browser', () => {
  const safe = [foreign, 'http://localhost:1/', 'http://127.0.0.1/', 'http://[::1]/']
  const unsafe = [
    'http://example.org',
    'http://localhost.example.org',
    'file:///etc/passwd',
    'mailto:a@b.c',
    'x',
  ]
  // The filter keeps the order, so one comparison shows that every safe address passes and every
  // unsafe one is dropped.
  expect([...safe, ...unsafe].filter(isSafeExternalUrl)).toEqual(safe)
})

// The two booleans are the expected answers to a request and to a check. An empty `mediaTypes`
// needs its own row because `every` is true for an empty list.
test.each<[string, PermissionDetails, string, boolean, boolean]>([
  ['clipboard-sanitized-write', {}, '', true, true],
  ['midi', {}, own, true, true],
  ['midi', {}, foreign, false, false],
  ['midiSysex', {}, own, true, true],
  ['midiSysex', {}, foreign, false, false],
  ['media', { mediaTypes: ['video'] }, own, true, true],
  ['media', { mediaType: 'video' }, own, true, true],
  ['media', { mediaTypes: ['video'], requestingUrl: foreign }, own, false, false],
  ['media', { mediaTypes: ['video', 'audio'] }, own, false, false],
  ['media', { mediaTypes: [] }, own, false, false],
  ['media', { mediaType: 'audio' }, own, false, true],
  ['speaker-selection', {}, own, false, true],
  ['speaker-selection', { requestingUrl: foreign }, own, false, false],
  ['geolocation', {}, own, false, false],
])('%s %j for %s: request %s, check %s', (permission, details, page, granted, available) => {
  expect(grantsRequest(permission, details, page, installed)).toBe(granted)
  expect(passesCheck(permission, details, page, installed)).toBe(available)
})

test('ids, secrets and markup from outside', () => {
  expect(assertId('ok-1')).toBe('ok-1')
  expect(() => assertId('../x', 'bible id')).toThrow('Invalid bible id')
  // 'e' and 'é' are one character each but one and two bytes in UTF-8; `timingSafeEqual` throws on
  // unequal lengths, so the lengths compared must be those of the buffers.
  expect([safeEqual('pin', 'pin'), safeEqual('pin', 'pi'), safeEqual('e', 'é'), safeEqual('a', 'b')]).toEqual(
    [true, false, false, false],
  )
  expect(escapeHtml(`<a b="é" c='&amp;'>`)).toBe('&lt;a b=&quot;é&quot; c=&#39;&amp;amp;&#39;&gt;')
})

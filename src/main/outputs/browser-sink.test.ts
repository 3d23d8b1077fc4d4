/*
 * Follows a browser output through the real controller and manager to the states that its feed
 * would push to pages.
 */
import { expect, test } from 'vitest'
import { output } from '#core/outputs/outputs.fixture.ts'
import { Hall } from './hall.fixture.ts'

test('a feed carries the show while live and nothing of it otherwise', async () => {
  const web = output('web', { target: 'browser', browser: { token: 'key', alpha: true } })
  const hall = new Hall().open(web).do('goLive')
  const feed = hall.feeds.get('web')
  // Empties the list as it reads, so each call shows what was pushed since the last one.
  const pushed = () => hall.pushed.splice(0).map(({ slide }) => slide?.id ?? 'nothing')
  expect([feed?.token, feed?.state(), pushed()]).toEqual(['key', null, []])

  // The output reports itself loaded in a microtask; until then nothing is sent.
  await Promise.resolve()
  hall.do('next')
  expect(pushed()).toEqual(['one', 'two'])
  expect(hall.manager.status()).toMatchObject([{ onAir: true, connections: 3 }])

  hall.do('offAir').do('next')
  // One push for going off air; the hidden output does not push the following "next".
  expect(pushed()).toEqual(['nothing'])
  expect(feed?.state()).toMatchObject({ slide: null, output: { id: 'web', transparent: true } })

  hall.manager.dispose()
  expect(hall.feeds.get('web')).toBeNull()
})

test('a page that connects long after the last change is told the time of its connecting', async () => {
  const hall = new Hall().open(output('web', { target: 'browser' })).do('goLive')
  await Promise.resolve()
  hall.now = 300_000
  expect(hall.feeds.get('web')?.state()).toMatchObject({ slide: { id: 'one' }, now: 300_000 })
})

test('between off air and black the slide never shows, not even in a fade', async () => {
  const hall = new Hall().open(output('web', { target: 'browser' })).do('goLive')
  await Promise.resolve()
  hall.do('black').do('offAir').do('black')
  const told = hall.pushed.map(({ isBlack, slide, transition }) => [
    isBlack ? 'black' : (slide?.id ?? 'nothing'),
    transition.kind,
  ])
  // Black from off air pushes twice: showing the output first repeats the empty off-air state,
  // then the black state arrives.
  expect(told).toEqual([
    ['one', 'crossfade'],
    ['black', 'crossfade'],
    ['nothing', 'cut'],
    ['nothing', 'cut'],
    ['black', 'cut'],
  ])
})

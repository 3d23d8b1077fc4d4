/*
 * Checks how service items and saved services survive a round trip through a test library. Most
 * checks go through the repository, while the raw database handle is used to look at a cell or to
 * plant bad data that the writing side would have refused. Each test opens its own library, so
 * their order does not matter.
 */
import { expect, test } from 'vitest'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { idsOf, item, openTestLibrary } from '../library.fixture.ts'

test('valid options come back and invalid ones never do', () => {
  const { db, repo } = openTestLibrary()
  const full = item('full', {
    songId: 's',
    themeId: 't',
    deckId: 'deck-1',
    loop: true,
    transition: { kind: 'fade', ms: 800 },
    macroId: 'm',
    transpose: -3,
    section: 'Worship',
    durationMin: 5,
    plannedTime: '09:50',
  })
  const invalid = {
    deckId: '../x',
    loop: 1,
    transition: 0,
    macroId: '../x',
    transpose: 12,
    section: ' ',
    durationMin: 0,
    plannedTime: '9:50',
  }
  repo.replaceServiceItems([full, { ...item('bare'), ...invalid } as unknown as ServiceItem])
  expect(repo.listServiceItems()).toStrictEqual([full, item('bare')])
  expect(
    db.prepare("SELECT options_json FROM service_items WHERE id = 'bare'").get()?.options_json,
  ).toBeNull()

  // Plants the bad options past the filter on writing, so the filter on reading has to drop them.
  // The slides are cut-off JSON and read back as an empty list.
  db.prepare("UPDATE service_items SET options_json = ?, slides_json = '[{'").run(JSON.stringify(invalid))
  expect(repo.listServiceItems()[1]).toStrictEqual(item('bare', { slides: [] }))
})

test('the later of a repeated id stays, and a bad id changes nothing', () => {
  const { repo } = openTestLibrary()
  repo.replaceServiceItems([item('a'), item('b'), item('a', { title: 'Later' })])
  // The ids are checked before anything is written, so 'c' is not stored although it comes before
  // the bad one. In the earlier call the second 'a' took index 2, which puts 'b' at index 1 ahead
  // of it.
  expect(() => repo.replaceServiceItems([item('c'), item('../x')])).toThrow('Invalid service item id')
  expect(repo.listServiceItems().map(({ title }) => title)).toEqual(['b', 'Later'])
})

test('saved services are copies, listed by date with the undated last', () => {
  const { repo } = openTestLibrary()
  repo.replaceServiceItems([item('c')])
  repo.saveService('undated', 'Any day', null, [])
  repo.saveService('early', 'Early', '2026-10-04', [item('a')])
  repo.saveService('sun1', 'Draft', null, [item('c')])
  // Saving under a known id replaces the name, the date and the items of the draft.
  repo.saveService('sun1', 'Sunday', '2026-10-11', [item('a'), item('b')])
  expect(repo.listSavedServices()).toMatchObject([
    { id: 'sun1', name: 'Sunday', serviceDate: '2026-10-11', itemCount: 2 },
    { id: 'early', itemCount: 1 },
    { id: 'undated', serviceDate: null, itemCount: 0 },
  ])
  expect(idsOf(repo.listServiceItems('sun1'))).toEqual(['a', 'b'])

  expect(() => repo.saveService('current', 'x', null, [])).toThrow('Reserved service id')
  // 'current' is refused with false, the first 'sun1' is deleted, and the second finds nothing
  // left.
  expect(['current', 'sun1', 'sun1'].map(repo.deleteSavedService)).toEqual([false, true, false])
  expect([repo.listServiceItems('sun1'), repo.listServiceItems()]).toEqual([[], [item('c')]])
})

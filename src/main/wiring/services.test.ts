/*
 * Checks three separate pieces of the wiring: the version record kept at launch, the order of the
 * final shutdown, and the reads that are remembered for one turn. The first uses a real database
 * in memory, the second uses stubs that note their names.
 */
import { expect, test, vi } from 'vitest'
import { openDatabase, migrate } from '../db/database.ts'
import { Repository } from '../db/repository.ts'
import { runFinalShutdown } from './final-shutdown.ts'
import { recordLaunch, type Services } from './services.ts'
import { TurnMemos } from './turn-memos.ts'

test('only the first launch of another version counts as an update', () => {
  using db = openDatabase(':memory:')
  migrate(db)
  const repo = new Repository(db)
  // The first launch finds no stored version, the second finds its own, the third replaces 1.0 and
  // answers it, and the fourth finds 1.1 again.
  expect(['1.0', '1.0', '1.1', '1.1'].map((version) => recordLaunch(repo, version))).toEqual([
    undefined,
    undefined,
    '1.0',
    undefined,
  ])
})

test('the final backup is taken after everything has stopped, even when stopping fails', async () => {
  using errors = vi.spyOn(console, 'error').mockReturnValue()
  const steps: string[] = []
  const step = (name: string) => () => void steps.push(name)
  // Notes its name before rejecting, so a failing step still shows its place in the order.
  const failing = (name: string) => () =>
    Promise.resolve()
      .then(step(name))
      .then(() => Promise.reject(new Error(name)))
  const services = {
    stopHourlyBackups: step('timer'),
    leavePage: step('page'),
    controller: { dispose: step('controller') },
    updater: { stop: step('updater') },
    cloud: { stop: step('cloud'), flush: step('flush') },
    outputs: { dispose: step('outputs') },
    remoteControl: { remote: { stop: failing('remote') }, osc: { stop: failing('osc') } },
    backUp: failing('backup'),
    repo: { db: { close: step('close') } },
  }
  // The cast is needed because the stubs cover only the members that the shutdown touches.
  await runFinalShutdown(services as unknown as Services, step('refuse'))
  expect(steps).toEqual([
    'timer',
    'page',
    'controller',
    'updater',
    'cloud',
    'outputs',
    'remote',
    'osc',
    'flush',
    'refuse',
    'backup',
    'close',
  ])
  // One each for the remote, OSC and the backup.
  expect(errors).toHaveBeenCalledTimes(3)
})

test('a read is kept until the turn ends or something is written', async () => {
  const memos = new TurnMemos()
  let reads = 0
  const read = memos.perTurn(() => ++reads)
  expect([read(), read()]).toEqual([1, 1])
  memos.invalidateTurn()
  expect([read(), read()]).toEqual([2, 2])
  // Immediates run in the order they were queued. The reads above queued theirs earlier, so the
  // memo is already empty when this promise resolves.
  await new Promise(setImmediate)
  expect(read()).toBe(3)
})

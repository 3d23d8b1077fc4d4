import { randomUUID } from 'node:crypto'
import { setTimeout as sleep } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { takeTurns } from './take-turns.mjs'

test('work on one folder never overlaps, and a failure frees the folder', async () => {
  const folder = randomUUID()
  const steps: string[] = []
  async function work() {
    steps.push('begin')
    await sleep(20)
    steps.push('end')
    throw new Error('failed')
  }
  await Promise.allSettled([takeTurns(folder, work), takeTurns(folder, work)])
  expect(steps).toEqual(['begin', 'end', 'begin', 'end'])
})

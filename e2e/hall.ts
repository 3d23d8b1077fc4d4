import type { Page } from 'playwright'
import type { OutputConfig } from '#core/outputs/config.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { Intent } from '#core/show/intent.ts'
import { intend } from './operator.ts'
import type { Program } from './program.ts'

export const VERSES = ['Amazing grace, how sweet the sound', 'I once was lost', 'But now am found'] as const

const SONG: ServiceItem = {
  id: 'song',
  title: 'Amazing Grace',
  type: 'song',
  slides: VERSES.map((line, index) => ({ id: `v${index}`, label: '', lines: [line], notes: 'Slowly' })),
}

export const cue = (slideIndex: number): Intent => ({ type: 'selectPreview', itemId: SONG.id, slideIndex })

export async function saveOutputs({ operator }: Program, outputs: OutputConfig[]): Promise<void> {
  await operator.evaluate((list) => window.api.outputsSave(list), outputs)
}

/** Makes the item the running order and cues its first slide. */
export async function prepareItem(program: Program, item: ServiceItem): Promise<void> {
  // Stored and not published directly: the operator page would publish its own running order over it.
  await program.operator.evaluate((only) => window.api.saveService([only]), item)
  await program.operator.reload()
  await program.waitFor('the running order', () =>
    intend(program, { type: 'selectPreview', itemId: item.id, slideIndex: 0 }).then(
      () => true,
      () => undefined,
    ),
  )
}

export async function prepareSong(program: Program, outputs: OutputConfig[]): Promise<void> {
  await prepareItem(program, SONG)
  await saveOutputs(program, outputs)
}

/** What the operator is told of each output: its issue, or "shown" or "hidden". */
export async function outputStates({ operator }: Program): Promise<string[]> {
  const { status } = await operator.evaluate(() => window.api.outputsGet())
  return status.map(({ issue, onAir }) => issue ?? (onAir ? 'shown' : 'hidden'))
}

export const textOf = (page: Page): Promise<string> => page.evaluate(() => document.body.innerText.trim())

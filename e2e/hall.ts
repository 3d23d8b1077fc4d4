import type { Page } from 'playwright'
import type { OutputConfig } from '#core/outputs/config.ts'
import type { PlaylistItem } from '#core/playlist.ts'
import type { Intent } from '#core/show/intent.ts'
import type { Program } from './program.ts'

export const VERSES = ['Amazing grace, how sweet the sound', 'I once was lost', 'But now am found'] as const

export const SONG: PlaylistItem = {
  id: 'song',
  title: 'Amazing Grace',
  type: 'song',
  slides: VERSES.map((line, index) => ({ id: `v${index}`, label: '', lines: [line], notes: 'Slowly' })),
}

export async function intend({ operator }: Program, ...intents: Intent[]): Promise<void> {
  for (const intent of intents) {
    const result = await operator.evaluate((sent) => window.api.presentationIntent(sent), intent)
    if (!result.ok) throw new Error(`"${intent.type}" was refused: ${result.error}`)
  }
}

export const cue = (slideIndex: number): Intent => ({ type: 'selectPreview', itemId: SONG.id, slideIndex })

export async function saveOutputs({ operator }: Program, outputs: OutputConfig[]): Promise<void> {
  await operator.evaluate((list) => window.api.outputsSave(list), outputs)
}

/** Publishes the song, cues its first verse and sets up the outputs, through the operator page's API. */
export async function prepareSong(program: Program, outputs: OutputConfig[]): Promise<void> {
  await program.operator.evaluate((song) => window.api.presentationSetPlaylist([song]), SONG)
  await intend(program, cue(0))
  await saveOutputs(program, outputs)
}

/** What the operator is told of each output: its issue, or "shown" or "hidden". */
export async function outputStates({ operator }: Program): Promise<string[]> {
  const { status } = await operator.evaluate(() => window.api.outputsGet())
  return status.map(({ issue, onAir }) => issue ?? (onAir ? 'shown' : 'hidden'))
}

export const textOf = (page: Page): Promise<string> => page.evaluate(() => document.body.innerText.trim())

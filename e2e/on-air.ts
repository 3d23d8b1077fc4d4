import { expect } from 'vitest'
import { onScreen } from './operator.ts'
import type { Program } from './program.ts'

/** Waits until the output shows the text, and answers all that it shows. */
export async function expectOnAir(program: Program, text: string): Promise<string> {
  await expect.poll(() => onScreen(program), { timeout: 15_000 }).toContain(text)
  return onScreen(program)
}

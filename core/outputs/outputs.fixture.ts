import { defaultOutput, type OutputConfig } from './config.ts'
import type { DisplayInfo } from './status.ts'

export const output = (id: string, patch: Partial<OutputConfig> = {}): OutputConfig => ({
  ...defaultOutput(id),
  id,
  ...patch,
})

/** The displays stand in a row, in the order of their ids. */
export const display = (id: number, height = 1080): DisplayInfo => ({
  id,
  label: '',
  bounds: { x: (id - 1) * 1920, y: 0, width: 1920, height },
  scaleFactor: 1,
})

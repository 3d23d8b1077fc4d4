// A change is a function of what it changes, because it may have to wait for an earlier save and must not undo it.
import { MAX_OUTPUTS } from '#core/limits.ts'
import {
  DEFAULT_NDI_OPTIONS,
  defaultOutput,
  type OutputConfig,
  type OutputKind,
  type OutputTarget,
} from '#core/outputs/config.ts'
import { normalizeLowerThirdLook, normalizeStageLook, type OutputLook } from '#core/outputs/look.ts'
import type { OutputsSnapshot } from '#core/outputs/status.ts'

/** Null: there is nothing to save. */
export type ListChange = (outputs: OutputConfig[]) => OutputConfig[] | null
export type OutputChange = (output: OutputConfig) => Partial<OutputConfig> | null

export interface OutputProps {
  output: OutputConfig
  snapshot: OutputsSnapshot
  /** Settles when the save has been answered, and never fails. */
  onChange: (change: OutputChange) => Promise<void>
}

export const addOutput =
  (id: string, baseName: string): ListChange =>
  (outputs) =>
    outputs.length < MAX_OUTPUTS
      ? [...outputs, { ...defaultOutput(`${baseName} ${outputs.length + 1}`), id }]
      : null

export const removeOutput =
  (id: string): ListChange =>
  (outputs) =>
    outputs.length > 1 ? outputs.filter((output) => output.id !== id) : null

export const changeOutput =
  (id: string, change: OutputChange): ListChange =>
  (outputs) => {
    const output = outputs.find((candidate) => candidate.id === id)
    const patch = output && change(output)
    return patch ? outputs.with(outputs.indexOf(output), { ...output, ...patch }) : null
  }

export const lookPatch = ({ look }: OutputConfig, patch: Partial<OutputLook>): Partial<OutputConfig> => ({
  look: { ...look, ...patch },
})

/** An empty key asks the main process for a new one. */
export const browserOptionsOf = ({ browser }: OutputConfig) => browser ?? { token: '', alpha: false }

export const ndiOptionsOf = ({ ndi }: OutputConfig) => ndi ?? { ...DEFAULT_NDI_OPTIONS }

/** The options of the other destinations stay, so that switching back restores them. */
export function targetPatch(output: OutputConfig, target: OutputTarget): Partial<OutputConfig> {
  if (target === 'ndi') return { target, ndi: ndiOptionsOf(output) }
  if (target === 'browser') return { target, browser: browserOptionsOf(output) }
  return { target }
}

export function kindPatch({ look }: OutputConfig, kind: OutputKind): Partial<OutputConfig> {
  if (kind === 'stage') return { kind, look: { ...look, stage: normalizeStageLook(look.stage) } }
  if (kind === 'lowerThird')
    return { kind, look: { ...look, lowerThird: normalizeLowerThirdLook(look.lowerThird) } }
  return { kind }
}

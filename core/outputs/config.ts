/*
 * Describes an output: who it is for (`kind`), where it goes (`target`) and how it looks. The
 * normalisers take unknown input and return a usable value by falling back to a default instead of
 * throwing. Code that needs the target goes through `targetOf`, since the field may be absent, and
 * option records of targets not in use have no effect.
 */
import { NDI_SOURCE_NAME_MAX } from '../limits.ts'
import { asRecord, matches, oneOf, trimmedText } from '../parse.ts'
import { defaultLook, type OutputLook } from './look.ts'

export const OUTPUT_NAME_MAX = 60

export const OUTPUT_KINDS = ['audience', 'stage', 'lowerThird'] as const
export type OutputKind = (typeof OUTPUT_KINDS)[number]

export const OUTPUT_TARGETS = ['display', 'window', 'ndi', 'browser'] as const
export type OutputTarget = (typeof OUTPUT_TARGETS)[number]

export interface OutputResolution {
  width: number
  height: number
}

export const DEFAULT_OUTPUT_RESOLUTION: Readonly<OutputResolution> = { width: 1920, height: 1080 }
export const OUTPUT_RESOLUTIONS: readonly Readonly<OutputResolution>[] = [
  { width: 1280, height: 720 },
  DEFAULT_OUTPUT_RESOLUTION,
  { width: 3840, height: 2160 },
]

export const NDI_FRAME_RATES = [25, 30, 50, 60] as const
export type NdiFrameRate = (typeof NDI_FRAME_RATES)[number]

export interface NdiTargetOptions {
  /** Empty: made from the product's and the output's name. */
  sourceName: string
  fps: NdiFrameRate
  alpha: boolean
}

export const DEFAULT_NDI_OPTIONS: Readonly<NdiTargetOptions> = { sourceName: '', fps: 30, alpha: false }

export interface BrowserTargetOptions {
  /** The feed's access key, made only by the main process. Never log it. */
  token: string
  alpha: boolean
}

export interface OutputConfig {
  id: string
  name: string
  kind: OutputKind
  /** Read it through `targetOf`. */
  target?: OutputTarget
  /** Null takes the first free display. */
  displayId: number | null
  enabled: boolean
  resolution?: OutputResolution
  /** The options of other targets are kept, so that switching back and forth loses nothing. */
  ndi?: NdiTargetOptions
  browser?: BrowserTargetOptions
  look: OutputLook
}

/**
 * An output without a stored target counts as a display.
 */
export const targetOf = (output: Pick<OutputConfig, 'target'>): OutputTarget => output.target ?? 'display'

export function outputHasAlpha(output: Pick<OutputConfig, 'target' | 'ndi' | 'browser'>): boolean {
  const target = targetOf(output)
  // The check narrows `target` to the two names that are also option fields, so `output[target]`
  // reads the options in use. Leftover NDI alpha has no effect on a browser output.
  return (target === 'ndi' || target === 'browser') && output[target]?.alpha === true
}

/**
 * Each call makes a new id and its own copies of the resolution and look, so editing one output
 * cannot alter another or the shared default.
 */
export function defaultOutput(name: string, displayId: number | null = null): OutputConfig {
  return {
    id: crypto.randomUUID(),
    name,
    kind: 'audience',
    target: 'display',
    displayId,
    enabled: true,
    resolution: { ...DEFAULT_OUTPUT_RESOLUTION },
    look: defaultLook(),
  }
}

export const normalizeTarget = (value: unknown): OutputTarget => oneOf(OUTPUT_TARGETS, value, 'display')

export function normalizeResolution(value: unknown): OutputResolution {
  const { width, height } = asRecord(value)
  // Both sides must match one offered size: 1280 by 1080 is no entry and becomes 1920 by 1080.
  const offered = OUTPUT_RESOLUTIONS.find((size) => size.width === width && size.height === height)
  return { ...(offered ?? DEFAULT_OUTPUT_RESOLUTION) }
}

export function normalizeNdiOptions(value: unknown): NdiTargetOptions {
  const input = asRecord(value)
  return {
    sourceName: cleanNdiSourceName(input.sourceName),
    fps: oneOf(NDI_FRAME_RATES, input.fps, DEFAULT_NDI_OPTIONS.fps),
    alpha: input.alpha === true,
  }
}

/** Receivers list a source as "MACHINE (name)", so the name itself can hold no parentheses. */
export function cleanNdiSourceName(value: unknown): string {
  if (typeof value !== 'string') return ''
  // oxlint-disable-next-line no-control-regex -- they are what is removed
  const printable = value.replace(/[\u0000-\u001f\u007f()]/g, '')
  // Control characters are already gone here, so a tab joins its neighbours: "two\twords" becomes
  // "twowords". The last `trim` drops a space that the length cut can leave at the end.
  return trimmedText(printable.replace(/\s+/g, ' '), NDI_SOURCE_NAME_MAX).trim()
}

export function ndiSourceName(
  options: Pick<NdiTargetOptions, 'sourceName'> | undefined,
  outputName: string,
  productName: string,
): string {
  // `||` is needed because an empty name means "not set". With no name given, "Orvanta" and "Main
  // (1)" make "Orvanta - Main 1". The bare product name is used only if cleaning leaves nothing.
  return options?.sourceName || cleanNdiSourceName(`${productName} - ${outputName}`) || productName
}

export const isBrowserToken = (value: unknown): value is string => matches(/^[\w-]{43}$/, value)

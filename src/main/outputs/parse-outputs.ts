/*
 * Turns an untrusted list of outputs into complete configs. The list, each entry's shape and its
 * id are checked strictly and throw; the other fields go through normalizers that fall back to
 * usable values. The previous configs are needed for one thing: to tell whether a browser key that
 * comes back was issued to that same output.
 */
import type { Rect } from '#core/canvas.ts'
import { validId } from '#core/ids.ts'
import { MAX_OUTPUTS } from '#core/limits.ts'
import {
  isBrowserToken,
  normalizeNdiOptions,
  normalizeResolution,
  normalizeTarget,
  OUTPUT_KINDS,
  OUTPUT_NAME_MAX,
  type BrowserTargetOptions,
  type OutputConfig,
  type OutputKind,
} from '#core/outputs/config.ts'
import {
  normalizeLayers,
  normalizeLowerThirdLook,
  normalizeMask,
  normalizeStageLook,
  type OutputLook,
} from '#core/outputs/look.ts'
import { asRecord, compact, isList, isObject, isPlainRecord, oneOf, trimmedText } from '#core/parse.ts'
import { newBrowserToken } from '../security/browser-token.ts'
import { assertId, safeEqual } from '../security/guards.ts'

/** Refuses a list that is wrong in its structure as a whole; every field inside an entry is repaired. */
export function parseOutputs(
  raw: unknown,
  fallbackName: (index: number) => string,
  previous: readonly OutputConfig[] = [],
): OutputConfig[] {
  if (!isList(raw) || raw.length === 0 || raw.length > MAX_OUTPUTS) throw new Error('Invalid output list')
  const seen = new Set<string>()
  // `Array.from` also visits the holes of a sparse list, which `map` would skip and leave
  // unchecked.
  return Array.from(raw, (entry, index) => {
    const output = parseOutput(entry, fallbackName(index), previous)
    // Looked up after parsing, when the id is known to be valid.
    if (seen.has(output.id)) throw new Error('Duplicate output id')
    seen.add(output.id)
    return output
  })
}

function parseOutput(raw: unknown, fallbackName: string, previous: readonly OutputConfig[]): OutputConfig {
  if (!isPlainRecord(raw)) throw new Error('Invalid output')
  const id = assertId(raw.id, 'output id')
  const kind = oneOf(OUTPUT_KINDS, raw.kind, 'audience')
  const target = normalizeTarget(raw.target)
  // Looked up by id, so a key sent under another output's id does not match.
  const issuedKey = previous.find((output) => output.id === id)?.browser?.token
  // The options of a target that is not in use are kept when they were sent, so switching back
  // finds them again. Only a literal false disables an output: a missing value or 0 leaves it
  // enabled.
  return compact({
    id,
    name: trimmedText(raw.name, OUTPUT_NAME_MAX) || fallbackName,
    kind,
    target,
    displayId: Number.isSafeInteger(raw.displayId) ? (raw.displayId as number) : null,
    enabled: raw.enabled !== false,
    resolution: normalizeResolution(raw.resolution),
    ndi: target === 'ndi' || isObject(raw.ndi) ? normalizeNdiOptions(raw.ndi) : undefined,
    browser: target === 'browser' || isObject(raw.browser) ? parseBrowser(raw.browser, issuedKey) : undefined,
    look: parseLook(raw.look, kind),
  })
}

/** A page never chooses a key: it keeps the issued one by sending it back, and anything else asks for a new one. */
function parseBrowser(raw: unknown, issuedKey: string | undefined): BrowserTargetOptions {
  const { token, alpha } = asRecord(raw)
  // The form is checked first, so the comparison gets a string and not just any value.
  const kept = issuedKey !== undefined && isBrowserToken(token) && safeEqual(token, issuedKey)
  return { token: kept ? token : newBrowserToken(), alpha: alpha === true }
}

/**
 * Stage and lower-third settings follow the same rule as the target options: filled in when the
 * kind needs them, kept when sent, otherwise left out.
 */
function parseLook(raw: unknown, kind: OutputKind): OutputLook {
  const { layers, themeOverrideId, mask, stage, lowerThird } = asRecord(raw)
  return compact({
    layers: normalizeLayers(layers),
    themeOverrideId: validId(themeOverrideId) ?? null,
    mask: parseMask(mask),
    stage: kind === 'stage' || isObject(stage) ? normalizeStageLook(stage) : undefined,
    lowerThird:
      kind === 'lowerThird' || isObject(lowerThird) ? normalizeLowerThirdLook(lowerThird) : undefined,
  })
}

/**
 * Sides may come as numeric strings, so '540' counts as 540. A missing side or a record becomes
 * NaN, which `normalizeMask` has to deal with.
 */
function parseMask(raw: unknown): Rect | null {
  const input = asRecord(raw)
  // Converting a record can throw.
  const side = (name: keyof Rect) => (isObject(input[name]) ? Number.NaN : Number(input[name]))
  return normalizeMask({ x: side('x'), y: side('y'), w: side('w'), h: side('h') })
}

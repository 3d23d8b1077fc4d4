/*
 * Stores outputs as rows with two JSON texts, one for the look and one for the target options, and
 * rebuilds complete settings from them. Reading goes row by row through outputFromRow and
 * lookFromRow, which fill in whatever is absent or damaged. When that required a new browser
 * token, listOutputs writes the whole list back through replaceOutputs before it answers.
 */
import {
  isBrowserToken,
  normalizeNdiOptions,
  normalizeResolution,
  normalizeTarget,
  type OutputConfig,
  type OutputKind,
  targetOf,
} from '#core/outputs/config.ts'
import { defaultLook, normalizeStageLook, type OutputLook } from '#core/outputs/look.ts'
import { asRecord, compact, isObject } from '#core/parse.ts'
import { newBrowserToken } from '../../security/browser-token.ts'
import { now, parseJson } from '../cells.ts'
import type { Sql } from '../sql.ts'
import { replaceList } from './ordered-list.ts'

interface OutputRow {
  id: string
  name: string
  kind: OutputKind
  display_id: number | null
  enabled: number
  look_json: string
  target_json: string
}

export function replaceOutputs(sql: Sql, outputs: readonly OutputConfig[]): void {
  const time = now()
  replaceList(sql, outputs, {
    table: 'outputs',
    idLabel: 'output id',
    // The options of each target are stored, not just those of the one in use, so they outlast a
    // switch of target. Undefined ones leave no key in the JSON.
    row: (output) => {
      const { name, kind, displayId, enabled, look, resolution, ndi, browser } = output
      return {
        name,
        kind,
        display_id: displayId,
        enabled: enabled ? 1 : 0,
        look_json: JSON.stringify(look),
        target_json: JSON.stringify({ target: targetOf(output), resolution, ndi, browser }),
        updated_at: time,
      }
    },
  })
}

/** What a later release added to a look has its default. */
function lookFromRow(row: OutputRow): OutputLook {
  // Stage and layers are taken out because each needs its own merge; spreading the stored layers
  // over the defaults as one value would lose the layers they do not name.
  const { stage, layers, ...stored } = asRecord(parseJson(row.look_json, null))
  const defaults = defaultLook()
  // Later entries win: a stored look of {"layers":{"timer":false}} turns the timer off and keeps
  // every other default. A stage look is added for a stage output even when none was stored.
  return {
    ...defaults,
    ...stored,
    layers: { ...defaults.layers, ...asRecord(layers) },
    ...compact({ stage: row.kind === 'stage' || stage ? normalizeStageLook(stage) : undefined }),
  }
}

function outputFromRow(row: OutputRow, newToken: () => string): OutputConfig {
  const stored = asRecord(parseJson(row.target_json, null))
  const target = normalizeTarget(stored.target)
  const { token, alpha } = asRecord(stored.browser)
  // NDI and browser options appear when their target is chosen or when some were stored; otherwise
  // compact removes the key. A token of the wrong form is replaced just like a missing one.
  return compact({
    id: row.id,
    name: row.name,
    kind: row.kind,
    target,
    displayId: row.display_id,
    enabled: row.enabled === 1,
    resolution: normalizeResolution(stored.resolution),
    ndi: target === 'ndi' || stored.ndi ? normalizeNdiOptions(stored.ndi) : undefined,
    browser:
      target === 'browser' || isObject(stored.browser)
        ? { token: isBrowserToken(token) ? token : newToken(), alpha: alpha === true }
        : undefined,
    look: lookFromRow(row),
  })
}

/** A missing browser key is made and stored at once: a new one at every read would change the address. */
export function listOutputs(sql: Sql): OutputConfig[] {
  let repaired = false
  // Raises the flag as it makes a token, so one write at the end serves however many rows needed
  // one.
  const newToken = () => {
    repaired = true
    return newBrowserToken()
  }
  const outputs = sql
    .all<OutputRow>('SELECT * FROM outputs ORDER BY position')
    .map((row) => outputFromRow(row, newToken))
  // Runs after all rows are converted, because replacing deletes them first. It also stores the
  // defaults that were filled in for the other outputs.
  if (repaired) replaceOutputs(sql, outputs)
  return outputs
}

/** The stored outputs, or the one of `make` when there are none. */
export function ensureOutputs(sql: Sql, make: () => OutputConfig): OutputConfig[] {
  const stored = listOutputs(sql)
  if (stored.length > 0) return stored
  replaceOutputs(sql, [make()])
  // Reads the new output back, so the first call returns the same form as later ones.
  return listOutputs(sql)
}

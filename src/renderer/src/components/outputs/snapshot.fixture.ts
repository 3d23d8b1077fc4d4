/*
 * Builds the snapshot that tests use in place of the main process's answer, with real placement
 * rules on two fixed screens. `patch` is applied last and overrides any field.
 */
import type { OutputConfig } from '#core/outputs/config.ts'
import { display } from '#core/outputs/outputs.fixture.ts'
import { placeOutputs } from '#core/outputs/placement.ts'
import type { OutputsSnapshot } from '#core/outputs/status.ts'

const DISPLAYS = [{ ...display(1), label: 'Built-in display' }, display(2)]

/** A live show on two screens, the first of them the operator's. */
export function snapshotOf(outputs: OutputConfig[], patch: Partial<OutputsSnapshot> = {}): OutputsSnapshot {
  const placed = placeOutputs(outputs, DISPLAYS, 1, ({ target }) =>
    target === 'ndi' ? 'ndi-unavailable' : null,
  )
  return {
    outputs,
    status: outputs.map(({ id, target }) => {
      // An output without a placement has no issue and so counts as on air; a browser source
      // reports 3 receivers.
      const { displayId = null, issue = null } = placed.get(id) ?? {}
      return { id, displayId, issue, onAir: !issue, connections: target === 'browser' ? 3 : null }
    }),
    displays: DISPLAYS,
    operatorDisplayId: 1,
    canGoLive: true,
    ndiAvailable: false,
    browserBaseUrls: ['http://127.0.0.1:7777'],
    ...patch,
  }
}

/*
 * Runs the Outputs dialog on invented data, with promises that settle at once in place of calls to
 * a main process. `snapshotOf` works out a complete snapshot from a list of outputs, both for the
 * starting sample and for the answer to each save. `OutputsSample` holds the current snapshot and
 * gives it to the button and the panel alike.
 */
import { useState } from 'react'
import type { OutputConfig } from '#core/outputs/config.ts'
import { display, output } from '#core/outputs/outputs.fixture.ts'
import { placeOutputs } from '#core/outputs/placement.ts'
import type { OutputsSnapshot } from '#core/outputs/status.ts'
import { DEFAULT_REMOTE_PORT } from '#core/remote/server.ts'
import { OutputsButton } from '../src/components/outputs/outputs-button.tsx'
import { OutputsPanel, type OutputsPanelProps } from '../src/components/outputs/outputs-panel.tsx'
import { doNothing } from './sheet.tsx'

const DISPLAYS = [{ ...display(1), label: 'Built-in display' }, display(2)]

/** A live show on two screens, the first of them the operator's. */
export function snapshotOf(outputs: OutputConfig[], patch: Partial<OutputsSnapshot> = {}): OutputsSnapshot {
  // The callback reports an issue for NDI targets, in step with `ndiAvailable: false` below; other
  // targets get null from it.
  const placed = placeOutputs(outputs, DISPLAYS, 1, ({ target }) =>
    target === 'ndi' ? 'ndi-unavailable' : null,
  )
  return {
    outputs,
    status: outputs.map(({ id, target }) => {
      // An output that the placement does not list falls back to no display and no issue, and so
      // counts as on air below.
      const { displayId = null, issue = null } = placed.get(id) ?? {}
      // On air means simply that there is no issue. A browser output reports 3 connections, any
      // other target null.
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

/**
 * One output for each main case: a plain one, a stage view that asks for display 7, a browser
 * stream and a disabled NDI output.
 */
const SAMPLE = snapshotOf([
  output('main', { name: 'Main' }),
  output('band', { name: 'Band', kind: 'stage', displayId: 7 }),
  output('stream', {
    name: 'Stream',
    kind: 'lowerThird',
    target: 'browser',
    browser: { token: 'k'.repeat(43), alpha: true },
  }),
  output('foyer', { name: 'Foyer', target: 'ndi', enabled: false }),
])

/**
 * A caller may replace single api methods; the rest keep the answers given below.
 */
interface OutputsSampleProps extends Partial<Omit<OutputsPanelProps, 'api'>> {
  api?: Partial<OutputsPanelProps['api']>
}

/** The Outputs dialog without a main process: every list is accepted. `outputs` is what it starts from. */
export function OutputsSample({ outputs = SAMPLE, api, ...props }: OutputsSampleProps) {
  const [open, setOpen] = useState(false)
  // `outputs` is only the starting value. Later snapshots come from the panel through
  // `setOutputs`.
  const [snapshot, setSnapshot] = useState(outputs)
  return (
    <>
      <OutputsButton outputs={snapshot} onClick={() => setOpen(true)} />
      <OutputsPanel
        open={open}
        onClose={() => setOpen(false)}
        outputs={snapshot}
        setOutputs={setSnapshot}
        presentationThemes={[
          { id: 'dawn', name: 'Dawn' },
          { id: 'paper', name: 'Paper' },
        ]}
        timers={[
          { id: 'sermon', name: 'Sermon' },
          { id: 'unnamed', name: '' },
        ]}
        remotePort={DEFAULT_REMOTE_PORT}
        setRemoteStatus={doNothing}
        notify={doNothing}
        copyText={doNothing}
        api={{
          outputsGet: () => Promise.reject(new Error('There is no main process')),
          // The snapshot is computed afresh from the saved list alone, so a patch given to the
          // starting snapshot is not carried over. The caller's `api` is spread after these
          // methods and wins; `props` come last and can replace anything except `api`.
          outputsSave: (list) => Promise.resolve(snapshotOf(list)),
          outputsProbeNdi: () => Promise.resolve(false),
          remoteStart: (port) => Promise.resolve({ enabled: true, port, urls: [] }),
          saveSettings: () => Promise.resolve(true),
          ...api,
        }}
        {...props}
      />
    </>
  )
}

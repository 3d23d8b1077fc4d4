/*
 * Gathers what the outputs dialog works with from the store in one subscription, and renders the
 * button and the dialog side by side. Opening and closing both go through the store's flag.
 */
import { useShallow } from 'zustand/react/shallow'
import { setOutputs, setRemoteStatus } from '../../store/mirrors.ts'
import { setOutputsPanelOpen } from '../../store/panels.ts'
import { useStore } from '../../store/state.ts'
import { notify } from '../../store/toasts.ts'
import { copyText } from '../../utils/input/clipboard.ts'
import { OutputsButton } from './outputs-button.tsx'
import { OutputsPanel } from './outputs-panel.tsx'

/** The button and its dialog, fed from the store. */
export function OutputsTool() {
  // The selector builds a new object on every call. `useShallow` compares its fields instead,
  // without which the object would look changed each time.
  const facts = useStore(
    useShallow(({ outputsPanelOpen, outputs, presentationThemes, timers, remotePort }) => ({
      open: outputsPanelOpen,
      outputs,
      presentationThemes,
      timers,
      remotePort,
    })),
  )
  return (
    <>
      <OutputsButton outputs={facts.outputs} onClick={() => setOutputsPanelOpen(true)} />
      <OutputsPanel
        {...facts}
        api={window.api}
        onClose={() => setOutputsPanelOpen(false)}
        setOutputs={setOutputs}
        setRemoteStatus={setRemoteStatus}
        notify={notify}
        copyText={copyText}
      />
    </>
  )
}

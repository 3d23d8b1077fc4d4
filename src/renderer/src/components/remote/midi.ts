import { create } from 'zustand'
import { bindingFor, midiTrigger, withLearnt } from '#core/remote/midi-binding.ts'
import { setMidiBindings } from '../../store/settings.ts'
import { getState, useStore } from '../../store/state.ts'

export const useMidi = create(() => ({
  access: 'idle' as 'idle' | 'unsupported' | 'denied' | 'ready',
  inputs: [] as string[],
  /** The id of the row that takes the next trigger: one that no row has makes a new row. It outlives the dialog. */
  learning: null as string | null,
}))

export const learn = (learning: string | null): void => useMidi.setState({ learning })

function receive({ data }: MIDIMessageEvent): void {
  const trigger = data && midiTrigger(data)
  if (!trigger) return
  const { midiBindings } = getState()
  const { learning } = useMidi.getState()
  if (learning !== null) {
    // In this order: between the two, nothing would want MIDI and it would be closed.
    void setMidiBindings(withLearnt(midiBindings, learning, trigger))
    return learn(null)
  }
  const binding = bindingFor(midiBindings, trigger)
  if (!binding) return
  window.api
    .controlCommand(binding.cmd, binding.payload)
    .catch((error: unknown) => console.error('[midi] command failed', error))
}

/** Listens to every input, also those plugged in later, until the signal is aborted. */
async function listen(signal: AbortSignal): Promise<void> {
  if (!('requestMIDIAccess' in navigator)) return useMidi.setState({ access: 'unsupported' })
  let access: MIDIAccess
  try {
    access = await navigator.requestMIDIAccess({ sysex: false })
  } catch (error) {
    // That is how a computer without any MIDI system answers.
    const hasNone = error instanceof DOMException && error.name === 'InvalidStateError'
    if (!signal.aborted) useMidi.setState({ access: hasNone ? 'unsupported' : 'denied' })
    return
  }
  if (signal.aborted) return

  function attach(): void {
    const inputs = [...access.inputs.values()]
    // A listener opens its input, and adding the same one again changes nothing.
    for (const input of inputs) input.addEventListener('midimessage', receive, { signal })
    useMidi.setState({ access: 'ready', inputs: inputs.map(({ name, id }) => name || id) })
  }
  access.addEventListener('statechange', attach, { signal })
  attach()
}

/** MIDI is asked for only while there is a binding or a learn: the system may show a prompt for it. */
export function followMidi(): void {
  let listening: AbortController | null = null
  function update(): void {
    const wanted = getState().midiBindings.length > 0 || useMidi.getState().learning !== null
    if (wanted === (listening !== null)) return
    listening?.abort()
    listening = wanted ? new AbortController() : null
    if (listening) void listen(listening.signal)
  }
  useStore.subscribe(update)
  useMidi.subscribe(update)
}

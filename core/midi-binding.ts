export interface MidiBinding {
  id: string
  kind: 'note' | 'cc'
  /** 0 to 15; the operator sees 1 to 16. */
  channel: number
  number: number
  /** The name of a remote command, checked only when the binding fires. */
  cmd: string
  payload: Record<string, unknown>
}

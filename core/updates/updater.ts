export type UpdateChannel = 'stable' | 'beta'

export type UpdaterState =
  | 'disabled'
  | 'idle'
  | 'checking'
  | 'available'
  | 'not-available'
  | 'downloading'
  | 'downloaded'
  | 'error'

export interface UpdaterStatus {
  state: UpdaterState
  channel: UpdateChannel
  currentVersion: string
  buildCommit?: string
  justUpdatedFrom?: string
  /** Present when the operator should update by hand. */
  manualUrl?: string
  version?: string
  releaseNotes?: string
  releaseDate?: string
  percent?: number
  /** The download waits for the show to go off air. */
  deferred?: true
  lastCheckedAt?: string
  error?: string
}

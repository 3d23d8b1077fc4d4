import type { OutputConfig } from './config.ts'

export interface DisplayBounds {
  x: number
  y: number
  width: number
  height: number
}

export interface DisplayInfo {
  id: number
  /** Empty when the platform gives none. */
  label: string
  bounds: DisplayBounds
  scaleFactor: number
}

/** Why an output is not shown. */
export type OutputIssue =
  | 'disabled'
  | 'no-display'
  | 'needs-display'
  | 'display-missing'
  | 'operator-display'
  | 'conflict'
  | 'crashed'
  | 'ndi-unavailable'
  | 'server-off'

export interface OutputStatus {
  id: string
  displayId: number | null
  issue: OutputIssue | null
  /** This output is showing. Whether the show is live is `isLive` of the presentation. */
  onAir: boolean
  /** Receivers of an NDI source or a browser source; null where they cannot be counted. */
  connections: number | null
}

export interface OutputsSnapshot {
  outputs: OutputConfig[]
  status: OutputStatus[]
  displays: DisplayInfo[]
  operatorDisplayId: number | null
  canGoLive: boolean
  /** Null while nobody has tried to load the NDI runtime. */
  ndiAvailable: boolean | null
  /** Loopback first; empty while the LAN server is off. */
  browserBaseUrls: string[]
}

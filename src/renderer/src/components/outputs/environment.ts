import { createContext, use } from 'react'
import type { OperatorApi } from '#bridge/operator-api.ts'
import type { OutputsSnapshot } from '#core/outputs/status.ts'
import type { RemoteServerStatus } from '#core/remote/server.ts'

interface Named {
  id: string
  name: string
}

/** What the Outputs dialog needs of the window, under the names that the window's store gives it. */
export interface OutputsEnvironment {
  api: Pick<OperatorApi, 'outputsGet' | 'outputsSave' | 'outputsProbeNdi' | 'remoteStart' | 'saveSettings'>
  presentationThemes: readonly Named[]
  timers: readonly Named[]
  remotePort: number
  setOutputs: (snapshot: OutputsSnapshot) => void
  setRemoteStatus: (status: RemoteServerStatus) => void
  notify: (text: string, tone: 'error') => void
  /** Copies, and says `done` or why it could not. */
  copyText: (text: string, done: string) => void
}

export const EnvironmentContext = createContext<OutputsEnvironment | null>(null)

export function useEnvironment(): OutputsEnvironment {
  const environment = use(EnvironmentContext)
  if (!environment) throw new Error('Only for the content of the Outputs dialog')
  return environment
}

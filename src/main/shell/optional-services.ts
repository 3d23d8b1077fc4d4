// The services that the program runs without, and what the shell asks of each. One that is missing from
// OPTIONAL_SERVICES has no request handlers, so the operator page gets a clear refusal and never a made-up answer.
import type { CalvestaOpenResult, CalvestaPlanSummary, CalvestaStatus } from '#core/calvesta/status.ts'
import type { PresentationState } from '#core/show/state.ts'
import type { UpdaterStatus } from '#core/updater.ts'
import { createCalvestaService } from '../calvesta/create.ts'
import type { MainContext } from '../context.ts'
import { registerImportIpc } from '../ipc/import.ts'
import type { MacroRunner } from '../ipc/macros.ts'
import { registerRemoteIpc, type RemoteControl } from '../ipc/remote.ts'
import { registerUsageIpc } from '../ipc/usage.ts'
import { createUpdater } from '../updater/create-updater.ts'
import { LAN_DIR, RENDERER_DIR } from './bundle.ts'

export interface CloudService {
  start(): Promise<void>
  stop(): void
  /** Resolves when the token file's writes are on disk. */
  flush(): Promise<void>
  getStatus(): CalvestaStatus
  connect(): Promise<CalvestaStatus>
  cancelConnect(): void
  disconnect(): CalvestaStatus | Promise<CalvestaStatus>
  syncNow(): Promise<unknown>
  listPlans(): CalvestaPlanSummary[]
  openPlan(planId: string, options?: { churchSlug: string; sync: boolean }): Promise<CalvestaOpenResult>
}

export interface CloudHooks {
  openExternal: (url: string) => Promise<void>
  onStatus: (status: CalvestaStatus) => void
  onDataChanged: () => void
}

export interface UpdateService {
  readonly status: UpdaterStatus
  start(): void
  stop(): void
  check(): Promise<UpdaterStatus>
  /** True when the installer takes over. */
  install(): boolean
  channelChanged(): void
  liveChanged(isLive: boolean): void
  resumed(): void
  whatsNewSeen(): void
}

export interface OptionalServices {
  /** Song files, and the libraries of other programs. */
  registerImportIpc?: (ctx: MainContext) => void
  /** Answers the listener that records song usage. */
  registerUsageIpc?: (ctx: MainContext) => (state: PresentationState) => void
  /** The LAN server and the OSC listener. */
  registerRemoteIpc?: (ctx: MainContext, macros: MacroRunner) => RemoteControl
  createCalvestaService?: (ctx: MainContext, hooks: CloudHooks) => CloudService
  createUpdater?: (ctx: MainContext, launch: { justUpdatedFrom: string | undefined }) => UpdateService
}

export const OPTIONAL_SERVICES: OptionalServices = {
  registerImportIpc,
  registerUsageIpc,
  createUpdater,
  createCalvestaService,
  registerRemoteIpc: (ctx, macros) =>
    registerRemoteIpc(ctx, macros, { rendererDir: RENDERER_DIR, lanDir: LAN_DIR }),
}

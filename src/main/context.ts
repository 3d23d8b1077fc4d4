import type { BrowserWindow } from 'electron'
import type { Locale } from '#core/locale.ts'
import type { PlaylistItem } from '#core/running-order/playlist.ts'
import type { Intent } from '#core/show/intent.ts'
import type { PresentResult } from '#core/show/result.ts'
import type { Translator } from '#i18n/index.ts'
import type { Repository } from './db/repository.ts'
import type { FontLibrary } from './fonts/library.ts'
import type { MediaRegistry } from './media/registry.ts'
import type { OutputManager } from './outputs/manager.ts'
import type { PresentationController } from './presentation/controller.ts'
import type { OpenDialogOptions, SaveDialogOptions } from './shell/desktop.ts'
import type { Notify } from './shell/operator-window.ts'
import type { Handle } from './shell/router.ts'
import type { StartWorker } from './support/run-in-worker.ts'

/**
 * What the wiring hands to every module that serves requests; each takes the `Pick` of it that it uses.
 * The modules register before the services exist: read a service only after `storageReady`.
 */
export interface MainContext {
  /** Never rejects: a library that cannot be opened ends the process. */
  readonly storageReady: Promise<void>
  /** Settles after `storageReady`, when the stored outputs have been opened. */
  readonly outputsStarted: Promise<void>
  readonly repo: Repository
  readonly media: MediaRegistry
  readonly fonts: FontLibrary
  readonly outputs: OutputManager
  readonly controller: PresentationController
  readonly handle: Handle
  readonly notify: Notify
  readonly mainWindow: () => BrowserWindow | null
  readonly quitting: () => boolean
  readonly mainLocale: () => Locale
  /** Ask for it at the moment of use: the operator may change the language at any time. */
  readonly mainT: () => Translator
  /** The way of every intent: it refuses to go on air without an output. */
  readonly runIntent: (intent: Intent) => PresentResult
  /** Without the standby item. */
  readonly runningOrder: () => PlaylistItem[]
  /** Call it after writing themes, settings or props: their reads are kept for one turn of the event loop. */
  readonly invalidateTurn: () => void
  readonly showOpen: (options: OpenDialogOptions) => Promise<{ canceled: boolean; filePaths: string[] }>
  /** Answers the chosen path, or null when the dialog was cancelled. */
  readonly showSave: (options: SaveDialogOptions) => Promise<string | null>
  readonly startWorker: StartWorker
  readonly userFolder: (name: 'home' | 'appData' | 'documents') => string
}

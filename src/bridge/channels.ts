// Everything that passes between the operator page and the main process. The bridge, the handlers and the page
// all take their types from these two tables. Only JSON values and byte arrays may travel.
import type { BibleData, BibleFile, BibleInfoPatch, BibleMeta } from '#core/bible/bible.ts'
import type {
  CalvestaDeepLinkEvent,
  CalvestaOpenResult,
  CalvestaPlanSummary,
  CalvestaStatus,
} from '#core/calvesta/status.ts'
import type { SlideDeck } from '#core/decks/deck.ts'
import type { MediaDeleteResult, MediaKind, MediaRecord, PdfPickResult } from '#core/library/media.ts'
import type { MigrationRequest, MigrationResult, MigrationSource } from '#core/library/migration.ts'
import type { OutputConfig } from '#core/outputs/config.ts'
import type { DisplayInfo, OutputsSnapshot } from '#core/outputs/status.ts'
import type { CommandResult, PresentCommand } from '#core/remote/command.ts'
import type {
  ApiKeyResult,
  OscStatus,
  RemoteDevice,
  RemoteDeviceScope,
  RemoteServerStatus,
} from '#core/remote/server.ts'
import type { PlaylistItem } from '#core/running-order/playlist.ts'
import type { SavedService, ServiceItem } from '#core/running-order/service-item.ts'
import type { AppSettings } from '#core/settings/settings.ts'
import type { Intent } from '#core/show/intent.ts'
import type { MacroAudioAction, MacroDef } from '#core/show/macro.ts'
import type { PropDef } from '#core/show/prop.ts'
import type { PresentResult } from '#core/show/result.ts'
import type { PresentationState } from '#core/show/state.ts'
import type { SongImportResult } from '#core/songs/import-result.ts'
import type { Song, SongExtras, SongUsage } from '#core/songs/song.ts'
import type { CustomFont, FontAddResult, GoogleFontEntry } from '#core/themes/custom-font.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import type { MessagePreset, PresetsSnapshot, TimerPreset } from '#core/timers/presets.ts'
import type { UpdaterStatus } from '#core/updates/updater.ts'

/**
 * Each key is a channel that the page can call, its parameters are what the call sends, and its
 * return type is what the page's promise resolves to, so the types here are written without
 * `Promise`. The method name follows from the key: `get-song-ids` becomes `getSongIds`. Two
 * entries are exceptions in `OperatorApi`: `bible-update-info` is called `updateBibleInfo`, and
 * `media-register-image` takes name and bytes as separate arguments. Types are gone at run time,
 * so `createOperatorApi` loops over `REQUEST_CHANNELS`; a key missing from that list would have a
 * type but no method.
 */
export interface Requests {
  // Library
  /** In the library's order. */
  'get-song-ids': () => string[]
  /** Those of the songs that exist; without ids, the whole library. */
  'get-songs': (ids?: string[]) => Song[]
  /** Of the songs in the stored running order. */
  'get-service-song-extras': () => SongExtras[]
  'upsert-song': (song: Song) => true
  'delete-song': (id: string) => true
  'import-songs': (songs: Song[]) => number
  'get-service': () => ServiceItem[]
  'save-service': (items: ServiceItem[]) => true
  'get-themes': () => PresentationTheme[]
  'save-themes': (themes: readonly PresentationTheme[]) => true
  'get-active-theme': () => { id: string }
  'save-active-theme': (id: string) => true
  'get-settings': () => AppSettings
  'save-settings': (changes: Partial<AppSettings>) => true
  'presets-get': () => PresetsSnapshot
  'timer-presets-save': (presets: TimerPreset[]) => TimerPreset[]
  'message-presets-save': (presets: MessagePreset[]) => MessagePreset[]
  'services-list': () => SavedService[]
  'service-save': (service: Pick<SavedService, 'id' | 'name' | 'serviceDate'>) => SavedService[]
  'service-open': (id: string) => ServiceItem[]
  'service-delete': (id: string) => SavedService[]
  'props-get': () => PropDef[]
  'props-save': (props: PropDef[]) => PropDef[]
  'decks-get': () => SlideDeck[]
  'deck-save': (deck: SlideDeck) => SlideDeck
  'deck-delete': (id: string) => boolean
  'import-bible-file': () => BibleFile[] | null
  'get-bible-list': () => BibleMeta[]
  'save-bible': (bible: BibleData) => true
  'load-bible': (id: string) => BibleData | null
  'bible-update-info': (id: string, patch: BibleInfoPatch) => BibleMeta
  'delete-bible': (id: string) => true

  // Presentation
  'presentation-intent': (intent: Intent) => PresentResult
  'presentation-set-playlist': (items: PlaylistItem[]) => true
  'presentation-get-state': () => PresentationState

  // Outputs
  'get-displays': () => DisplayInfo[]
  'outputs-get': () => OutputsSnapshot
  'outputs-save': (outputs: OutputConfig[]) => OutputsSnapshot
  'outputs-probe-ndi': () => boolean

  // Songs
  'import-song-files': () => SongImportResult | null
  'usage-list': (fromDay: string, toDay: string) => SongUsage[]
  'usage-export': (fromDay: string, toDay: string) => string | null

  // Migration from other programs
  'migration-scan': () => MigrationSource[]
  'migration-dismiss': (sourceIds: string[]) => true
  'migration-run': (request: MigrationRequest) => MigrationResult

  // Media and fonts
  'pick-media-file': (kind: MediaKind) => MediaRecord | null
  'pick-media-files': (kind: MediaKind) => MediaRecord[]
  'get-media': (hash: string) => MediaRecord | null
  'media-list': () => MediaRecord[]
  'media-register-image': (image: { name: string; bytes: Uint8Array }) => MediaRecord
  'pick-pdf': () => PdfPickResult
  'media-delete': (hash: string) => MediaDeleteResult
  'fonts-get': () => CustomFont[]
  'fonts-add-files': () => FontAddResult | null
  'fonts-google-catalog': () => GoogleFontEntry[] | null
  'fonts-add-google': (family: string) => FontAddResult
  'font-delete': (id: string) => CustomFont[]

  // Macros
  'macros-get': () => MacroDef[]
  'macros-save': (macros: MacroDef[]) => MacroDef[]
  'macro-run': (id: string) => PresentResult

  // Remote control
  'remote-command-result': (requestId: number, result: CommandResult) => void
  'remote-start': (port: number) => RemoteServerStatus
  'remote-stop': () => RemoteServerStatus
  'remote-status': () => RemoteServerStatus
  'remote-new-pin': (scope?: RemoteDeviceScope) => RemoteServerStatus
  'remote-set-lan': (lan: boolean) => RemoteServerStatus
  'remote-list-devices': () => RemoteDevice[]
  'remote-revoke-device': (id: string) => RemoteDevice[]
  'remote-revoke-all': () => RemoteDevice[]
  'remote-create-api-key': (name: string) => ApiKeyResult
  'osc-status': () => OscStatus
  'osc-configure': (changes: { enabled?: boolean; port?: number }) => OscStatus
  'control-command': (cmd: string, payload: Record<string, unknown>) => CommandResult
  'camera-access': () => boolean

  // Cloud connection
  'calvesta-status': () => CalvestaStatus
  'calvesta-renderer-ready': () => true
  'calvesta-connect': () => CalvestaStatus
  'calvesta-cancel': () => true
  'calvesta-disconnect': () => CalvestaStatus
  'calvesta-sync': () => CalvestaStatus
  'calvesta-list-plans': () => CalvestaPlanSummary[]
  'calvesta-open-plan': (id: string) => CalvestaOpenResult

  // Updates
  'updater-status': () => UpdaterStatus
  'updater-check': () => UpdaterStatus
  'updater-install': () => boolean
  'updater-whats-new-seen': () => true
  'updater-open-download': () => true
}

/**
 * Each value is the tuple of arguments that a subscriber's callback receives, without Electron's
 * event object; an empty tuple means that the callback is called with nothing. The method name is
 * the key with `on` before it, so `open-settings` becomes `onOpenSettings`. That prefix keeps
 * `calvesta-status` and `updater-status` apart from the requests of the same name:
 * `updaterStatus()` asks once, while `onUpdaterStatus()` subscribes. At run time the methods come
 * from `EVENT_CHANNELS`, so a new key has to be in that list as well. `remote-command` carries a
 * `requestId`, and the request `remote-command-result` takes one beside the result.
 */
export interface Events {
  'presentation-state': [state: PresentationState]
  'outputs-changed': [snapshot: OutputsSnapshot]
  'presentation-window-closed': []
  'macro-audio': [action: MacroAudioAction]
  'remote-command': [command: PresentCommand & { requestId: number }]
  'remote-devices-changed': [status: RemoteServerStatus]
  'library-changed': []
  'calvesta-status': [status: CalvestaStatus]
  'calvesta-deep-link': [event: CalvestaDeepLinkEvent]
  'updater-status': [status: UpdaterStatus]
  'open-settings': [section: string]
}

/**
 * The union of the request names, from which `OperatorApi` derives its methods. Renaming a key
 * therefore renames a method of `window.api`, and the page code that calls the old name no longer
 * compiles.
 */
export type RequestChannel = keyof Requests
/**
 * The union of the event names. It is kept apart from the requests because the two are built
 * differently: a request method returns a promise, while an event method takes a callback and
 * returns the function that ends the subscription.
 */
export type EventChannel = keyof Events

import type { BibleMeta, BibleSelection } from '#core/bible/bible.ts'
import type { CommandResult, RemoteCommand } from '#core/remote/command.ts'
import type { RemoteBook, RemoteRef, RemoteSong } from '#core/remote/library.ts'
import type { RemoteDevice, RemoteDeviceScope } from '#core/remote/server.ts'
import type { PlaylistItem } from '#core/running-order/playlist.ts'
import type { MacroDef } from '#core/show/macro.ts'
import type { PresentationState } from '#core/show/state.ts'

/** All that the LAN server knows of the program. */
export interface RemoteDeps {
  now: () => number

  getState: () => PresentationState
  /** Read again only after the next "items" broadcast. */
  getItems: () => PlaylistItem[]
  onCommand: (command: RemoteCommand) => CommandResult | Promise<CommandResult>

  /** Each slice is read when it is asked for. */
  listSongs: () => Iterable<RemoteSong[]>
  listMacros: () => Pick<MacroDef, 'id' | 'name' | 'color'>[]
  listBibles: () => BibleMeta[]
  bibleSelection: () => BibleSelection
  getBibleBooks: (id: string) => RemoteBook[] | null
  getBibleChapter: (
    id: string,
    book: number,
    chapter: number,
  ) => { bookName: string; verses: string[] } | null
  resolveBibleRef: (id: string, query: string) => RemoteRef | null

  findDevice: (tokenHash: string) => Pick<RemoteDevice, 'id' | 'scope'> | null
  addDevice: (name: string, tokenHash: string, ip: string | null, scope: RemoteDeviceScope) => RemoteDevice
  touchDevice: (id: string, ip: string | null) => void
  onDevicesChanged: () => void

  renderPage: (acceptLanguage: string | undefined) => Buffer
  renderStagePage: (acceptLanguage: string | undefined) => Buffer
  uiFontFile: () => string

  /** Null when the page has not been built. */
  outputPage: () => Promise<string | null>
  /** Paths; null for a file that is not there. */
  outputAsset: (file: string) => string | null
  mediaFile: (hash: string) => string | null
  fontFile: (hash: string) => string | null
}

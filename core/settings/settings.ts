import type { BibleSelection } from '../bible/bible.ts'
import type { UiLocale } from '../locale.ts'
import type { MidiBinding } from '../remote/midi-binding.ts'
import type { StandbySource } from '../running-order/standby.ts'
import type { VideoOnBlack } from '../show/state.ts'
import type { Transition } from '../show/transition.ts'
import type { CopyrightSlides } from '../songs/copyright.ts'
import type { UpdateChannel } from '../updates/updater.ts'
import type { UiLayout } from './ui-layout.ts'

export const UI_THEMES = ['dark', 'light', 'system'] as const
export type UiTheme = (typeof UI_THEMES)[number]

/** As read: every key has its value or its default. A save carries only the keys to change. */
export interface AppSettings {
  remoteEnabled: boolean
  remotePort: number
  remoteLan: boolean
  oscEnabled: boolean
  oscPort: number
  midiBindings: MidiBinding[]
  clickToLive: boolean
  crossItemsOnNext: boolean
  transition: Transition
  videoOnBlack: VideoOnBlack
  /** Read back only when a language was chosen; pass it through `resolveLocale`. */
  locale?: UiLocale
  updateChannel: UpdateChannel
  ccliLicense: string
  copyrightSlides: CopyrightSlides
  uiTheme: UiTheme
  uiLayout: UiLayout
  bibles: BibleSelection
  scriptureReference: boolean
  standby: StandbySource | null
  standbyOnLaunch: boolean
}

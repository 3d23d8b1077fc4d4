import { slots as audio } from './components/audio/slots.ts'
import { slots as bible } from './components/bible/slots.ts'
import { slots as calvesta } from './components/calvesta/slots.ts'
import { slots as deck } from './components/deck/slots.ts'
import { slots as macros } from './components/macros/slots.ts'
import { slots as media } from './components/media/slots.ts'
import { slots as messages } from './components/messages/slots.ts'
import { slots as migration } from './components/migration/slots.ts'
import { slots as outputs } from './components/outputs/slots.ts'
import { slots as props } from './components/props/slots.ts'
import { slots as remote } from './components/remote/slots.ts'
import { slots as runningOrder } from './components/running-order/slots.ts'
import { slots as settings } from './components/settings/slots.ts'
import type { Slots } from './components/shell/slots.ts'
import { slots as songs } from './components/songs/slots.ts'
import { slots as themes } from './components/themes/slots.ts'
import { slots as timers } from './components/timers/slots.ts'
import { slots as updates } from './components/updates/slots.ts'

/** Every area of the window. Where each appears, and in which order, is the window's business. */
export const AREAS: readonly Slots[] = [
  runningOrder,
  songs,
  bible,
  deck,
  media,
  audio,
  props,
  messages,
  timers,
  macros,
  themes,
  outputs,
  calvesta,
  remote,
  settings,
  updates,
  migration,
]

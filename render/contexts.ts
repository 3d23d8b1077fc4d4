import { createContext } from 'react'
import type { VideoPlayback } from '#core/show/snapshot.ts'
import { defaultMediaUrl } from './file-url.ts'

export const MediaUrlContext = createContext(defaultMediaUrl)

/** What the videos under it keep in step with. `SlideStage` fills it. */
export const PlaybackContext = createContext<VideoPlayback | null>(null)

/** Milliseconds to add to the page's clock to get the main process's. */
export const ClockOffsetContext = createContext(0)

/** Whether the page may open cameras. */
export const LiveInputContext = createContext(true)

/** Written over a file that cannot be decoded. Only the operator's page sets it: the audience sees black. */
export const FaultTextsContext = createContext<Record<'image' | 'video', string> | null>(null)

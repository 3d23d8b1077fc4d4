/*
 * Binds each pane name in the shell's `Slots` type to the component that fills it, with this
 * folder's own list as the running order.
 */
import { LibraryDrawer } from '../library/library-drawer.tsx'
import { LivePreview } from '../monitors/live-preview.tsx'
import type { Slots } from '../shell/slots.ts'
import { ShowFlow } from '../slides/show-flow.tsx'
import { SlideGrid } from '../slides/slide-grid.tsx'
import { ServiceList } from './service-list.tsx'

export const slots: Slots = {
  panes: {
    runningOrder: ServiceList,
    slideGrid: SlideGrid,
    showFlow: ShowFlow,
    library: LibraryDrawer,
    monitors: LivePreview,
  },
}

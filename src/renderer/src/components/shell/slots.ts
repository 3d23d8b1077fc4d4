// Where a panel appears. Each area fills its own `slots.ts`; the window gathers them, so no panel imports the root.
import { type ComponentType, createContext, use } from 'react'
import type { LibraryTab, SettingsSection } from '../../store/state.ts'
import type { ConfirmFn } from '../../ui/index.ts'

/** Every view reads the store itself. */
type Views<Place extends string> = Partial<Record<Place, ComponentType>>

export const RAIL_TOOLS = ['outputs', 'calvesta', 'remote'] as const

export interface Slots {
  panes?: Views<'runningOrder' | 'slideGrid' | 'showFlow' | 'library' | 'monitors' | 'themes'>
  librarySections?: Views<LibraryTab>
  settingsSections?: Views<SettingsSection>
  railTools?: Views<(typeof RAIL_TOOLS)[number]>
  headerTool?: ComponentType
  showBarPlayer?: ComponentType
  /**
   * By name, and always mounted: each draws nothing until its flag is set. One that loads its code on demand uses
   * `lazy`; the window keeps the keys away from the show meanwhile.
   */
  overlays?: Record<string, ComponentType>
  /** Subscribes to pushes. Called once, before the first load. */
  connect?: (services: { confirm: ConfirmFn }) => void
}

export function mergeSlots(areas: readonly Slots[]): Slots {
  return areas.reduce(
    (all, area) => ({
      ...all,
      ...area,
      panes: { ...all.panes, ...area.panes },
      librarySections: { ...all.librarySections, ...area.librarySections },
      settingsSections: { ...all.settingsSections, ...area.settingsSections },
      railTools: { ...all.railTools, ...area.railTools },
      overlays: { ...all.overlays, ...area.overlays },
    }),
    {},
  )
}

export const SlotsContext = createContext<Slots>({})

export const useSlots = (): Slots => use(SlotsContext)

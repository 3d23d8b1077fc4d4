import { create } from 'zustand'
import { dropStaleFlash } from './flash.ts'
import { clearScrollGuard } from './reveal.ts'

export type Tab = 'live' | 'service' | 'search'

/** A tap on the open tab is a visit too: the tab starts over from its usual place. */
export const useTab = create(() => ({ tab: 'live' as Tab, visit: 0 }))

export function gotoTab(tab: Tab): void {
  clearScrollGuard()
  dropStaleFlash()
  useTab.setState(({ visit }) => ({ tab, visit: visit + 1 }))
}

import { normalizeUiLayout, type UiLayout } from '#core/settings/ui-layout.ts'
import { persist } from './persist.ts'
import { getState, setState } from './state.ts'

/** A drag saves once, after it has stopped. */
const SAVE_DELAY_MS = 400

let pending: ReturnType<typeof setTimeout> | undefined

function save(): Promise<unknown> {
  clearTimeout(pending)
  pending = undefined
  return window.api.saveSettings({ uiLayout: getState().layout })
}

export function setLayout(sizes: Partial<UiLayout>): void {
  setState(({ layout }) => ({ layout: normalizeUiLayout({ ...layout, ...sizes }) }))
  clearTimeout(pending)
  pending = setTimeout(() => void persist(save()), SAVE_DELAY_MS)
}

/** For the page's end, when nobody is left to tell of a failure. */
export function flushLayoutSave(): void {
  if (pending !== undefined) save().catch(() => {})
}

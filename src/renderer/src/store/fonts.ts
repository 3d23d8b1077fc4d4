import type { CustomFont } from '#core/themes/custom-font.ts'
import { registerCustomFonts } from '#render/fonts/custom-fonts.ts'
import { fontLoadsSettled } from '#render/text/font-readiness.ts'
import { paginateRunningOrder, syncPlaylist } from './publish.ts'
import { getState, setState } from './state.ts'
import { reportFailure } from './toasts.ts'

/**
 * Pages cut with a fallback face would be cut again a moment later, on the projector too. A failed font settles. Cutting
 * them all keeps the page busy, so it waits for `idle`.
 */
export async function themeFontsReady(idle = Promise.resolve()): Promise<void> {
  // Measuring is what asks for the faces. One item of each theme asks for most, and spares the rest a wasted cut.
  const { serviceItems } = getState()
  const samples = new Map(serviceItems.map((item) => [`${item.type} ${item.themeId}`, item]))
  paginateRunningOrder([...samples.values()])
  await Promise.all([fontLoadsSettled(), idle])
  paginateRunningOrder(serviceItems)
  await fontLoadsSettled()
}

export function setCustomFonts(customFonts: CustomFont[]): void {
  const changed = registerCustomFonts(customFonts)
  setState({ customFonts })
  if (changed) void themeFontsReady().then(syncPlaylist)
}

export async function loadFonts(): Promise<void> {
  try {
    setCustomFonts(await window.api.fontsGet())
  } catch (error) {
    reportFailure('Failed to load fonts:', error, 'settings.fontsLoadFailed')
  }
}

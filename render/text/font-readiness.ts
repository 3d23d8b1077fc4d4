/** Settles when the files have arrived or failed; true when a face came of it. */
export type FontLoad = Promise<boolean>

/**
 * By font, what is known of each character. A web font comes in one file for each script,
 * so a font that is ready for "Amen" may still be missing for "Амінь".
 */
const fonts = new Map<string, Map<string, 'ready' | FontLoad>>()

export const FONT_SIZE_RE = /(\d+(?:\.\d+)?)px/

export const pageFonts = (): FontFaceSet | undefined =>
  typeof document === 'undefined' ? undefined : document.fonts

export const forgetFontReadiness = (): void => fonts.clear()

function isFontLoaded(faces: FontFaceSet, font: string, sample: string): boolean {
  try {
    return faces.check(font, sample)
  } catch {
    // Not a valid font: there is nothing to wait for.
    return true
  }
}

const requestFontLoad = (faces: FontFaceSet, font: string, sample: string): FontLoad =>
  faces.load(font, sample).then(
    (loaded) => loaded.length > 0,
    () => false,
  )

/** What the text still waits for in this font, at any size. Starts the loads that are missing. */
export function pendingFontLoads(sizedFont: string, text: string): FontLoad[] {
  const faces = pageFonts()
  if (!faces) return []
  const font = sizedFont.replace(FONT_SIZE_RE, '16px')
  const known = fonts.get(font) ?? new Map<string, 'ready' | FontLoad>()
  fonts.set(font, known)

  const pending = new Set<FontLoad>()
  const unseen = new Set<string>()
  for (const character of text) {
    const state = known.get(character)
    if (!state) unseen.add(character)
    else if (state !== 'ready') pending.add(state)
  }
  if (unseen.size === 0) return [...pending]

  const mark = (state: 'ready' | FontLoad) => unseen.forEach((character) => known.set(character, state))
  const sample = [...unseen].join('')
  if (isFontLoaded(faces, font, sample)) mark('ready')
  else {
    // After a failure the fallback face is the final one.
    const load = requestFontLoad(faces, font, sample).finally(() => mark('ready'))
    mark(load)
    pending.add(load)
  }
  return [...pending]
}

/** Settles once all fonts that were asked for so far have arrived or failed. `document.fonts.ready` waits for a frame too. */
export async function fontLoadsSettled(): Promise<void> {
  const states = [...fonts.values()].flatMap((known) => [...known.values()])
  await Promise.all(states.filter((state) => state !== 'ready'))
}

import type { CustomFont, CustomFontFace } from '#core/themes/custom-font.ts'
import { defaultFontUrl, type FileUrl } from '../file-url.ts'
import { clearFitCache } from '../text/fit-cache.ts'
import { pageFonts } from '../text/font-readiness.ts'
import { resetMeasureCache } from '../text/measure.ts'

const registered = new Map<string, FontFace>()

export const fontWeightDescriptor = ({ weight, weightMax = 0 }: CustomFontFace): string =>
  weightMax > weight ? `${weight} ${weightMax}` : String(weight)

/** Makes these the page's custom fonts. True when that changed anything: then text must be paginated again. */
export function registerCustomFonts(
  fonts: readonly CustomFont[],
  fontUrl: FileUrl = defaultFontUrl,
): boolean {
  const faces = pageFonts()
  if (!faces || typeof FontFace === 'undefined') return false

  const unwanted = new Map(registered)
  let added = false
  for (const { family, faces: files } of fonts) {
    for (const file of files) {
      const key = `${family}|${file.hash}`
      unwanted.delete(key)
      const url = !registered.has(key) && fontUrl(file.hash)
      if (!url) continue
      const face = new FontFace(family, `url("${url}")`, {
        weight: fontWeightDescriptor(file),
        style: file.italic ? 'italic' : 'normal',
        // The default hides the words for up to three seconds while the file is on its way.
        display: 'swap',
      })
      faces.add(face)
      registered.set(key, face)
      added = true
    }
  }
  for (const [key, face] of unwanted) {
    faces.delete(face)
    registered.delete(key)
  }
  if (!added && unwanted.size === 0) return false
  resetMeasureCache()
  clearFitCache()
  return true
}

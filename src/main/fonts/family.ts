// Which family a face goes to, and whether there is room for it.
import { FONT_LIMITS } from '#core/limits.ts'
import { customFontId, type CustomFont, type CustomFontFace } from '#core/themes/custom-font.ts'
import { FALLBACK_FAMILY } from './font-info.ts'

export const sameStyle = (a: CustomFontFace, b: CustomFontFace): boolean =>
  a.weight === b.weight && a.italic === b.italic

/** Names that differ only in case or punctuation are one family. */
export function findFamily(fonts: readonly CustomFont[], family: string): CustomFont | undefined {
  const id = customFontId(family)
  return fonts.find((font) => font.id === id)
}

/** A new face takes the place of an old one of its style, so it fits even into a family that is full. */
export function fitFaces(old: readonly CustomFontFace[], incoming: readonly CustomFontFace[]) {
  let kept = old
  const fitted: CustomFontFace[] = []
  for (const face of incoming) {
    kept = kept.filter((other) => !sameStyle(other, face))
    if (kept.length + fitted.length < FONT_LIMITS.faces) fitted.push(face)
  }
  return { faces: [...kept, ...fitted], stored: fitted.length }
}

/** Files without a name of their own have nothing to do with each other: none may replace another. */
export function familyForFile(fonts: readonly CustomFont[], family: string, face: CustomFontFace): string {
  if (customFontId(family) !== customFontId(FALLBACK_FAMILY)) return family
  const holdsAnother = (name: string) =>
    findFamily(fonts, name)?.faces.some((other) => sameStyle(other, face) && other.hash !== face.hash)
  let name = family
  for (let number = 2; holdsAnother(name); number++) name = `${FALLBACK_FAMILY} ${number}`
  return name
}

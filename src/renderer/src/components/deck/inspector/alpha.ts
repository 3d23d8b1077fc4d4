/** The "#rrggbb" of a colour that may carry two more digits for its alpha. */
export const opaque = (hex: string): string => hex.slice(0, 7)

export const alphaOf = (hex: string): number =>
  hex.length === 9 ? Number.parseInt(hex.slice(7), 16) / 255 : 1

export function withAlpha(hex: string, alpha: number): string {
  const digits = Math.round(Math.max(0, alpha) * 255).toString(16)
  return opaque(hex).toLowerCase() + (alpha >= 1 ? '' : digits.padStart(2, '0'))
}

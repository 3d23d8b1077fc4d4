/*
 * Lists the built-in theme fonts and looks up their CSS stacks by name. Each entry is built once,
 * when the module loads, from a name, a category and whether it has an italic.
 */
import { customFontStack, type FontCategory } from './custom-font.ts'

export interface ThemeFont {
  slug: string
  name: string
  category: FontCategory
  stack: string
  /** An italic face is shipped beside the upright one. */
  italic: boolean
}

function themeFont(name: string, category: FontCategory, italic: boolean): ThemeFont {
  const slug = name.toLowerCase().replaceAll(' ', '-')
  // The variable face comes first, then the plain family and a generic one: "Open Sans" gives
  // "Open Sans Variable", "Open Sans", sans-serif, with the slug "open-sans".
  return { slug, name, category, stack: `"${name} Variable", ${customFontStack(name, category)}`, italic }
}

/** Shipped with every page that draws slides, in the order of every font list. */
export const THEME_FONTS: readonly ThemeFont[] = [
  themeFont('Montserrat', 'sans', true),
  themeFont('Inter', 'sans', true),
  themeFont('Open Sans', 'sans', true),
  themeFont('Nunito', 'sans', true),
  themeFont('Raleway', 'sans', true),
  themeFont('Outfit', 'sans', false),
  themeFont('Josefin Sans', 'sans', true),
  themeFont('Playfair Display', 'serif', true),
  themeFont('Lora', 'serif', true),
  themeFont('Merriweather', 'serif', true),
  themeFont('Source Serif 4', 'serif', true),
  themeFont('EB Garamond', 'serif', true),
  themeFont('Cormorant Garamond', 'serif', true),
  themeFont('Oswald', 'display', false),
  themeFont('Dancing Script', 'script', false),
]

/**
 * The name must match exactly, including case. An unknown one throws instead of falling back, so a
 * caller with a stored name has to check it first.
 */
export function themeFontStack(name: string): string {
  const font = THEME_FONTS.find((entry) => entry.name === name)
  if (!font) throw new Error(`Unknown theme font: ${name}`)
  return font.stack
}

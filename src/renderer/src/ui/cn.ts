import { type ClassValue, clsx } from 'clsx'
import { extendTailwindMerge } from 'tailwind-merge'

// Without the theme's own scales, text-caption would be taken for a colour.
const merge = extendTailwindMerge({
  extend: {
    theme: {
      radius: ['inner', 'field', 'cta', 'card', 'hero'],
      text: ['micro', '2xs', 'caption', 'body', 'title', 'heading', 'display'],
      font: ['sans', 'display', 'brand', 'mono'],
      shadow: ['xs', 'soft', 'lift', 'float'],
    },
  },
})

/** Joins classes; of two that set the same property the later wins. A text size drops an earlier line height. */
export const cn = (...values: ClassValue[]): string => merge(clsx(values))

/*
 * Lays out the whole gallery: a header with the theme switch above three columns of sample groups.
 * The theme is the only state here, and it reaches the samples through an attribute on the root
 * element rather than through props.
 */
import { useLayoutEffect, useState } from 'react'
import { PRODUCT_NAME } from '#core/brand/product.ts'
import { BrandMark, Segmented } from '../src/ui/index.ts'
import { Commands } from './commands.tsx'
import { Choices, Fields } from './fields.tsx'
import { Glyphs, Marks, Typefaces } from './marks.tsx'
import { Notices, Panels } from './notices.tsx'
import { Overlays } from './overlays.tsx'
import { Column } from './sheet.tsx'

const THEMES = [
  { value: 'dark', label: 'Dark', icon: 'moon' },
  { value: 'light', label: 'Light', icon: 'sun' },
] as const

/**
 * `initialTheme` is read on the first render only; a later change of the prop does not switch the
 * theme.
 */
export function Gallery({ initialTheme }: { initialTheme: 'dark' | 'light' }) {
  const [theme, setTheme] = useState(initialTheme)
  // A layout effect runs before the browser paints, so the first frame already has the right
  // theme. The attribute stays on the document after unmounting.
  useLayoutEffect(() => {
    document.documentElement.dataset.theme = theme
  }, [theme])

  return (
    <div className="flex h-screen flex-col">
      <header className="flex h-11 shrink-0 items-center gap-3 px-6">
        <BrandMark size={22} />
        <h1 className="flex-1 font-brand font-bold uppercase">{PRODUCT_NAME}</h1>
        <Segmented size="sm" ariaLabel="Theme" value={theme} options={THEMES} onChange={setTheme} />
      </header>
      <main className="grid flex-1 grid-cols-[repeat(auto-fit,minmax(280px,1fr))] gap-8 overflow-y-auto bg-surface p-6">
        <Column>
          <Commands />
          <Marks />
          <Typefaces />
          <Notices />
        </Column>
        <Column>
          <Fields />
          <Choices />
        </Column>
        <Column>
          <Overlays />
          <Panels />
          <Glyphs />
        </Column>
      </main>
    </div>
  )
}

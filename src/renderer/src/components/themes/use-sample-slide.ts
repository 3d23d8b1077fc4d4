/*
 * Builds the translated sample slide, in one language or two, with a reference if the store's
 * setting asks for it.
 */
import { useMemo } from 'react'
import { compact } from '#core/parse.ts'
import type { Slide } from '#core/slide.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'

/** The verse that every preview of a theme shows. */
export function useSampleSlide(bilingual = false): Slide {
  const t = useT()
  const withReference = useStore((state) => state.scriptureReference)
  // The slide keeps its identity until the language, the choice or the setting changes. Memoised
  // cards depend on this, since a new object each time would redraw them all.
  return useMemo(() => {
    const label = t('themeEditor.sampleLabel')
    const lines = [t('themeEditor.sampleLine1'), t('themeEditor.sampleLine2')]
    const secondary = bilingual ? t('themeEditor.sampleSecondaryLabel') : undefined
    return compact({
      id: bilingual ? 'theme-sample-bilingual' : 'theme-sample',
      label,
      lines,
      secondaryLines: bilingual
        ? [t('themeEditor.sampleSecondary1'), t('themeEditor.sampleSecondary2')]
        : undefined,
      reference: withReference ? compact({ primary: label, secondary }) : undefined,
    })
  }, [t, bilingual, withReference])
}

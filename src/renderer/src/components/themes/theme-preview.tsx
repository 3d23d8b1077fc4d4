/*
 * Shows the draft on a sample slide in the output's aspect ratio, with a switch between one
 * language and two. The parent owns that choice, as a tab of the editor can change it too.
 */
import type { PresentationTheme } from '#core/themes/theme.ts'
import { SlideStage } from '#render/slide-stage/slide-stage.tsx'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { Segmented } from '../../ui/index.ts'
import { ratioLabel } from './theme-draft.ts'
import { useSampleSlide } from './use-sample-slide.ts'

/**
 * The tallest, in pixels, that a portrait picture may become.
 */
const PORTRAIT_HEIGHT = 420

interface ThemePreviewProps {
  theme: PresentationTheme
  bilingual: boolean
  onBilingual: (bilingual: boolean) => void
}

export function ThemePreview({ theme, bilingual, onBilingual }: ThemePreviewProps) {
  const t = useT()
  const ratio = useStore((state) => state.outputAspectRatio)
  const sample = useSampleSlide(bilingual)
  // Portrait is limited through its width: a ratio of 0.5625 gives 420 × 0.5625 = 236.25, so
  // "236px". Landscape and square may fill the column. The style below also caps the width at
  // `--tallest` times the ratio, which keeps the height within `--tallest`. At 44vh in a window
  // 900px high that is 396px, or about 704px wide at 16:9.
  const widest = ratio < 1 ? `${Math.round(PORTRAIT_HEIGHT * ratio)}px` : '100%'
  return (
    <div className="flex shrink-0 flex-col gap-1.5 border-b px-3 py-2 @min-[640px]:w-[clamp(260px,40%,320px)] @min-[640px]:border-b-0 @min-[640px]:border-l">
      <div className="flex flex-wrap items-center justify-between gap-x-2 gap-y-1.5">
        <h3 className="eyebrow">{t('themeEditor.preview')}</h3>
        <Segmented
          size="sm"
          ariaLabel={t('themeEditor.sample')}
          value={bilingual ? 'bilingual' : 'single'}
          options={[
            { value: 'single', label: t('themeEditor.sampleSingle') },
            { value: 'bilingual', label: t('themeEditor.sampleBilingual') },
          ]}
          onChange={(choice) => onBilingual(choice === 'bilingual')}
        />
      </div>
      <SlideStage
        slide={sample}
        theme={theme}
        aspectRatio={ratio}
        label={sample.label}
        // In a low window the controls need the room more than the picture does.
        style={{ maxWidth: `min(${widest}, var(--tallest) * ${ratio})` }}
        className="mx-auto [--tallest:23vh] @min-[640px]:[--tallest:44vh] rounded-field ring-1 ring-line-strong"
      />
      <p className="text-center text-2xs text-ink-4">
        {t('themeEditor.aspect', { ratio: ratioLabel(ratio) })}
      </p>
    </div>
  )
}

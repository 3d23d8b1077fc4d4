/*
 * Shows the cued slide in a large dialog, drawn with the theme of its item and in the aspect ratio
 * of the output. The dialog is open only while the store's flag is set and the cue leads to a
 * slide. If the flag is set without a slide, the effect takes it back.
 */
import { useEffect } from 'react'
import { findItem, resolveSlide } from '#core/show/refs.ts'
import { SlideStage } from '#render/slide-stage/slide-stage.tsx'
import { useT } from '../../i18n.tsx'
import { closeSlidePreview } from '../../store/panels.ts'
import { type StoreState, useStore } from '../../store/state.ts'
import { Modal } from '../../ui/index.ts'
import { themeForItem } from '../../utils/library/build-playlist.ts'

/**
 * Gives null while the dialog is closed, so the selectors below do not follow the cue then.
 */
const shownCue = ({ slidePreviewOpen, presentation }: StoreState) =>
  slidePreviewOpen ? presentation.preview : null

/** The cued slide, large enough to read before it is taken. */
export function SlidePreviewModal() {
  const t = useT()
  const open = useStore((state) => state.slidePreviewOpen)
  const item = useStore((state) => findItem(state, shownCue(state)))
  const slide = useStore((state) => resolveSlide(state, shownCue(state)))
  const theme = useStore((state) => item && themeForItem(item, state.presentationThemes, state.activeThemeId))
  const aspectRatio = useStore((state) => state.outputAspectRatio)

  // Else a later cue would open the dialog by itself.
  useEffect(() => {
    if (open && !slide) closeSlidePreview()
  }, [open, slide])

  // The width limit is really a limit on height. In a window 1060 high with a ratio of 1.5, the
  // width stops at 900 * 1.5 = 1350, which keeps the slide at most 900 high.
  return (
    <Modal
      open={slide !== null}
      onClose={closeSlidePreview}
      size="xl"
      icon="eye"
      title={slide?.label || t('shell.slidePreview')}
      description={item?.title}
    >
      <div
        style={{ maxWidth: `calc((100vh - 160px) * ${aspectRatio})` }}
        className="mx-auto overflow-hidden rounded-cta bg-projector-black ring ring-line"
      >
        <SlideStage
          mode="preview"
          slide={slide}
          theme={theme}
          itemType={item?.type}
          aspectRatio={aspectRatio}
        />
      </div>
    </Modal>
  )
}

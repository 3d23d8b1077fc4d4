import { memo } from 'react'
import { SlideStage, type SlideStageProps } from '#render/slide-stage/slide-stage.tsx'

type ThumbnailProps = Pick<SlideStageProps, 'slide' | 'theme' | 'itemType' | 'aspectRatio' | 'frameKey'>

/** A still of one page, as wide as its parent. Fitting its text is costly: mount it only when `useNearView` says so. */
export const Thumbnail = memo(function Thumbnail(props: ThumbnailProps) {
  return <SlideStage mode="thumbnail" {...props} />
})

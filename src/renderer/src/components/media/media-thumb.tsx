/*
 * Draws the 16:9 thumbnail of a library file from its hash. A reported fault wins over everything
 * else and shows a warning; a missing address shows the icon of the kind; otherwise a video frame
 * or a photo appears. The fault is also put on the outer element as a data attribute, so that
 * neighbouring elements can react to it through CSS.
 */
import { type ComponentProps, useEffect, useRef, useState } from 'react'
import { useVideoFault } from '#render/views/media-fault.tsx'
import { useT } from '../../i18n.tsx'
import { cn, Icon } from '../../ui/index.ts'
import { mediaUrl, releasePlayer } from '../../utils/library/media.ts'

export type PictureKind = 'image' | 'video'

const COVER = 'absolute inset-0 size-full object-cover'

/** A page may have only so many players, and the music and the monitors need theirs. */
function VideoFrame({ src, ...props }: ComponentProps<'video'> & { src: string }) {
  const ref = useRef<HTMLVideoElement>(null)
  // The address is set here and not as a prop, so that setting and releasing stay paired: a new
  // `src` or an unmount first releases the player.
  useEffect(() => {
    const video = ref.current
    if (!video) return
    // Many videos begin with black.
    video.src = `${src}#t=0.5`
    return () => releasePlayer(video)
  }, [src])
  return (
    <video ref={ref} crossOrigin="anonymous" muted playsInline preload="metadata" tabIndex={-1} {...props} />
  )
}

/** Hidden until it is whole: a half-loaded photograph is decoded anew for every frame, and the window waits for that. */
function Photo({ alt, ...props }: ComponentProps<'img'>) {
  // Belongs to one address. The thumbnail keys the photo by its `src`, so another file starts
  // hidden again instead of inheriting true.
  const [loaded, setLoaded] = useState(false)
  return (
    <img
      alt={alt}
      loading="lazy"
      decoding="async"
      draggable={false}
      onLoad={() => setLoaded(true)}
      className={cn(COVER, !loaded && 'invisible')}
      {...props}
    />
  )
}

interface MediaThumbProps {
  kind: PictureKind
  hash: string | null | undefined
  alt?: string
  className?: string
}

export function MediaThumb({ kind, hash, alt = '', className }: MediaThumbProps) {
  const t = useT()
  const src = mediaUrl(hash)
  // Covers photos too, despite the name: the image uses its `onError`, while the video takes the
  // whole of `watch`.
  const { faulty, watch } = useVideoFault(src)

  function content() {
    // Checked first, because a broken file still has an address and would otherwise be tried
    // again.
    if (faulty) {
      const fault = t(kind === 'video' ? 'video.cannotPlay' : 'media.cannotShow')
      return (
        <span title={fault} className="flex flex-col items-center gap-1 px-2 text-warning-ink">
          <Icon name="alert" size={18} />
          <span className="text-center text-2xs @max-[8rem]:sr-only">{fault}</span>
        </span>
      )
    }
    if (!src) return <Icon name={kind} size={20} />
    if (kind === 'video') return <VideoFrame src={src} className={COVER} {...watch} />
    return <Photo key={src} src={src} alt={alt} onError={watch.onError} />
  }

  return (
    <span
      data-faulty={faulty || undefined}
      className={cn(
        'peer @container relative grid aspect-video place-items-center overflow-hidden bg-well text-ink-4',
        className,
      )}
    >
      {content()}
    </span>
  )
}

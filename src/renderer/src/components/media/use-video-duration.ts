/*
 * Finds a video's length by loading its metadata into an element that is never attached to the
 * page, and lets go of that element when the hash changes or the component unmounts.
 */
import { useEffect, useState } from 'react'
import { mediaUrl, releasePlayer } from '../../utils/library/media.ts'

/** In milliseconds, from the file's metadata; null until that has loaded. */
export function useVideoDuration(hash: string): number | null {
  const [known, setKnown] = useState<{ hash: string; ms: number }>()
  useEffect(() => {
    const probe = Object.assign(document.createElement('video'), {
      crossOrigin: 'anonymous',
      muted: true,
      preload: 'metadata',
    })
    const read = () => {
      if (Number.isFinite(probe.duration) && probe.duration > 0) setKnown({ hash, ms: probe.duration * 1000 })
    }
    probe.addEventListener('loadedmetadata', read)
    probe.src = mediaUrl(hash)
    return () => {
      probe.removeEventListener('loadedmetadata', read)
      releasePlayer(probe)
    }
  }, [hash])
  // Just after a change of hash the state still holds the previous video's length, which must not
  // pass for the new one's.
  return known?.hash === hash ? known.ms : null
}

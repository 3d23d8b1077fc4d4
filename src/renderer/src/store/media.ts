import { setState } from './state.ts'
import { reportFailure } from './toasts.ts'

export async function loadMedia(): Promise<void> {
  setState({ mediaLoading: true })
  try {
    setState({ mediaItems: await window.api.mediaList(), mediaLoading: false })
  } catch (error) {
    setState({ mediaLoading: false })
    reportFailure('Failed to load the media library:', error, 'media.loadFailed')
  }
}

/** The caller words the outcome. */
export async function deleteMedia(hash: string): Promise<'ok' | 'in-use' | 'error'> {
  try {
    const result = await window.api.mediaDelete(hash)
    if (!result.ok) return result.reason === 'in-use' ? 'in-use' : 'error'
    setState(({ mediaItems }) => ({ mediaItems: mediaItems.filter((record) => record.hash !== hash) }))
    return 'ok'
  } catch (error) {
    console.error('Failed to delete media:', error)
    return 'error'
  }
}

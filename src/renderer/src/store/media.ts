/*
 * Mirrors the media library in the store: the whole list is fetched on load and after a pick,
 * while a deletion just drops its record. Failures end here as a toast or a return value, so
 * callers need no catch.
 */
import type { MediaRecord } from '#core/library/media.ts'
import type { MessageKey } from '#i18n/index.ts'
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

/** Asks for one file and copies it into the library. Null when none was chosen, or after saying `failed`. */
export async function pickMedia(
  kind: MediaRecord['kind'],
  failed: MessageKey = 'themeEditor.pickFailed',
): Promise<MediaRecord | null> {
  try {
    const record = await window.api.pickMediaFile(kind)
    // Not awaited: the caller gets its record before `mediaItems` holds it.
    if (record) void loadMedia()
    return record
  } catch (error) {
    reportFailure('Media pick failed:', error, failed)
    return null
  }
}

/** The caller words the outcome. */
export async function deleteMedia(hash: string): Promise<'ok' | 'in-use' | 'error'> {
  try {
    const result = await window.api.mediaDelete(hash)
    // 'in-use' is kept apart so that the caller can explain it; other refusals become 'error', as
    // does a failed call.
    if (!result.ok) return result.reason === 'in-use' ? 'in-use' : 'error'
    setState(({ mediaItems }) => ({ mediaItems: mediaItems.filter((record) => record.hash !== hash) }))
    return 'ok'
  } catch (error) {
    console.error('Failed to delete media:', error)
    return 'error'
  }
}

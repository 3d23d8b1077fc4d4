export const MEDIA_KINDS = ['image', 'video', 'audio'] as const
export type MediaKind = (typeof MEDIA_KINDS)[number]

/** A file of the media library, named by the SHA-256 of its content. */
export interface MediaRecord {
  hash: string
  ext: string
  kind: MediaKind
  originalName: string
  size: number
  createdAt: string
}

export type MediaDeleteResult = { ok: true } | { ok: false; reason: 'not-found' | 'in-use' }

/** Null when the dialog was cancelled. */
export type PdfPickResult = { name: string; data: Uint8Array } | { error: 'too-large' | 'not-pdf' } | null

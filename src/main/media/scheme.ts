/*
 * Announces the media scheme to Electron and later answers its requests with files from the
 * registry or from a font lookup. The two steps are separate because a handler can only be
 * installed once the application is ready.
 */
import { protocol } from 'electron'
import { answerMediaRequest, type FileLookup } from './answer-request.ts'
import type { MediaRegistry } from './registry.ts'
import { MEDIA_SCHEME } from './urls.ts'

/** Only works before the application is ready. */
export function registerMediaScheme(): void {
  protocol.registerSchemesAsPrivileged([
    {
      scheme: MEDIA_SCHEME,
      privileges: { standard: true, secure: true, supportFetchAPI: true, stream: true, corsEnabled: true },
    },
  ])
}

export function handleMediaProtocol(registry: MediaRegistry, fontFile: FileLookup): void {
  // Wrapped in a function, so that `resolve` keeps its registry as `this`.
  const files = { mediaFile: (hash: string) => registry.resolve(hash), fontFile }
  protocol.handle(MEDIA_SCHEME, (request) => answerMediaRequest(request, files))
}

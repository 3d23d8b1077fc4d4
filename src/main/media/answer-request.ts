import { fileResponse, notFound, textResponse } from './file-response.ts'
import { parseFontUrl, parseMediaUrl } from './urls.ts'

/** From a hash to the stored file, or null. */
export type FileLookup = (hash: string) => string | null

export interface LibraryFiles {
  mediaFile: FileLookup
  fontFile: FileLookup
}

async function answer({ method, url, headers }: Request, files: LibraryFiles): Promise<Response> {
  if (method !== 'GET' && method !== 'HEAD') return textResponse(405, 'Method not allowed')
  const serve = (file: string | null, range: string | null) =>
    file ? fileResponse(file, method, range) : notFound()

  const fontHash = parseFontUrl(url)
  if (fontHash) return serve(files.fontFile(fontHash), null)
  const mediaHash = parseMediaUrl(url)
  if (mediaHash) return serve(files.mediaFile(mediaHash), headers.get('Range'))
  return textResponse(400, 'Bad request')
}

export async function answerMediaRequest(request: Request, files: LibraryFiles): Promise<Response> {
  const response = await answer(request, files)
  // The pages come from file://, and load fonts, videos and audio in cross-origin mode.
  response.headers.set('Access-Control-Allow-Origin', '*')
  return response
}

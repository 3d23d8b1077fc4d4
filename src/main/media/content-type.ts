/**
 * Finds the content type for a path by its extension, from a table that lists the extensions under
 * each type. Files of an unknown type are served as plain bytes.
 */
const EXTENSIONS_BY_TYPE = {
  'text/javascript; charset=utf-8': ['js'],
  'text/css; charset=utf-8': ['css'],
  'font/woff2': ['woff2'],
  'font/woff': ['woff'],
  'font/ttf': ['ttf'],
  'font/otf': ['otf'],
  'image/png': ['png'],
  'image/jpeg': ['jpg', 'jpeg'],
  'image/gif': ['gif'],
  'image/webp': ['webp'],
  'image/svg+xml': ['svg'],
  'image/bmp': ['bmp'],
  'image/avif': ['avif'],
  'video/mp4': ['mp4', 'm4v'],
  'video/quicktime': ['mov'],
  'video/webm': ['webm'],
  'video/x-matroska': ['mkv'],
  'video/ogg': ['ogv'],
  'video/x-msvideo': ['avi'],
  'audio/mpeg': ['mp3'],
  'audio/mp4': ['m4a'],
  'audio/aac': ['aac'],
  'audio/wav': ['wav'],
  'audio/ogg': ['ogg', 'oga', 'opus'],
  'audio/flac': ['flac'],
}

export function contentTypeFor(path: string): string {
  // The extension must end the path, so "A.WAV" gives "wav" and "a.b/c" gives an empty text, which
  // no list holds.
  const ext = /\.([A-Za-z0-9]+)$/.exec(path)?.[1]?.toLowerCase() ?? ''
  const entry = Object.entries(EXTENSIONS_BY_TYPE).find(([, extensions]) => extensions.includes(ext))
  return entry?.[0] ?? 'application/octet-stream'
}

const MAX_THEME_CHARS = 60
export const MAX_THEMES = 30

/** The last three are PowerPoint's and Word's breaks within a paragraph. */
export const splitLines = (text: string): string[] => text.split(/\r\n|[\r\n\v\u2028\u2029]/)

/** Trimmed, and without the empty ones. */
export const filled = (pieces: readonly string[]): string[] =>
  pieces.map((piece) => piece.trim()).filter(Boolean)

/** By hand: a pattern anchored at the end takes seconds over a long run of blanks inside the line. */
export function withoutEndBlanks(line: string): string {
  let end = line.length
  while (line[end - 1] === ' ' || line[end - 1] === '\t') end--
  return line.slice(0, end)
}

export function cleanLine(value: unknown): string | undefined {
  if (typeof value !== 'string' && typeof value !== 'number' && typeof value !== 'boolean') return undefined
  const line = String(value).replace(/[ \t]+/g, ' ')
  return line.trim() || undefined
}

/** Blocks end up parted by exactly one blank line. */
export function cleanText(text: string): string {
  return splitLines(text)
    .map(withoutEndBlanks)
    .join('\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim()
}

export const digitsOnly = (value: unknown): string | undefined =>
  cleanLine(value)?.replace(/\D/g, '') || undefined

export function themeList(text = ''): string[] {
  const themes = filled(text.split(/[;,/|]+/)).filter((theme) => theme.length <= MAX_THEME_CHARS)
  return [...new Set(themes)].slice(0, MAX_THEMES)
}

function splitFileName(name: string): [stem: string, extension: string] {
  const base = name.slice(Math.max(name.lastIndexOf('/'), name.lastIndexOf('\\')) + 1)
  const dot = base.lastIndexOf('.')
  return dot > 0 ? [base.slice(0, dot), base.slice(dot + 1)] : [base, '']
}

export const titleFromFileName = (name: string): string => splitFileName(name)[0].replace(/_+/g, ' ').trim()

export const fileExtension = (name: string): string => splitFileName(name)[1].toLowerCase()

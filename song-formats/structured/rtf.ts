const SKIPPED_GROUP =
  /\\(\*|(fonttbl|colortbl|stylesheet|info|pict|object|themedata|colorschememapping|latentstyles|datastore|generator|listtable|listoverridetable|rsidtbl|xmlnstbl|expandedcolortbl)(?![a-z]))/iy

/** A byte, a control word with its number, an escaped character, a brace or "?", or a run of text. */
const TOKEN = /\\'(.{0,2})|\\([a-z]+)(-?\d+)? ?|\\(.?)|[{}?]|[^\\{}?]+/gis

const WORD_TEXTS = new Map([
  ['par', '\n'],
  ['line', '\n'],
  ['sect', '\n'],
  ['tab', ' '],
  ['lquote', '‘'],
  ['rquote', '’'],
  ['ldblquote', '“'],
  ['rdblquote', '”'],
  ['endash', '–'],
  ['emdash', '—'],
])

const ESCAPE_TEXTS: Record<string, string> = { '\r': '\n', '\n': '\n', '~': ' ' }

const windows1252 = new TextDecoder('windows-1252')

const byteText = (hex: string) =>
  /^[\da-f]{2}$/i.test(hex) ? windows1252.decode(Uint8Array.of(parseInt(hex, 16))) : ''

/** `fromCharCode` wraps a negative code as RTF does. macOS writes a soft break as a line separator. */
const unicodeText = (code: number) => String.fromCharCode(code).replace(/[\u2028\u2029]/, '\n')

export function rtfToText(rtf: string): string {
  if (!rtf.trimStart().startsWith('{\\rtf')) return rtf
  /** `standIns`: how many characters follow each Unicode character for readers that do not know it. */
  let group = { skipped: false, standIns: 1 }
  const outerGroups: (typeof group)[] = []
  let standInsLeft = 0
  let text = ''

  for (const { 0: token, 1: hex, 2: rawWord, 3: number, 4: escaped, index } of rtf.matchAll(TOKEN)) {
    if (standInsLeft > 0 && (token === '?' || hex !== undefined)) {
      standInsLeft--
      continue
    }
    standInsLeft = 0
    const word = rawWord?.toLowerCase()

    if (token === '{') {
      outerGroups.push(group)
      SKIPPED_GROUP.lastIndex = index + 1
      group = { ...group, skipped: group.skipped || SKIPPED_GROUP.test(rtf) }
    } else if (token === '}') group = outerGroups.pop() ?? group
    else if (group.skipped) continue
    else if (hex !== undefined) text += byteText(hex)
    else if (escaped !== undefined) text += ESCAPE_TEXTS[escaped] ?? escaped
    else if (word === undefined) text += token.replace(/[\r\n]/g, '')
    else if (word === 'uc' && number) group.standIns = Number(number)
    else if (word === 'u' && number) {
      text += unicodeText(Number(number))
      standInsLeft = group.standIns
    } else text += WORD_TEXTS.get(word) ?? ''
  }
  return text
}

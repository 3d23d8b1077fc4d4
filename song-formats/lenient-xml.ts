// For markup that is scanned instead of parsed, because the programs that write it do not keep it well formed.

const NAMED_REFERENCES: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" }

/** A reference that names nothing stays as it is written. */
export function unescapeXml(text: string): string {
  return text.replace(/&(amp|lt|gt|quot|apos|#\d+|#x[\da-f]+);/gi, (reference, body: string) => {
    if (!body.startsWith('#')) return NAMED_REFERENCES[body.toLowerCase()] ?? reference
    const code = Number(`0${body.slice(1)}`)
    return code >= 1 && code <= 0x10_ffff ? String.fromCodePoint(code) : reference
  })
}

/** The first value in double quotes of an attribute among those of one tag. */
export function attributeOf(attributes: string, name: string): string | undefined {
  for (const [, found, value = ''] of attributes.matchAll(/(?<![\w:-])([\w:-]+)="([^"]*)"/g)) {
    if (found === name) return unescapeXml(value)
  }
  return undefined
}

export interface Tag {
  /** With a "/" in front for an end tag. */
  name: string
  attributes: string
  /** What stands between this tag and the next. */
  text: string
}

/** In document order, without comments and declarations. A ">" inside quotes does not end a tag. */
export function* scanTags(markup: string): Generator<Tag, undefined> {
  const pattern = /<!--.*?(?:-->|$)|<(\/?[a-z_][\w.:-]*)(?![\w.:-])([^<>"]*(?:"[^"<]*"[^<>"]*)*)>([^<]*)/gis
  for (const [, name, attributes = '', text = ''] of markup.matchAll(pattern)) {
    if (name) yield { name, attributes, text }
  }
}

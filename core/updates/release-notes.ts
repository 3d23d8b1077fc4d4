// Release notes are a small subset of Markdown. They come from the network, so they only ever become text.

export interface NotesSpan {
  text: string
  /**
   * Absent, not false, on plain text.
   */
  bold?: true
}

export type NotesBlock =
  | { kind: 'heading'; level: 2 | 3; spans: NotesSpan[] }
  | { kind: 'list'; items: NotesSpan[][] }
  | { kind: 'paragraph'; spans: NotesSpan[] }

export const RELEASE_NOTES_MAX = 20_000
const MAX_BLOCKS = 200

/**
 * Lines are parted at CR and LF alone, so one may still hold another line separator, which the dot
 * matches only with the "s" flag.
 */
const HEADING_RE = /^(#{1,6})\s+(.*)$/s
const ITEM_RE = /^\s*[-*+]\s(.*)$/s
const CODE_RE = /`([^`]*)`/g

/** A feed reports one text, or a list with an entry for each version. */
export function normalizeReleaseNotes(notes: unknown): string | undefined {
  const texts = Array.isArray(notes) ? notes.map((entry: { note?: unknown } | null) => entry?.note) : [notes]
  const joined = texts.filter((text): text is string => typeof text === 'string' && text !== '').join('\n\n')
  // Trimming comes before the cut, so outer blanks do not use up the limit. Blank notes end as
  // undefined.
  return joined.trim().slice(0, RELEASE_NOTES_MAX) || undefined
}

// These two scan by hand: a pattern would search to the end of the text again from every unclosed "[" or "<".
function linksToLabels(text: string): string {
  // Everything before "done" has been copied or dropped. The search never goes back, so the work
  // stays in proportion to the text.
  let result = ''
  let done = 0
  let open = text.indexOf('[')
  while (open >= 0) {
    let end = text.indexOf(']', open)
    if (end < 0) break
    // Brackets without a "(" right after them, as in "[c]", stay as written.
    if (text[end + 1] === '(') {
      const label = text.slice(open + 1, end)
      end = text.indexOf(')', end)
      if (end < 0) break
      // For an image the "!" before the bracket goes too: "![b](v)" leaves "b".
      result += text.slice(done, text[open - 1] === '!' ? open - 1 : open) + label
      done = end + 1
    }
    open = text.indexOf('[', end)
  }
  return result + text.slice(done)
}

function withoutTags(text: string): string {
  let result = ''
  let done = 0
  for (let open = text.indexOf('<'); open >= 0; open = text.indexOf('<', done)) {
    const end = text.indexOf('>', open)
    // An unclosed "<", as in "1 < 2", is plain text, and so is all that follows.
    if (end < 0) break
    result += text.slice(done, open)
    done = end + 1
  }
  return result + text.slice(done)
}

export function parseNotesSpans(source: string): NotesSpan[] {
  const spans: NotesSpan[] = []
  // Links and code marks go before the tags, so a tag inside code is removed as well. After the
  // split the pieces with an odd index stood behind an opening "**": "a**b**c" gives a, b, c with
  // b bold.
  const pieces = withoutTags(linksToLabels(source).replace(CODE_RE, '$1')).split('**')
  for (const [index, text] of pieces.entries()) {
    if (!text) continue
    const bold = index % 2 === 1
    const last = spans.at(-1)
    // Skipped empty pieces can bring two spans of one style together; they are merged.
    if (last && Boolean(last.bold) === bold) last.text += text
    else spans.push(bold ? { text, bold } : { text })
  }
  return spans
}

export function parseReleaseNotes(markdown: string): NotesBlock[] {
  const blocks: NotesBlock[] = []
  let paragraph: string[] = []
  let items: string[] = []

  function add(block: NotesBlock): void {
    if (block.kind === 'list' || block.spans.length > 0) blocks.push(block)
  }

  function close(): void {
    // Lines are gathered in one of the two at a time, as the loop closes one before it fills the
    // other.
    if (paragraph.length > 0) add({ kind: 'paragraph', spans: parseNotesSpans(paragraph.join(' ')) })
    else if (items.length > 0) add({ kind: 'list', items: items.map(parseNotesSpans) })
    else return
    paragraph = []
    items = []
  }

  for (const line of markdown.split(/\r\n?|\n/)) {
    // One line can add two blocks, an open paragraph and a heading, and the last close can add
    // another; hence the slice at the end.
    if (blocks.length >= MAX_BLOCKS) break
    const trimmed = line.trim()
    if (!trimmed) {
      close()
      continue
    }
    const heading = HEADING_RE.exec(trimmed)
    // Matched on the untrimmed line, since "- " would lose the blank that makes it an empty item.
    const item = ITEM_RE.exec(line)
    if (heading) {
      close()
      add({ kind: 'heading', level: heading[1]!.length <= 2 ? 2 : 3, spans: parseNotesSpans(heading[2]!) })
    } else if (item) {
      if (paragraph.length > 0) close()
      items.push(item[1]!.trim())
    } else if (items.length > 0 && /^\s/.test(line)) items[items.length - 1] += ` ${trimmed}`
    else {
      if (items.length > 0) close()
      paragraph.push(trimmed)
    }
  }
  close()
  return blocks.slice(0, MAX_BLOCKS)
}

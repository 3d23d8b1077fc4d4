/*
 * Parses release notes once per text and draws them as headings, paragraphs and lists. Each block
 * passes its spans to the same helper, and text reaches the page as React children, not as HTML.
 */
import { useMemo } from 'react'
import { type NotesBlock, type NotesSpan, parseReleaseNotes } from '#core/updates/release-notes.ts'
import { cn } from '../../ui/index.ts'

function Spans({ spans }: { spans: NotesSpan[] }) {
  // Index keys suffice here because spans are only redrawn from the parsed text and hold no state
  // of their own.
  return spans.map(({ text, bold }, index) =>
    bold ? (
      <strong key={index} className="font-semibold text-ink">
        {text}
      </strong>
    ) : (
      text
    ),
  )
}

function Block({ block }: { block: NotesBlock }) {
  if (block.kind === 'list') {
    return (
      <ul className="flex list-disc flex-col gap-1 pl-4.5 marker:text-ink-4">
        {block.items.map((spans, index) => (
          <li key={index}>
            <Spans spans={spans} />
          </li>
        ))}
      </ul>
    )
  }
  const text = <Spans spans={block.spans} />
  if (block.kind === 'paragraph') return <p>{text}</p>
  // Headings are moved down one rank: level 2 becomes h3, and any other level becomes h4.
  if (block.level === 2) return <h3 className="font-display text-title font-semibold text-ink">{text}</h3>
  return <h4 className="font-semibold text-ink not-first:mt-1">{text}</h4>
}

/** Notes are written in English only. */
export function ReleaseNotes({ markdown, className }: { markdown: string; className?: string }) {
  const blocks = useMemo(() => parseReleaseNotes(markdown), [markdown])
  return (
    <div
      lang="en"
      className={cn('flex flex-col gap-2.5 text-body wrap-break-word text-ink-2 select-text', className)}
    >
      {blocks.map((block, index) => (
        <Block key={index} block={block} />
      ))}
    </div>
  )
}

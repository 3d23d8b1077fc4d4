/*
 * Turns an output's status into a short text and a tone, and shows both as a badge. Being on air
 * is checked first, then the absence of an issue, then the issue itself.
 */
import type { OutputIssue, OutputStatus } from '#core/outputs/status.ts'
import { type MessageKey, type Translator, useT } from '../../i18n.tsx'
import { Badge, type Tone } from '../../ui/index.ts'

/**
 * The `Record` type makes a new issue without a text a type error.
 */
const ISSUE_KEY: Record<OutputIssue, MessageKey> = {
  disabled: 'outputs.issueDisabled',
  'no-display': 'outputs.issueNoDisplay',
  'needs-display': 'outputs.issueNeedsDisplay',
  'display-missing': 'outputs.issueDisplayMissing',
  'operator-display': 'outputs.issueOperatorDisplay',
  conflict: 'outputs.issueConflict',
  crashed: 'outputs.issueCrashed',
  'ndi-unavailable': 'outputs.issueNdiUnavailable',
  'server-off': 'outputs.issueServerOff',
}

function describe(status: OutputStatus | null, t: Translator): { text: string; tone: Tone } {
  if (status?.onAir) {
    // Null means that receivers are not counted here; a count of 0 is still shown.
    const receivers =
      status.connections === null ? '' : ` · ${t('outputs.receivers', { count: status.connections })}`
    return { text: t('outputs.statusOnAir') + receivers, tone: 'live' }
  }
  // A missing status reads as ready too.
  if (!status?.issue) return { text: t('outputs.statusReady'), tone: 'brand' }
  // Being switched off is a choice, not a fault, so it gets no warning colour.
  return { text: t(ISSUE_KEY[status.issue]), tone: status.issue === 'disabled' ? 'neutral' : 'warning' }
}

export function StatusBadge({ status }: { status: OutputStatus | null }) {
  const { text, tone } = describe(status, useT())
  // Long texts are cut off at the badge's width, so the title carries the full one.
  return (
    <Badge
      role="status"
      size="md"
      tone={tone}
      dot={tone === 'live' ? 'pulse' : true}
      title={text}
      className="max-w-65"
    >
      <span className="truncate">{text}</span>
    </Badge>
  )
}

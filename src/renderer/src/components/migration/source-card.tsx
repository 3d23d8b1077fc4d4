/*
 * Draws the cards from useSourceCards, one for each library found, and keeps no state of its own.
 * A card's state decides its content: switches and an import button while idle, running or after
 * an error, and only the summary once done. Switches call choose and the button calls start, whose
 * results come back as a new card prop.
 */
import { useId } from 'react'
import type { MigrationApp, MigrationPart } from '#core/library/migration.ts'
import type { Formatter } from '#i18n/formatter.ts'
import { useFormatter, useT } from '../../i18n.tsx'
import { Button, Callout, Icon, SwitchRow } from '../../ui/index.ts'
import type { MigrationSummary } from './run-migration.ts'
import type { Card } from './use-source-cards.ts'

/**
 * Typed as a full Record, so a new MigrationApp without a name here fails the type check.
 */
const APP_NAMES: Record<MigrationApp, string> = {
  openlp: 'OpenLP',
  opensong: 'OpenSong',
  propresenter: 'ProPresenter',
  songbeamer: 'SongBeamer',
}

/**
 * Uses decimal units. 2,340,000,000 bytes give 2.3 GB and 45,600,000 give 46 MB. 200,000 would
 * round to 0, so the lower bound makes it 1 MB.
 */
function mediaSize({ number }: Formatter, bytes: number): string {
  return bytes >= 1e9
    ? number(bytes / 1e9, { style: 'unit', unit: 'gigabyte', maximumFractionDigits: 1 })
    : number(Math.max(1, Math.round(bytes / 1e6)), { style: 'unit', unit: 'megabyte' })
}

/**
 * The first line shows even when all its counts are zero; skipped and failed items get a line only
 * when there are some.
 */
function Summary({ songs, bibles, media, skipped, failed }: MigrationSummary) {
  const t = useT()
  return (
    <Callout tone="info" role="status">
      <p className="text-ink">{t('migration.done', { songs, bibles, media })}</p>
      {skipped > 0 && <p>{t('migration.skipped', { count: skipped })}</p>}
      {failed > 0 && <p className="text-warning-ink">{t('migration.failed', { count: failed })}</p>}
    </Callout>
  )
}

export function SourceCard({ card }: { card: Card }) {
  const t = useT()
  const formatter = useFormatter()
  // Several cards can be on the page at once, so each heading needs an id of its own for
  // aria-labelledby.
  const headingId = useId()
  const { source, state, offered, chosen, choose, start } = card
  // While running, the switches are disabled too: start has already passed on the chosen parts,
  // and a later change would not reach that import.
  const running = state.type === 'running'

  function partLabel(part: MigrationPart): string {
    const count = source.counts[part]
    // Only media has a size beside its count; the other parts use their own name as the end of the
    // translation key.
    return part === 'media'
      ? t('migration.mediaWithSize', { count, size: mediaSize(formatter, source.mediaBytes) })
      : t(`migration.${part}`, { count })
  }

  return (
    <div role="group" aria-labelledby={headingId} className="flex flex-col gap-2 border-t py-3 last:pb-0">
      <div className="flex items-start gap-3">
        <div className="min-w-0 flex-1">
          <h3 id={headingId} className="font-display text-title font-semibold">
            {APP_NAMES[source.app]}
          </h3>
          <p title={source.path} className="truncate text-caption text-ink-3">
            {source.path}
          </p>
        </div>
        {state.type !== 'done' && (
          <Button variant="outline" size="sm" busy={running} disabled={chosen.length === 0} onClick={start}>
            {!running && <Icon name="download" size={14} />}
            {t(running ? 'migration.importing' : 'migration.import')}
          </Button>
        )}
      </div>
      {state.type === 'done' ? (
        <Summary {...state.summary} />
      ) : (
        <div>
          {offered.map((part) => (
            <SwitchRow
              key={part}
              label={partLabel(part)}
              checked={chosen.includes(part)}
              disabled={running}
              onChange={(on) => choose(part, on)}
            />
          ))}
        </div>
      )}
      {state.type === 'error' && (
        <Callout tone="danger" role="alert">
          {state.message}
        </Callout>
      )}
    </div>
  )
}

export function MigrationPanel({ cards }: { cards: readonly Card[] }) {
  return (
    <div>
      {cards.map((card) => (
        <SourceCard key={card.key} card={card} />
      ))}
    </div>
  )
}

/*
 * Searches for libraries of other programs when the settings section mounts, and again on request,
 * then shows a card for each. Both searches go through the same run, so searching covers either
 * one. Card state lives in useSourceCards at this level, and so outlasts a new search.
 */
import { useEffect, useState } from 'react'
import type { MigrationSource } from '#core/library/migration.ts'
import { useT } from '../../i18n.tsx'
import { storeT } from '../../store/state.ts'
import { notify } from '../../store/toasts.ts'
import { Button, Callout, FieldGroup, Icon } from '../../ui/index.ts'
import { errorDetail } from '../../utils/errors.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { MigrationPanel } from './source-card.tsx'
import { useSourceCards } from './use-source-cards.ts'

/**
 * Does not reject: a failure is logged and shown as a toast, and the result is an empty list. It
 * runs outside React's render, hence storeT in place of the useT hook.
 */
function scan(): Promise<MigrationSource[]> {
  return window.api.migrationScan().catch((error: unknown) => {
    console.error('Migration scan failed:', error)
    notify(storeT()('migration.error', { message: errorDetail(error) }), 'error')
    return []
  })
}

export function MigrationSettingsSection() {
  const t = useT()
  // Undefined until the first search ends, which keeps the callout for an empty result from
  // showing too early.
  const [sources, setSources] = useState<MigrationSource[]>()
  const [searching, run] = useBusy()
  const cards = useSourceCards(sources ?? [])
  useEffect(() => run(() => scan().then(setSources)), [run])

  return (
    <FieldGroup title={t('settings.migration')} description={t('migration.settingsHint')}>
      <Button
        variant="outline"
        size="sm"
        className="self-start"
        busy={searching}
        onClick={() => run(() => scan().then(setSources))}
      >
        {!searching && <Icon name="refresh" size={14} />}
        {t('migration.rescan')}
      </Button>
      {sources?.length === 0 && !searching && (
        <Callout tone="info" role="status">
          <p className="font-semibold text-ink">{t('migration.none')}</p>
          <p>{t('migration.noneHint')}</p>
        </Callout>
      )}
      {cards.length > 0 && <MigrationPanel cards={cards} />}
    </FieldGroup>
  )
}

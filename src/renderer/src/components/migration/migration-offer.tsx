import { useEffect, useState } from 'react'
import type { MigrationSource } from '#core/library/migration.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { Modal, ModalCloseButton } from '../../ui/index.ts'
import { MigrationPanel } from './source-card.tsx'
import { useSourceCards } from './use-source-cards.ts'

/** The window and the outputs come first. */
const SCAN_DELAY_MS = 2500

function useUnseenSources(): MigrationSource[] {
  const isLoading = useStore((state) => state.isLoading)
  const [sources, setSources] = useState<MigrationSource[]>([])
  useEffect(() => {
    if (isLoading) return
    let wanted = true
    const timer = setTimeout(() => {
      window.api.migrationScan().then(
        (found) => wanted && setSources(found.filter(({ seen }) => !seen)),
        (error: unknown) => console.warn('Migration scan failed:', error),
      )
    }, SCAN_DELAY_MS)
    return () => {
      wanted = false
      clearTimeout(timer)
    }
  }, [isLoading])
  return sources
}

/** Offers each library of another program once, and never over a live show. */
export function MigrationOffer() {
  const t = useT()
  const isLive = useStore((state) => state.isLive)
  const sources = useUnseenSources()
  const cards = useSourceCards(sources)
  const [closed, setClosed] = useState(false)
  const imported = cards.some(({ state }) => state.type === 'done')

  function close() {
    setClosed(true)
    // If this fails, the next start only makes the offer again.
    window.api.migrationDismiss(sources.map(({ id }) => id)).catch(() => {})
  }

  return (
    <Modal
      open={sources.length > 0 && !closed && !isLive}
      onClose={close}
      icon="download"
      title={t('migration.title')}
      description={t('migration.offerDescription', { count: sources.length })}
      footer={
        // The dialog comes unasked: an Enter that was meant for the show must not start an import.
        <ModalCloseButton data-autofocus variant={imported ? 'default' : 'outline'}>
          {t(imported ? 'ui.done' : 'migration.notNow')}
        </ModalCloseButton>
      }
    >
      <MigrationPanel cards={cards} />
    </Modal>
  )
}

/*
 * The modal for the connection and the upcoming plans. Its body follows the status, with a loading
 * state until there is one, and leaves out the plans while disconnected. Opening a plan is left to
 * openPlanFromPanel, which closes the panel itself on success and otherwise may answer a text to
 * show as the modal's error.
 */
import { useState } from 'react'
import type { CalvestaStatus } from '#core/calvesta/status.ts'
import { useT } from '../../i18n.tsx'
import { closeCalvestaPanel } from '../../store/panels.ts'
import { useStore } from '../../store/state.ts'
import { Callout, LoadingState, Modal, useConfirm } from '../../ui/index.ts'
import { ConnectionControls } from './connection-controls.tsx'
import { openPlanFromPanel } from './open-plan.ts'
import { calvestaErrorText, connectionText } from './status-texts.ts'
import { UpcomingPlans } from './upcoming-plans.tsx'
import { useCalvestaStatus } from './use-calvesta-status.ts'

function Account({ status }: { status: CalvestaStatus | null }) {
  const t = useT()
  // A connected status can still lack its church, and then the general subtitle is shown.
  if (status?.state !== 'connected' || !status.church) return t('calvesta.subtitle')
  return (
    <>
      {connectionText(t, status)}
      {status.user && (
        <span className="block text-caption">{t('calvesta.signedInAs', { name: status.user.name })}</span>
      )}
    </>
  )
}

function CalvestaPanel() {
  const t = useT()
  const confirm = useConfirm()
  const status = useCalvestaStatus()
  const notice = useStore((state) => state.calvestaNotice)
  // Set from the click until the plan has been fetched and any question about it answered.
  const [openingId, setOpeningId] = useState<string | null>(null)
  const [refusal, setRefusal] = useState<string | null>(null)
  const errorText = status && calvestaErrorText(t, status)

  function open(planId: string) {
    setOpeningId(planId)
    setRefusal(null)
    // The answer goes straight into setRefusal, where null means that there is nothing to report.
    // An error thrown on the way is only logged, and openingId is reset either way. After a
    // success the panel is already closed, and React ignores a state set after unmounting.
    void openPlanFromPanel(planId, confirm)
      .then(setRefusal, (error: unknown) => console.error('Failed to open a plan:', error))
      .finally(() => setOpeningId(null))
  }

  return (
    <Modal
      open
      atTop
      onClose={closeCalvestaPanel}
      icon="cloud"
      title={t('calvesta.title')}
      description={<Account status={status} />}
      error={refusal}
      bodyClassName="flex flex-col gap-3"
    >
      {status ? (
        <>
          {notice && <Callout role="status">{notice}</Callout>}
          {errorText && (
            <Callout tone="danger" role="alert">
              {errorText}
            </Callout>
          )}
          <ConnectionControls status={status} />
          {status.state !== 'disconnected' && (
            <UpcomingPlans status={status} openingId={openingId} onOpen={open} />
          )}
        </>
      ) : (
        <LoadingState label={t('ui.loading')} />
      )}
    </Modal>
  )
}

/** Every opening starts afresh. */
export const CalvestaOverlay = () => useStore((state) => state.calvestaPanelOpen) && <CalvestaPanel />

/*
 * Shows the release notes bundled with the build after an update, until they are closed. The
 * updater's status tells which version came before, and the store whether a show is live.
 */
import { useState } from 'react'
import SHIPPED_NOTES from '../../../../../build/release-notes.md?raw'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { Modal, ModalCloseButton } from '../../ui/index.ts'
import { ReleaseNotes } from './release-notes.tsx'
import { markWhatsNewSeen } from './requests.ts'
import { useUpdaterStatus } from './use-updater-status.ts'

/** A show that goes live puts it aside unseen, and it comes back off air. */
export function WhatsNewModal({ notes = SHIPPED_NOTES }: { notes?: string }) {
  const t = useT()
  const status = useUpdaterStatus()
  const isLive = useStore((state) => state.isLive)
  const [closed, setClosed] = useState(false)
  // Empty while the status is unknown or names no earlier version; either way the modal stays
  // shut.
  const from = status?.justUpdatedFrom ?? ''

  function close() {
    // Closes at once, without waiting for a status that no longer has `justUpdatedFrom`.
    setClosed(true)
    markWhatsNewSeen()
  }

  return (
    <Modal
      open={from !== '' && notes.trim() !== '' && !closed && !isLive}
      onClose={close}
      icon="announcement"
      title={t('whatsNew.title', { version: status?.currentVersion ?? '' })}
      description={t('whatsNew.subtitle', { from })}
      footer={
        <ModalCloseButton data-autofocus variant="default">
          {t('whatsNew.close')}
        </ModalCloseButton>
      }
    >
      <ReleaseNotes markdown={notes} />
    </Modal>
  )
}

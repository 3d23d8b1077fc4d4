/*
 * Reports the problems of a song import in a dialog, one row for each issue, with the number of
 * imported songs in the description. It only displays what it is given; the wording of a problem
 * comes from `issueMessage`.
 */
import type { SongImportIssue } from '#core/songs/import-result.ts'
import { useT } from '../../i18n.tsx'
import { Icon, Modal, ModalCloseButton } from '../../ui/index.ts'
import { issueMessage } from './issue-message.ts'

/**
 * The issues appear in the order of this array, and an empty one still gives a dialog, with an
 * empty list.
 */
export interface ImportReport {
  imported: number
  issues: readonly SongImportIssue[]
}

interface ImportIssuesDialogProps extends ImportReport {
  /**
   * Defaults to true, so a caller can either mount the dialog when it is needed or keep it mounted
   * and toggle this.
   */
  open?: boolean | undefined
  onClose: () => void
}

export function ImportIssuesDialog({ imported, issues, onClose, open = true }: ImportIssuesDialogProps) {
  const t = useT()
  // An issue with an empty `file` is shown as one of the whole batch. The index serves as key
  // because several issues may name the same file.
  return (
    <Modal
      open={open}
      onClose={onClose}
      icon="alert"
      iconTone="warning"
      title={t('library.importIssuesTitle')}
      description={t('library.importIssuesIntro', { count: imported })}
      footer={
        <>
          <p className="min-w-0 flex-1 text-2xs text-ink-3">{t('library.importIssuesHint')}</p>
          <ModalCloseButton variant="default">{t('common.close')}</ModalCloseButton>
        </>
      }
    >
      <ul className="divide-y select-text">
        {issues.map((issue, index) => (
          <li key={index} className="flex gap-2.5 py-2">
            <Icon name="file" className="mt-px text-ink-3" />
            <div className="min-w-0">
              <p className="font-medium wrap-anywhere">{issue.file || t('library.importWholeBatch')}</p>
              <p className="text-caption text-warning-ink first-letter:uppercase">{t(issueMessage(issue))}</p>
            </div>
          </li>
        ))}
      </ul>
    </Modal>
  )
}

/*
 * Lets the operator follow a PDF import, name the resulting deck and save it. `usePdfImport` owns
 * the import and its phase; the dialog draws that phase and itself holds just the name and the
 * saving flag. Saving stores the deck, then adds it to the running order or offers that in a
 * notice, and closes through `onClose`. Closing the modal goes through `cancel` instead, which
 * also discards the pages made so far.
 */
import { useState } from 'react'
import type { SlideDeck } from '#core/decks/deck.ts'
import { DECK_LIMITS } from '#core/limits.ts'
import { useT } from '../../i18n.tsx'
import { saveDeck } from '../../store/decks.ts'
import { loadMedia } from '../../store/media.ts'
import { addAndCue } from '../../store/running-order.ts'
import { notify } from '../../store/toasts.ts'
import { Button, Callout, Field, Form, Input, Modal, ModalCloseButton } from '../../ui/index.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { deckToServiceItem } from '../../utils/library/items.ts'
import type { PdfImportProgress } from '../../utils/pdf-import/import-pdf.ts'
import { usePdfImport } from './use-pdf-import.ts'

function Progress({ progress }: { progress: PdfImportProgress | undefined }) {
  const t = useT()
  // Before the first report the bar stands at 0. Page 3 of 8 gives 37.5, which rounds to 38.
  const percent = progress ? Math.round((progress.page / progress.pages) * 100) : 0
  return (
    <>
      <div
        role="progressbar"
        aria-label={t('pdfImport.title')}
        aria-valuenow={percent}
        className="h-1.5 overflow-hidden rounded-full bg-track"
      >
        <div className="h-full bg-brand-1" style={{ width: `${percent}%` }} />
      </div>
      <p className="text-ink-2 tabular-nums">
        {progress ? t('pdfImport.progress', { ...progress }) : t('pdfImport.opening')}
      </p>
    </>
  )
}

interface PdfImportDialogProps {
  /** The saved presentation also joins the running order. */
  append: boolean
  onClose: () => void
}

export function PdfImportDialog({ append, onClose }: PdfImportDialogProps) {
  const t = useT()
  const [name, setName] = useState('')
  // The picked file's name fills the field through `setName`. Later edits stay in `name` and reach
  // the deck at the save.
  const { phase, cancel } = usePdfImport({ onPicked: setName, onClose })
  const [saving, run] = useBusy()

  async function save(deck: SlideDeck) {
    // A name of nothing but spaces falls back to the one the deck got from its file.
    const saved = await saveDeck({ ...deck, name: name.trim() || deck.name })
    // Without a saved deck the dialog stays open and `phase` still holds the result, so the save
    // can be tried again.
    if (!saved) return
    void loadMedia()
    const add = () => void addAndCue(deckToServiceItem(saved))
    const action = { label: t('decks.addToService'), onClick: add }
    if (append) add()
    else notify(t('pdfImport.done', { count: saved.slides.length }), 'success', { action })
    // This must not be `cancel`: that would ask for the deletion of the pages the stored deck now
    // refers to.
    onClose()
  }

  // Returning here also narrows the type: once `rendering` and `failed` are ruled out below,
  // `phase.deck` is known to exist.
  if (phase.type === 'picking') return null
  // The button, the form's submit and the modal's save share this. Outside `done` there is no
  // deck, so Enter in the name field during rendering does nothing.
  const startSave = () => phase.type === 'done' && run(() => save(phase.deck))
  return (
    <Modal
      open
      onClose={cancel}
      // Cancelling would delete the pages of the presentation that is being stored.
      saving={saving}
      onSave={startSave}
      closeOnBackdrop={false}
      size="sm"
      icon="filePdf"
      title={t('pdfImport.title')}
      footer={
        <>
          <ModalCloseButton />
          <Button
            disabled={phase.type === 'failed'}
            busy={saving || phase.type === 'rendering'}
            onClick={startSave}
          >
            {t('pdfImport.save')}
          </Button>
        </>
      }
    >
      <Form className="flex flex-col gap-4" onSubmit={startSave}>
        <Field label={t('decks.name')}>
          <Input
            value={name}
            maxLength={DECK_LIMITS.name}
            onChange={(event) => setName(event.target.value)}
          />
        </Field>
        {phase.type === 'failed' ? (
          <Callout tone="danger" role="alert">
            {t('pdfImport.failed')}
          </Callout>
        ) : (
          <div aria-live="polite" className="flex min-h-9 flex-col justify-center gap-2">
            {phase.type === 'rendering' ? (
              <Progress progress={phase.progress} />
            ) : (
              <>
                <p className="text-ink-2">{t('pdfImport.ready', { count: phase.deck.slides.length })}</p>
                {phase.skipped > 0 && <Callout>{t('pdfImport.skipped', { count: phase.skipped })}</Callout>}
              </>
            )}
          </div>
        )}
        <p className="text-caption text-ink-3">{t('pdfImport.powerpointHint')}</p>
      </Form>
    </Modal>
  )
}

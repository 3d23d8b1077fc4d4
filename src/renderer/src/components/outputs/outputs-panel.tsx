import { useEffect, useState } from 'react'
import { MAX_OUTPUTS } from '#core/limits.ts'
import type { OutputConfig } from '#core/outputs/config.ts'
import { useT } from '../../i18n.tsx'
import { setOutputs } from '../../store/mirrors.ts'
import { getState, useStore } from '../../store/state.ts'
import { notify } from '../../store/toasts.ts'
import { Button, EmptyState, Icon, Modal, SkeletonRows, useConfirm } from '../../ui/index.ts'
import { errorDetail } from '../../utils/errors.ts'
import { newId } from '../../utils/ids.ts'
import { addOutput, changeOutput, type ListChange, removeOutput } from './changes.ts'
import { OutputCard } from './output-card.tsx'
import { saveOutputs } from './save-outputs.ts'

interface OutputsPanelProps {
  open: boolean
  onClose: () => void
}

/** Saves every change at once and keeps no copy: it shows the configuration in force. */
export function OutputsPanel({ open, onClose }: OutputsPanelProps) {
  const t = useT()
  const confirm = useConfirm()
  const snapshot = useStore((state) => state.outputs)
  const [error, setError] = useState<string | null>(null)
  const [addedId, setAddedId] = useState<string | null>(null)
  if (!open && addedId) setAddedId(null)

  useEffect(() => {
    // The displays may have changed unreported. If this fails, the snapshot at hand is still good.
    if (open) window.api.outputsGet().then(setOutputs, () => {})
  }, [open])

  async function save(change: ListChange): Promise<void> {
    setError(null)
    try {
      await saveOutputs(change)
    } catch (failure) {
      const text = t('outputs.saveFailed', { message: errorDetail(failure) })
      // Closing the dialog saves the name that was being typed; by the answer there is no band to show.
      if (getState().outputsPanelOpen) setError(text)
      else notify(text, 'error')
    }
  }

  function add() {
    const id = newId('output')
    setAddedId(id)
    void save(addOutput(id, t('outputs.defaultName')))
  }

  async function remove({ id, name }: OutputConfig) {
    const confirmed = await confirm({
      title: t('outputs.removeConfirm', { name }),
      description: t('outputs.removeBody'),
      confirmLabel: t('outputs.remove'),
    })
    if (confirmed) await save(removeOutput(id))
  }

  return (
    <Modal
      open={open}
      onClose={onClose}
      size="lg"
      icon="monitor"
      title={t('outputs.title')}
      description={t('outputs.subtitle')}
      error={error}
      bodyClassName="mt-1 divide-y border-t p-0"
      footerAlign="between"
      footer={
        <>
          {snapshot && snapshot.outputs.length < MAX_OUTPUTS ? (
            <Button variant="outline" onClick={add}>
              <Icon name="plus" />
              {t('outputs.add')}
            </Button>
          ) : (
            <span />
          )}
          {/* Else the first output's switch has the focus, and a Space meant for the next slide turns the projector off. */}
          <Button data-autofocus onClick={onClose}>
            {t('ui.done')}
          </Button>
        </>
      }
    >
      {!snapshot && <SkeletonRows rows={2} className="p-4" />}
      {snapshot?.outputs.length === 0 && (
        <EmptyState
          icon="monitor"
          title={t('outputs.empty')}
          description={t('outputs.emptyHint')}
          primary={{ label: t('outputs.add'), icon: 'plus', onClick: add }}
        />
      )}
      {snapshot?.outputs.map((output) => (
        <OutputCard
          key={output.id}
          output={output}
          snapshot={snapshot}
          justAdded={output.id === addedId}
          canRemove={snapshot.outputs.length > 1}
          onChange={(change) => save(changeOutput(output.id, change))}
          onRemove={() => void remove(output)}
        />
      ))}
    </Modal>
  )
}

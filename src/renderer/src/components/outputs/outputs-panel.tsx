import { useEffect, useState } from 'react'
import { MAX_OUTPUTS } from '#core/limits.ts'
import type { OutputConfig } from '#core/outputs/config.ts'
import type { OutputsSnapshot } from '#core/outputs/status.ts'
import { useT } from '../../i18n.tsx'
import { Button, EmptyState, Icon, Modal, SkeletonRows, useConfirm } from '../../ui/index.ts'
import { errorDetail } from '../../utils/errors.ts'
import { useLatest } from '../../utils/hooks/use-latest.ts'
import { newId } from '../../utils/ids.ts'
import { addOutput, changeOutput, type ListChange, removeOutput } from './changes.ts'
import { EnvironmentContext, type OutputsEnvironment } from './environment.ts'
import { OutputCard } from './output-card.tsx'
import { useSaveQueue } from './use-save-queue.ts'

export interface OutputsPanelProps extends OutputsEnvironment {
  open: boolean
  onClose: () => void
  /** Null until the first snapshot has arrived. */
  outputs: OutputsSnapshot | null
}

/** Saves every change at once and keeps no copy: it shows the configuration in force. Needs a ConfirmProvider. */
export function OutputsPanel({ open, onClose, outputs: snapshot, ...environment }: OutputsPanelProps) {
  const t = useT()
  const confirm = useConfirm()
  const [error, setError] = useState<string | null>(null)
  const [addedId, setAddedId] = useState<string | null>(null)
  if (!open && addedId) setAddedId(null)

  const enqueue = useSaveQueue(snapshot, environment, (failure) => {
    const text = t('outputs.saveFailed', { message: errorDetail(failure) })
    // Closing the dialog saves the name that was being typed; by the answer there is no band to show.
    if (open) setError(text)
    else environment.notify(text, 'error')
  })

  // The displays may have changed unreported. If this fails, the snapshot at hand is still good.
  const refresh = useLatest(() => environment.api.outputsGet().then(environment.setOutputs, () => {}))
  useEffect(() => {
    if (open) void refresh()
  }, [open, refresh])

  function save(change: ListChange): Promise<void> {
    setError(null)
    return enqueue(change)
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
      <EnvironmentContext value={environment}>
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
      </EnvironmentContext>
    </Modal>
  )
}

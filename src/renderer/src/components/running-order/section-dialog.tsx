/*
 * Edits the section heading of one running order item in a small dialog. The text is a local draft
 * until it is saved, when setSection writes it to the list and the dialog closes. The parent opens
 * and closes it through the item it passes.
 */
import { useId, useState } from 'react'
import { SERVICE_ITEM_PLAN_LIMITS } from '#core/limits.ts'
import { normalizeItemSection, type ServiceItem } from '#core/running-order/service-item.ts'
import { useT } from '../../i18n.tsx'
import { Field, Form, Input, Modal, ModalCloseButton, SaveButton } from '../../ui/index.ts'
import { setSection } from './edits.ts'

/** Open while it has an item. */
export function SectionDialog({ item, onClose }: { item: ServiceItem | undefined; onClose: () => void }) {
  const t = useT()
  const formId = useId()
  const [field, setField] = useState({ id: item?.id, text: item?.section ?? '' })
  // Setting state during render replaces the draft before it is painted, so one item never opens
  // with the text of another. Closing changes the id to undefined, so reopening the same item
  // starts from its stored section again.
  if (field.id !== item?.id) setField({ id: item?.id, text: item?.section ?? '' })

  function save() {
    if (item) setSection(item.id, field.text)
    onClose()
  }

  return (
    <Modal
      open={!!item}
      onClose={onClose}
      onSave={save}
      dirty={normalizeItemSection(field.text) !== item?.section}
      size="sm"
      icon="header"
      title={t('service.sectionTitle', { title: item?.title ?? '' })}
      footer={
        <>
          <ModalCloseButton />
          <SaveButton type="submit" form={formId} />
        </>
      }
    >
      <Form id={formId} onSubmit={save}>
        <Field label={t('service.sectionLabel')} hint={t('service.sectionHint')}>
          <Input
            data-autofocus
            maxLength={SERVICE_ITEM_PLAN_LIMITS.section}
            placeholder={t('service.sectionPlaceholder')}
            value={field.text}
            onChange={({ target }) => setField({ ...field, text: target.value })}
          />
        </Field>
      </Form>
    </Modal>
  )
}

/*
 * Lets the user choose a camera, name it and add it to the running order as a live item. The
 * cameras are listed when the dialog mounts, and the first one found is selected with its label as
 * the name. The body then shows a refusal, a wait, an empty state or the form with a preview, and
 * the Add button stays disabled while no camera is selected.
 */
import { useEffect, useState } from 'react'
import { MAX_LIVE_LABEL } from '#core/slide.ts'
import { SlideStage } from '#render/slide-stage/slide-stage.tsx'
import { useT } from '../../i18n.tsx'
import { addAndCue } from '../../store/running-order.ts'
import { useStore } from '../../store/state.ts'
import {
  Button,
  Callout,
  EmptyState,
  Field,
  Input,
  LoadingState,
  Modal,
  ModalCloseButton,
  NativeSelect,
} from '../../ui/index.ts'
import { type Camera, listCameras, liveItem, liveSlide } from './cameras.ts'

export function LiveInputDialog({ onClose }: { onClose: () => void }) {
  const t = useT()
  const aspectRatio = useStore((state) => state.outputAspectRatio)
  // null while the search runs, 'refused' when access was denied, otherwise the list, which may be
  // empty.
  const [cameras, setCameras] = useState<Camera[] | 'refused' | null>(null)
  const [camera, setCamera] = useState<Camera>()
  const [name, setName] = useState('')

  useEffect(() => {
    // Keeps a late answer from setting state after the dialog has closed or the effect has run
    // again.
    let open = true
    void listCameras(t).then((found) => {
      if (!open) return
      const first = found === 'refused' ? undefined : found[0]
      setCameras(found)
      setCamera(first)
      setName(first?.label ?? '')
    })
    return () => void (open = false)
  }, [t])

  // The name follows the camera until the user types their own. With "Cam A" selected and named
  // "Cam A", choosing "Cam B" renames it to "Cam B"; a typed "Pulpit" stays. A cleared name is
  // filled in again.
  function choose(next: Camera | undefined) {
    if (next && (!name || name === camera?.label)) setName(next.label)
    setCamera(next)
  }

  function add() {
    // A name of nothing but spaces falls back to the camera's label. The dialog closes without
    // waiting for the item to be added.
    if (camera) void addAndCue(liveItem(camera, name.trim() || camera.label))
    onClose()
  }

  function body() {
    if (cameras === 'refused')
      return (
        <Callout tone="danger" role="alert">
          {t('liveInput.denied')}
        </Callout>
      )
    if (!cameras) return <LoadingState label={t('liveInput.looking')} className="justify-center py-12" />
    // By now the list has arrived, so no camera means that none was found. This check also lets
    // the form below read `camera` without a guard.
    if (!camera)
      return (
        <EmptyState icon="webcam" title={t('liveInput.noneTitle')} description={t('liveInput.noneBody')} />
      )
    return (
      <div className="grid grid-cols-2 gap-6">
        <div className="flex flex-col gap-4">
          <Field label={t('liveInput.device')}>
            <NativeSelect
              value={camera.deviceId}
              onValueChange={(id) => choose(cameras.find(({ deviceId }) => deviceId === id))}
            >
              {cameras.map(({ deviceId, label }) => (
                <option key={deviceId} value={deviceId}>
                  {label}
                </option>
              ))}
            </NativeSelect>
          </Field>
          <Field label={t('liveInput.name')} hint={t('liveInput.nameHint')}>
            <Input
              value={name}
              maxLength={MAX_LIVE_LABEL}
              onChange={(event) => setName(event.target.value)}
            />
          </Field>
          <p className="text-caption text-ink-3">{t('liveInput.note')}</p>
        </div>
        <div className="flex flex-col gap-1.5">
          <h3 className="font-semibold text-ink-2">{t('liveInput.preview')}</h3>
          <SlideStage
            slide={liveSlide('live-preview', '', camera)}
            aspectRatio={aspectRatio}
            className="rounded-field"
          />
        </div>
      </div>
    )
  }

  return (
    <Modal
      open
      onClose={onClose}
      size="lg"
      icon="webcam"
      title={t('liveInput.title')}
      description={t('liveInput.description')}
      footer={
        <>
          <ModalCloseButton />
          <Button disabled={!camera} onClick={add}>
            {t('liveInput.add')}
          </Button>
        </>
      }
    >
      {body()}
    </Modal>
  )
}

/*
 * Edits the name, mode and length or target time of a timer or preset, for new and existing ones
 * alike. The fields hold raw text, from which the spec is parsed anew on each render; errors stay
 * hidden until a submit is refused. A valid spec goes with the original request to submitSpec, and
 * the dialog closes only if that reports success. The starting values are read once on mounting,
 * so another request needs a fresh mount.
 */
import { useId, useState } from 'react'
import { TIMER_LIMITS } from '#core/limits.ts'
import { parseTimerSpec } from '#core/timers/timer.ts'
import { useT } from '../../i18n.tsx'
import {
  Button,
  Callout,
  ChoiceField,
  Field,
  Form,
  Icon,
  Input,
  Modal,
  ModalCloseButton,
  SaveButton,
} from '../../ui/index.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { formatDurationInput, parseDurationInput } from './duration-input.ts'
import { type EditorRequest, submitSpec } from './timer-actions.ts'
import { NEW_SPEC, nextQuarterHour, TIMER_MODE_META, TIMER_MODES } from './timer-specs.ts'

/**
 * Has one title for each kind of request; the literal types let the translator check the keys.
 */
const EDITOR_TITLE = {
  newTimer: 'timers.editor.newTitle',
  editTimer: 'timers.editor.editTitle',
  newPreset: 'timers.editor.newPresetTitle',
  editPreset: 'timers.editor.editPresetTitle',
} as const

interface TimerSpecDialogProps {
  request: EditorRequest
  open: boolean
  onClose: () => void
}

export function TimerSpecDialog({ request, open, onClose }: TimerSpecDialogProps) {
  const { kind, spec: initial } = request
  const t = useT()
  const formId = useId()
  const [name, setName] = useState(initial.name)
  const [mode, setMode] = useState(initial.mode)
  // A length of 0 is replaced by the five minutes of NEW_SPEC, so switching such a spec to
  // countdown starts from a usable value.
  const [duration, setDuration] = useState(formatDurationInput(initial.durationMs || NEW_SPEC.durationMs))
  // A spec without a target gets the next quarter hour, computed once so that the field does not
  // move while the dialog is open.
  const [targetTime, setTargetTime] = useState(() => initial.targetTime ?? nextQuarterHour(Date.now()))
  const [refused, setRefused] = useState(false)
  const [busy, run] = useBusy()

  const durationMs = parseDurationInput(duration)
  // Missing when the fields do not make a valid spec. An unreadable length arrives as null, and
  // both this and the error texts follow the fields as they are typed.
  const spec = parseTimerSpec({ name, mode, durationMs, targetTime })
  const isPreset = kind === 'newPreset' || kind === 'editPreset'
  // Only presets must be named. A name of spaces alone counts as missing.
  const nameMissing = isPreset && !name.trim()
  // Length and target count only in the mode that uses them, so a proposed target time does not
  // make an untouched countdown look changed. Unreadable length text counts as a change, since
  // null differs from the initial number.
  const changed =
    name !== initial.name ||
    mode !== initial.mode ||
    (mode === 'countdown' && durationMs !== initial.durationMs) ||
    (mode === 'toTime' && targetTime !== initial.targetTime)

  function submit(start = false) {
    // Once set, refused stays set: an error disappears when its field becomes valid and comes back
    // if it is spoiled again.
    if (!spec || nameMissing) setRefused(true)
    else run(async () => (await submitSpec(request, spec, start)) && onClose())
  }

  return (
    <Modal
      open={open}
      onClose={onClose}
      dirty={changed}
      saving={busy}
      onSave={() => submit()}
      icon="timer"
      title={t(EDITOR_TITLE[kind])}
      footer={
        <>
          <ModalCloseButton />
          {kind === 'newTimer' && (
            <Button variant="outline" inactive={busy} onClick={() => submit(true)}>
              <Icon name="play" size={14} />
              {t('timers.editor.createAndStart')}
            </Button>
          )}
          <SaveButton type="submit" form={formId} busy={busy}>
            {t('id' in request ? 'timers.editor.save' : 'timers.editor.create')}
          </SaveButton>
        </>
      }
    >
      <Form id={formId} className="flex flex-col gap-4" onSubmit={submit}>
        <Field
          label={t('timers.editor.nameLabel')}
          required={isPreset}
          error={refused && nameMissing && t('timers.editor.nameRequired')}
        >
          <Input
            data-autofocus
            autoComplete="off"
            maxLength={TIMER_LIMITS.name}
            placeholder={t('timers.editor.namePlaceholder')}
            value={name}
            onChange={({ target }) => setName(target.value)}
          />
        </Field>
        <ChoiceField
          label={t('timers.editor.modeLabel')}
          hint={t(TIMER_MODE_META[mode].hint)}
          size="default"
          value={mode}
          onChange={setMode}
          options={TIMER_MODES.map((value) => {
            // Labels are translated here because the shared table holds message keys, not text.
            const { icon, label } = TIMER_MODE_META[value]
            return { value, icon, label: t(label) }
          })}
        />
        {mode === 'countdown' && (
          <Field
            label={t('timers.editor.durationLabel')}
            hint={t('timers.editor.durationHint')}
            error={refused && !spec && t('timers.editor.durationError')}
          >
            <Input
              inputMode="numeric"
              autoComplete="off"
              placeholder="5:00"
              className="w-36 tabular-nums"
              value={duration}
              onChange={({ target }) => setDuration(target.value)}
            />
          </Field>
        )}
        {mode === 'toTime' && (
          <Field
            label={t('timers.editor.targetLabel')}
            hint={t('timers.editor.targetHint')}
            error={refused && !spec && t('timers.editor.targetError')}
          >
            <Input
              type="time"
              className="w-36"
              value={targetTime}
              onChange={({ target }) => setTargetTime(target.value)}
            />
          </Field>
        )}
        {kind === 'editTimer' && mode !== initial.mode && (
          <Callout role="status">{t('timers.editor.modeChangeResets')}</Callout>
        )}
      </Form>
    </Modal>
  )
}

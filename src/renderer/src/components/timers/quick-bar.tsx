/*
 * Offers one-click countdowns and a small popover for a timer that ends at a time of day. The
 * fixed buttons build a countdown spec directly, while the popover's text is parsed on each render
 * and can be submitted only once it gives a valid spec. Both ways end in addTimer, without
 * starting the timer.
 */
import { useState } from 'react'
import { parseTimerSpec } from '#core/timers/timer.ts'
import { useT } from '../../i18n.tsx'
import { Button, Field, Form, Icon, Input, Popover, usePopover } from '../../ui/index.ts'
import { addTimer } from './timer-actions.ts'
import { countdownSpec, nextQuarterHour, QUICK_MINUTES } from './timer-specs.ts'

const KEY_CLASS = 'h-7 rounded-inner px-2 text-caption'

export function QuickBar() {
  const t = useT()
  const { open, toggle, close, anchorRef, props: popover } = usePopover()
  const [time, setTime] = useState('')
  // The typed time serves twice, as the target and within the timer's name. Until the popover is
  // first opened it is empty.
  const until = parseTimerSpec({ name: t('timers.untilName', { time }), mode: 'toTime', targetTime: time })

  function toggleUntil() {
    // Proposes a fresh time on each opening, counted from now; closing leaves the field alone.
    if (!open) setTime(nextQuarterHour(Date.now()))
    toggle()
  }

  function addUntil() {
    // Guards the submit itself, beside the disabled button.
    if (!until) return
    void addTimer(until)
    close()
  }

  return (
    <div role="group" aria-label={t('timers.quickAdd')} className="flex flex-wrap gap-1 px-3 py-2">
      {QUICK_MINUTES.map((min) => (
        <Button
          key={min}
          variant="subtle"
          className={KEY_CLASS}
          aria-label={t('timers.quickMinutesHint', { min })}
          onClick={() => void addTimer(countdownSpec(min, t('timers.minutes', { min })))}
        >
          {t('timers.minutes', { min })}
        </Button>
      ))}
      <Button ref={anchorRef} variant="subtle" className={KEY_CLASS} expanded={open} onClick={toggleUntil}>
        <Icon name="clock" size={14} />
        {t('timers.until')}
      </Button>
      <Popover {...popover} label={t('timers.untilHint')} className="w-60 p-3">
        <Form className="flex flex-col gap-3" onSubmit={addUntil}>
          <Field label={t('timers.editor.targetLabel')} hint={t('timers.untilHint')}>
            <Input type="time" value={time} onChange={({ target }) => setTime(target.value)} />
          </Field>
          <Button type="submit" size="sm" disabled={!until}>
            {t('timers.add')}
          </Button>
        </Form>
      </Popover>
    </div>
  )
}

/*
 * Shows how many song uses fall in a chosen period and exports them. The period is state of the
 * row, and both the count and the export turn it into days with usageRange before asking the
 * window's API. The export button waits until a count above zero has come in.
 */
import { type ComponentProps, useState } from 'react'
import { oneOf } from '#core/parse.ts'
import { useT } from '../../i18n.tsx'
import { storeT } from '../../store/state.ts'
import { notify, reportFailure } from '../../store/toasts.ts'
import { Button, Field, Icon, NativeSelect } from '../../ui/index.ts'
import { useAnswer } from '../../utils/use-answer.ts'
import { USAGE_PERIODS, type UsagePeriod, usageRange } from './usage-range.ts'

/**
 * A failed request counts as 0, which also leaves the export disabled, so nothing is thrown into
 * the render.
 */
const countUses = (period: UsagePeriod): Promise<number> =>
  window.api.usageList(...usageRange(period)).then(
    ({ length }) => length,
    () => 0,
  )

async function exportUses(period: UsagePeriod): Promise<void> {
  try {
    const file = await window.api.usageExport(...usageRange(period))
    // Without a file name in the answer there is nothing to announce, and no message appears.
    if (file) notify(storeT()('usage.exported', { file }), 'success')
  } catch (error) {
    reportFailure('Failed to export the song usage:', error, 'usage.exportFailed')
  }
}

/** The field's label and hint go to the select. */
function ReportRow(wiring: Pick<ComponentProps<'select'>, 'id'>) {
  const t = useT()
  const [period, setPeriod] = useState<UsagePeriod>('month')
  // Undefined until the answer is there: the row then shows an ellipsis, and the export is
  // disabled just as it is for 0.
  const count = useAnswer(period, () => countUses(period))
  return (
    <div className="flex items-center gap-3">
      <NativeSelect
        {...wiring}
        size="sm"
        className="w-44"
        value={period}
        onValueChange={(value) => setPeriod(oneOf(USAGE_PERIODS, value, period))}
      >
        {USAGE_PERIODS.map((value) => (
          <option key={value} value={value}>
            {t(`usage.${value}`)}
          </option>
        ))}
      </NativeSelect>
      <span className="flex-1 text-ink-2 tabular-nums">
        {count === undefined ? '…' : t('usage.count', { count })}
      </span>
      <Button variant="outline" size="sm" disabled={!count} onClick={() => void exportUses(period)}>
        <Icon name="download" size={14} />
        {t('usage.export')}
      </Button>
    </div>
  )
}

export function UsageReport() {
  const t = useT()
  return (
    <Field label={t('usage.title')} hint={t('usage.hint')} className="border-t pt-3">
      <ReportRow />
    </Field>
  )
}

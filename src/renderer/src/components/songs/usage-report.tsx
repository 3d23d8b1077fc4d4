/*
 * Lets the user choose a period, shows how many entries the usage list has for it, and exports the
 * same period to a file. A new choice resets the count to null, shown as dots, until the effect
 * brings the answer. The export button is disabled while the count is null or zero.
 */
import { useEffect, useState } from 'react'
import { oneOf } from '#core/parse.ts'
import { useT } from '../../i18n.tsx'
import { notify, reportFailure } from '../../store/toasts.ts'
import { Button, Field, Icon, NativeSelect } from '../../ui/index.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { USAGE_PERIODS, type UsagePeriod, usageRange } from './usage-range.ts'

export function UsageReport() {
  const t = useT()
  const [period, setPeriod] = useState<UsagePeriod>('month')
  const [count, setCount] = useState<number | null>(null)
  const [exporting, run] = useBusy()

  useEffect(() => {
    // Turned off when the period changes or the report closes, so that a slow answer for the old
    // period can't replace the newer count. A failed request counts as an empty list and shows 0.
    let wanted = true
    void window.api
      .usageList(...usageRange(period))
      .catch(() => [])
      .then(({ length }) => wanted && setCount(length))
    return () => {
      wanted = false
    }
  }, [period])

  function choose(value: string) {
    setPeriod(oneOf(USAGE_PERIODS, value, 'month'))
    // Otherwise the old count would stand beside the new period until its answer arrives.
    setCount(null)
  }

  async function exportCsv() {
    try {
      const file = await window.api.usageExport(...usageRange(period))
      // An answer without a file passes without a message; only a thrown error is reported.
      if (file) notify(t('usage.exported', { file }), 'success')
    } catch (error) {
      reportFailure('Usage export failed:', error, 'usage.exportFailed')
    }
  }

  return (
    <div className="grid grid-cols-[minmax(0,1fr)_auto_auto] items-center gap-x-3 gap-y-1.5">
      <Field
        label={t('usage.title')}
        hint={t('usage.hint')}
        className="contents [&>label]:col-span-full [&>p]:order-last [&>p]:col-span-full"
      >
        <NativeSelect value={period} onValueChange={choose}>
          {USAGE_PERIODS.map((value) => (
            <option key={value} value={value}>
              {t(`usage.${value}`)}
            </option>
          ))}
        </NativeSelect>
      </Field>
      <output className="min-w-16 text-right text-ink-2 tabular-nums">
        {count === null ? '…' : t('usage.count', { count })}
      </output>
      <Button variant="outline" disabled={!count} inactive={exporting} onClick={() => run(exportCsv)}>
        <Icon name="download" size={16} />
        {t('usage.export')}
      </Button>
    </div>
  )
}

import { isTimestamp } from '#core/calvesta/records.ts'
import { useFormatter } from '../../i18n.tsx'

const WHEN = { weekday: 'short', day: 'numeric', month: 'short', hour: '2-digit', minute: '2-digit' } as const

/** Writes the time of a sync or a service. */
export function useWhen(): (timestamp: string) => string {
  const { dateTime } = useFormatter()
  return (timestamp) => (isTimestamp(timestamp) ? dateTime(new Date(timestamp), WHEN) : timestamp)
}

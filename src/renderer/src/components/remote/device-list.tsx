/*
 * Lists the paired devices with their scope, the time they were last seen and a button that
 * revokes them. The list holds no state: it draws the devices it is given, and a click hands the
 * id to revoke. A row therefore goes away only when the caller passes a new array.
 */
import type { RemoteDevice } from '#core/remote/server.ts'
import { useFormatter, useT } from '../../i18n.tsx'
import { Badge, Button } from '../../ui/index.ts'
import { isRepeatedClick } from '../../utils/input/double-click.ts'
import { revoke } from './server.ts'

/**
 * Keyed by device scope, and used for the scope choice above the PIN too. The const assertion
 * keeps the labels as literal keys, which t can check. A new scope needs an entry here, or the
 * lookup in DeviceRow fails.
 */
export const SCOPE_LOOK = {
  control: { label: 'remoteControl.scopeControl', icon: 'phone', tone: 'neutral' },
  stage: { label: 'remoteControl.scopeStage', icon: 'stage', tone: 'info' },
} as const

function DeviceRow({ device: { id, name, scope, lastSeenAt } }: { device: RemoteDevice }) {
  const t = useT()
  const { dateTime } = useFormatter()
  const { label, icon, tone } = SCOPE_LOOK[scope]
  // Without a lastSeenAt this stays falsy, and the row leaves out the whole line.
  const when = lastSeenAt && dateTime(Date.parse(lastSeenAt), { dateStyle: 'medium', timeStyle: 'short' })
  return (
    <li className="flex items-center gap-2 py-1.5">
      <div className="min-w-0 flex-1">
        <div className="flex items-center gap-1.5">
          <span id={`device-${id}`} title={name} className="truncate font-medium">
            {name}
          </span>
          <Badge tone={tone} icon={icon}>
            {t(label)}
          </Badge>
        </div>
        {when && <p className="text-2xs text-ink-3">{t('remoteControl.lastSeen', { when })}</p>}
      </div>
      <Button
        variant="ghost"
        size="sm"
        aria-describedby={`device-${id}`}
        className="-mr-1.5 text-danger-ink hover:text-danger-ink"
        // The next row moves under the pointer, and a double click would revoke that device too.
        onClick={(event) => isRepeatedClick(event) || revoke(id)}
      >
        {t('remoteControl.revoke')}
      </Button>
    </li>
  )
}

/** Phones, stage screens and API keys alike. */
export function RemoteDeviceList({ devices }: { devices: RemoteDevice[] }) {
  // Called before the early return, because React needs the same hooks in the same order on each
  // render.
  const t = useT()
  if (devices.length === 0) return null
  return (
    <section aria-label={t('remoteControl.devices')}>
      <h3 className="eyebrow">{t('remoteControl.devices')}</h3>
      <ul className="divide-y divide-line">
        {devices.map((device) => (
          <DeviceRow key={device.id} device={device} />
        ))}
      </ul>
    </section>
  )
}

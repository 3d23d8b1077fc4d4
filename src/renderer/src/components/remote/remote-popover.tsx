/*
 * Builds the popover from which phones and stage screens are connected. RemotePopoverBody reads
 * the server once through useRemoteServer and hands the same object to its parts, so they agree
 * within a render. The parts call the actions in server.ts and keep no copy of the result. What
 * appears depends on the server: a connect button while it is off, addresses and a stop button
 * while it is on, and the PIN whenever there is one.
 */
import { REMOTE_DEVICE_SCOPES } from '#core/remote/server.ts'
import { useT } from '../../i18n.tsx'
import { Button, type ButtonProps, Callout, cn, Dot, Icon, type IconName, Segmented } from '../../ui/index.ts'
import { isRepeatedClick } from '../../utils/input/double-click.ts'
import { CopyUrl, QRImage } from './addresses.tsx'
import { RemoteDeviceList, SCOPE_LOOK } from './device-list.tsx'
import { LanSwitch, RemotePortField, type ServerProps, StartError } from './server-fields.tsx'
import { connectPhone, newPin, pairingUrl, startServer, stopServer } from './server.ts'
import { useRemoteServer } from './use-remote-server.ts'

/**
 * While busy, the icon goes and the label turns into the working text, whatever the caller passed.
 */
function ServerButton({ icon, children, ...props }: ButtonProps & { icon: IconName }) {
  const t = useT()
  return (
    <Button {...props}>
      {!props.busy && <Icon name={icon} />}
      {props.busy ? t('common.working') : children}
    </Button>
  )
}

/**
 * Needs a usable port. The click handler tests typedPort again, which also narrows it from null to
 * a number for connectPhone.
 */
function ConnectButton({ server: { busy, typedPort } }: ServerProps) {
  const t = useT()
  return (
    <ServerButton
      icon="phone"
      busy={busy}
      inactive={!typedPort}
      onClick={() => typedPort && connectPhone(typedPort)}
    >
      {t('remoteControl.connect')}
    </ServerButton>
  )
}

/**
 * Picks one of three views. Without any URL it only names the port; with LAN access off it offers
 * the connect button and links to copy; with LAN access on each address gets a QR code.
 */
function Addresses({ server }: ServerProps) {
  const t = useT()
  const { lan, port, pinScope } = server
  // The scope of the current PIN goes into each link, so choosing another scope changes the links
  // and the QR codes as well.
  const urls = server.urls.map((url) => pairingUrl(url, pinScope))
  if (urls.length === 0)
    return <p className="text-ink-2">{t('remoteControl.runningOn', { port: String(port) })}</p>
  // No QR code here: without LAN access another device could not open the address. The connect
  // button stays on offer although the server is already running.
  if (!lan) {
    return (
      <>
        <Callout tone="info">{t('remoteControl.lanOffHint')}</Callout>
        <ConnectButton server={server} />
        {urls.map((url) => (
          <CopyUrl key={url} url={url} />
        ))}
      </>
    )
  }
  return (
    <div className="flex flex-col gap-2">
      {urls.map((url) => (
        <div
          key={url}
          className="flex flex-col items-center gap-1 rounded-field border border-line px-1 pt-3 pb-1"
        >
          <QRImage value={url} />
          <CopyUrl url={url} className="max-w-full px-1 text-ink" />
        </div>
      ))}
      <p className="text-center text-caption text-ink-3">
        {t(pinScope === 'stage' ? 'remoteControl.scanHintStage' : 'remoteControl.scanHint')}
      </p>
    </div>
  )
}

/**
 * A PIN belongs to one scope. Choosing another scope therefore asks for a new PIN, and the refresh
 * button asks for one without naming a scope.
 */
function Pin({ server: { pin, pinScope } }: ServerProps) {
  const t = useT()
  // Follows the order of REMOTE_DEVICE_SCOPES and takes label and icon from SCOPE_LOOK, so a
  // device carries the same look in the list as in this choice.
  const options = REMOTE_DEVICE_SCOPES.map((value) => {
    const { label, icon } = SCOPE_LOOK[value]
    return { value, icon, label: t(label) }
  })
  // The comparison with pinScope keeps a choice of the current scope from replacing a PIN that
  // someone may be typing in.
  return (
    <>
      <Segmented
        fullWidth
        size="sm"
        ariaLabel={t('remoteControl.pairAs')}
        options={options}
        value={pinScope}
        onChange={(scope) => scope !== pinScope && newPin(scope)}
      />
      <div>
        <h3 className="eyebrow">{t('remoteControl.pin')}</h3>
        <div className="mt-1 flex items-center justify-between gap-2">
          <output
            aria-label={t('remoteControl.pin')}
            className="font-mono text-display font-semibold tracking-[0.2em] select-text"
          >
            {pin}
          </output>
          <Button variant="outline" size="sm" onClick={() => newPin()}>
            <Icon name="refresh" size={14} />
            {t('remoteControl.newPin')}
          </Button>
        </div>
      </div>
    </>
  )
}

/**
 * The port and the start button are there only while the server is off, because the port cannot be
 * edited while it runs. The LAN switch stays in both states.
 */
function Advanced({ server }: ServerProps) {
  const t = useT()
  const { enabled, busy, typedPort } = server
  return (
    <>
      <LanSwitch server={server} />
      {!enabled && (
        <div className="flex items-start justify-between gap-2">
          <RemotePortField server={server} />
          <Button
            variant="outline"
            className="mt-6"
            inactive={busy || !typedPort}
            onClick={() => typedPort && startServer(typedPort)}
          >
            <Icon name="play" size={14} />
            {t('remoteControl.start')}
          </Button>
        </div>
      )}
    </>
  )
}

/**
 * The open or closed state of the advanced part belongs to the caller; this component only shows
 * it and reports clicks.
 */
export function RemotePopoverBody({
  advanced,
  toggleAdvanced,
}: {
  advanced: boolean
  toggleAdvanced: () => void
}) {
  const t = useT()
  // Called once here and passed down, so that the port typed under Advanced is the one the connect
  // button uses.
  const server = useRemoteServer(true)
  const { enabled } = server
  return (
    <div className="flex flex-col gap-3">
      <header className="flex items-center justify-between gap-2">
        <h2 className="font-display text-title font-semibold">{t('remoteControl.title')}</h2>
        <span
          className={cn(
            'flex shrink-0 items-center gap-1.5 text-2xs',
            enabled ? 'text-success-ink' : 'text-ink-3',
          )}
        >
          <Dot tone={enabled ? 'success' : 'off'} />
          {t(enabled ? 'remoteControl.statusOn' : 'remoteControl.statusOff')}
        </span>
      </header>
      {enabled ? (
        <Addresses server={server} />
      ) : (
        <>
          <p className="text-ink-2">{t('remoteControl.connectHint')}</p>
          <ConnectButton server={server} />
        </>
      )}
      {server.pin && <Pin server={server} />}
      <RemoteDeviceList devices={server.devices} />
      <StartError server={server} />
      {enabled && (
        <ServerButton
          icon="stop"
          variant="outline"
          className="text-danger-ink"
          busy={server.busy}
          // It appears under the pointer that has just started the server.
          onClick={(event) => isRepeatedClick(event) || stopServer()}
        >
          {t('remoteControl.stop')}
        </ServerButton>
      )}
      <Button
        variant="ghost"
        size="sm"
        className="-my-1.5 -ml-2 self-start"
        aria-expanded={advanced}
        onClick={toggleAdvanced}
      >
        <Icon name={advanced ? 'chevronDown' : 'chevronRight'} size={14} />
        {t('remoteControl.advanced')}
      </Button>
      {advanced && <Advanced server={server} />}
    </div>
  )
}

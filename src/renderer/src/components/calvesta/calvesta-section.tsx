/*
 * A settings group that puts the connection into words and leads to the panel where it is managed.
 * Nothing about the connection is changed from here.
 */
import { useT } from '../../i18n.tsx'
import { closeSettings, openCalvestaPanel } from '../../store/panels.ts'
import { Button, FieldGroup, Icon, LoadingState } from '../../ui/index.ts'
import { connectionText } from './status-texts.ts'
import { useCalvestaStatus } from './use-calvesta-status.ts'

/**
 * The settings close first, so that the panel does not open together with them.
 */
function switchToPanel(): void {
  closeSettings()
  openCalvestaPanel()
}

export function CalvestaSection() {
  const t = useT()
  // While this is null the group shows a loading state. A connected status without a church is
  // worded as not connected.
  const status = useCalvestaStatus()
  return (
    <FieldGroup title={t('settings.calvesta')} description={t('settings.calvestaHint')}>
      {status ? (
        <div className="flex flex-wrap items-center justify-between gap-2">
          <p className="min-w-0 wrap-break-word">
            {status.state === 'connected' && !status.church
              ? t('calvesta.notConnected')
              : connectionText(t, status)}
          </p>
          <Button variant="outline" size="sm" onClick={switchToPanel}>
            <Icon name="cloud" size={14} />
            {t('settings.calvestaOpen')}
          </Button>
        </div>
      ) : (
        <LoadingState label={t('ui.loading')} />
      )}
    </FieldGroup>
  )
}

/*
 * Renders the settings section for an output's target, with icon, title and hint taken from the
 * tables by target, and passes the output's props on to the NDI or browser form. A window target
 * gets the section without a form, and a display target gets no section.
 */
import { type OutputTarget, targetOf } from '#core/outputs/config.ts'
import { type MessageKey, useT } from '../../i18n.tsx'
import { BrowserSettings } from './browser-settings.tsx'
import type { OutputProps } from './changes.ts'
import { NdiSettings } from './ndi-settings.tsx'
import { SettingsSection } from './settings-section.tsx'

export const TARGET_KEY: Record<OutputTarget, MessageKey> = {
  display: 'outputs.targetDisplay',
  window: 'outputs.targetWindow',
  ndi: 'outputs.targetNdi',
  browser: 'outputs.targetBrowser',
}

const TARGET_HINT = {
  window: 'outputs.targetHintWindow',
  ndi: 'outputs.targetHintNdi',
  browser: 'outputs.targetHintBrowser',
} as const

const TARGET_ICON = { window: 'monitor', ndi: 'cast', browser: 'globe' } as const

export function TargetSettings(props: OutputProps) {
  const t = useT()
  const target = targetOf(props.output)
  // Leaving here also narrows the type: the icon and hint tables have no `display` key.
  if (target === 'display') return null
  return (
    <SettingsSection icon={TARGET_ICON[target]} title={t(TARGET_KEY[target])} hint={t(TARGET_HINT[target])}>
      {target === 'ndi' && <NdiSettings {...props} />}
      {target === 'browser' && <BrowserSettings {...props} />}
    </SettingsSection>
  )
}

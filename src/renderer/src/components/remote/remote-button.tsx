/*
 * Puts a button in the rail that opens the remote control popover. The label and the dot follow
 * remoteEnabled in the store, so they are right while the popover is closed.
 */
import { useState } from 'react'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { Popover, usePopover } from '../../ui/index.ts'
import { RailButton } from '../shell/rail-button.tsx'
import { RemotePopoverBody } from './remote-popover.tsx'

export function RemoteControlButton() {
  const t = useT()
  const enabled = useStore((state) => state.remoteEnabled)
  const { trigger, props } = usePopover()
  // Kept outside the popover's body, so the choice does not depend on that body staying mounted.
  const [advanced, setAdvanced] = useState(false)
  return (
    <>
      <RailButton
        {...trigger}
        icon="phone"
        label={`${t('remoteControl.button')} · ${t(enabled ? 'remoteControl.statusOn' : 'remoteControl.statusOff')}`}
        dot={enabled && 'bg-success'}
      />
      <Popover
        {...props}
        side="right"
        align="end"
        label={t('remoteControl.title')}
        className="max-h-[calc(100vh-80px)] w-80 overflow-y-auto p-3"
      >
        <RemotePopoverBody advanced={advanced} toggleAdvanced={() => setAdvanced(!advanced)} />
      </Popover>
    </>
  )
}

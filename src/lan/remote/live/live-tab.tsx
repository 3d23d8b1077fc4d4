/*
 * Lays out the live tab: monitors and air controls on one side, macros and the current item on the
 * other. Each part reads the show store for itself and sends its own commands, so nothing is
 * passed down from the tab.
 */
import { CommandButton } from '../command-button.tsx'
import { Icon } from '../icon.tsx'
import { useShow } from '../show.ts'
import { L } from '../texts.ts'
import { HoldButton } from './hold-button.tsx'
import { ItemPanel } from './item-panel.tsx'
import { KeepAwakeHint } from './keep-awake.tsx'
import { Monitors } from './monitors.tsx'

function AirControls() {
  const isLive = useShow(({ state }) => state.isLive)
  const isBlack = useShow(({ state }) => state.isBlack)
  // Going live takes one tap, going off air a hold. The control stays "air" while its command
  // changes, so it is busy for both. Black has no payload, so its busy name is "toggle-black", the
  // same that the B key uses, and the two cannot send it twice at once.
  return (
    <div className="air">
      <HoldButton
        control="air"
        command={isLive ? 'off-air' : 'go-live'}
        needsHold={isLive}
        className={isLive ? '' : 'live'}
      >
        <Icon name="live" size={16} />
        <span>{isLive ? L.offAir : L.goLive}</span>
      </HoldButton>
      <CommandButton command="toggle-black" className="button stacked" aria-pressed={isBlack}>
        <Icon name="black" size={16} />
        <span>{L.black}</span>
      </CommandButton>
      <HoldButton control="clear" command="clear" needsHold className="danger">
        <Icon name="eraser" size={16} />
        <span>{L.clear}</span>
      </HoldButton>
    </div>
  )
}

/**
 * The id becomes part of the busy name, so one macro that waits for its answer does not block the
 * others.
 */
function Macros() {
  const macros = useShow((show) => show.macros)
  if (macros.length === 0) return null
  return (
    <div role="group" aria-label={L.macros} className="chips">
      {macros.map(({ id, name }) => (
        <CommandButton key={id} command="macro" payload={{ id }} className="chip">
          <Icon name="zap" size={14} />
          {name}
        </CommandButton>
      ))}
    </div>
  )
}

export function LiveTab() {
  return (
    <>
      <KeepAwakeHint />
      <div className="live-tab">
        <div className="desk">
          <Monitors />
          <AirControls />
        </div>
        <div className="now">
          <Macros />
          <ItemPanel />
        </div>
      </div>
    </>
  )
}

/*
 * Stacks the rows for timers, messages, props and macros into one section. The timer and message
 * rows are there at all times, while props and macros get a row only when the store has some. Keys
 * receive just the fields they draw and act by id. A prop key reads its on state back from the
 * presentation, whereas a macro key only knows whether its own run is still going.
 */
import type { MacroDef } from '#core/show/macro.ts'
import type { PropDef } from '#core/show/prop.ts'
import { useT } from '../../i18n.tsx'
import { runMacro } from '../../store/macros.ts'
import { toggleProp } from '../../store/props.ts'
import { useStore } from '../../store/state.ts'
import { cn } from '../../ui/index.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { MACRO_COLOR_CLASS } from '../macros/macro-colors.ts'
import { DockMessage } from './dock-message.tsx'
import { DockKey, DockRow } from './dock-row.tsx'
import { DockTimers } from './dock-timers.tsx'
import { LoadedDot } from './program-layers.tsx'

/**
 * Keeps no state of its own: the click asks the store to toggle, and the key changes once the
 * props layer does.
 */
function PropKey({ id, name }: Pick<PropDef, 'id' | 'name'>) {
  const t = useT()
  // Without a props layer there are no ids to search, and the fallback makes the prop count as
  // off, so aria-pressed stays a boolean.
  const active = useStore((state) => state.presentation.layers.props?.ids.includes(id) ?? false)
  return (
    <DockKey
      aria-pressed={active}
      aria-label={t(active ? 'props.turnOff' : 'props.turnOn', { name })}
      className={active ? 'text-ink' : 'text-ink-3'}
      onClick={() => void toggleProp(id)}
    >
      <LoadedDot loaded={active} />
      <span className="truncate">{name}</span>
    </DockKey>
  )
}

function MacroKey({ id, name, color }: Pick<MacroDef, 'id' | 'name' | 'color'>) {
  const t = useT()
  // Each key has its own busy state, so a running macro makes only its own key inactive and the
  // others can still be started.
  const [busy, run] = useBusy()
  return (
    <DockKey
      aria-label={t('macros.runNamed', { name })}
      inactive={busy}
      onClick={() => run(() => runMacro(id))}
    >
      <span className={cn('h-3 w-0.75 shrink-0 rounded-full', MACRO_COLOR_CLASS[color])} />
      <span className="truncate">{name}</span>
    </DockKey>
  )
}

/** The tools of a running service, at hand whatever the library shows. Editing stays in their own sections. */
export function LiveDock() {
  // Both lists are read whole, so adding, renaming or removing an entry in its library section
  // shows here at once.
  const t = useT()
  const props = useStore((state) => state.props)
  const macros = useStore((state) => state.macros)
  return (
    <section
      aria-label={t('dock.label')}
      className="flex flex-col gap-0.75 border-t py-1.25 pr-3 pl-1.5 tall:gap-2 tall:py-2.5"
    >
      <DockTimers />
      <DockMessage />
      {props.length > 0 && (
        <DockRow tab="props" icon="layers" lineClassName="h-6">
          <div className="flex flex-wrap gap-1">
            {props.map(({ id, name }) => (
              <PropKey key={id} id={id} name={name} />
            ))}
          </div>
        </DockRow>
      )}
      {macros.length > 0 && (
        <DockRow tab="macros" icon="zap" lineClassName="h-6">
          <div className="flex flex-wrap gap-1">
            {macros.map(({ id, name, color }) => (
              <MacroKey key={id} id={id} name={name} color={color} />
            ))}
          </div>
        </DockRow>
      )}
    </section>
  )
}

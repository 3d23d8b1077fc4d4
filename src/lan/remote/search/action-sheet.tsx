/*
 * Draws the open sheet as a modal dialog: a preview of the start slide, chips for the sections to
 * start from, and a button for each present mode. The start slide is local state; a tap on a mode
 * hands it with the sheet to `sheetAction`, which closes the sheet on success. The focus moves in
 * shortly after the mount and goes back to the opener on unmount.
 */
import { useEffect, useRef, useState } from 'react'
import { PRESENT_MODES, type PresentMode } from '#core/remote/command.ts'
import { useBusy } from '../commands.ts'
import { returnFocus } from '../focus.ts'
import { Icon } from '../icon.tsx'
import { Screen } from '../screen.tsx'
import { sectionOf, sectionsOf } from '../sections.ts'
import { L } from '../texts.ts'
import { closeSheet, type Sheet, sheetAction, sheetControl } from './sheet.ts'

/** The key that opened the sheet must be over before "Put on air" has the focus. */
const FOCUS_DELAY_MS = 50

const ACTIONS = {
  live: { icon: 'live', label: L.actionLive },
  cue: { icon: 'eye', label: L.actionCue },
  add: { icon: 'plus', label: L.actionAdd },
} as const

/**
 * A held Enter repeats its keydown, and each repeat would click the button again; the handler
 * cancels the repeats, so that one press sends one command.
 */
function Action({ mode, onClick }: { mode: PresentMode; onClick: () => void }) {
  // Watches the control name that `sheetAction` gives to `cmd` for this mode. The button gets
  // `aria-disabled` rather than `disabled`, so it can keep the focus meanwhile.
  const busy = useBusy(sheetControl(mode))
  return (
    <button
      className={`button stacked ${mode}`}
      aria-disabled={busy}
      onClick={onClick}
      onKeyDown={(event) => event.repeat && event.key === 'Enter' && event.preventDefault()}
    >
      <Icon name={ACTIONS[mode].icon} />
      <span>{ACTIONS[mode].label}</span>
    </button>
  )
}

export function ActionSheet({ sheet }: { sheet: Sheet }) {
  const [start, setStart] = useState(sheet.slides[0])
  // Read in the first render, before the effect below moves the focus, and kept as state: later on
  // the active element would be a button of the sheet itself.
  const [opener] = useState(document.activeElement)
  const actions = useRef<HTMLDivElement>(null)
  const sections = sectionsOf(sheet.slides)

  useEffect(() => {
    const focus = () => actions.current?.querySelector('button')?.focus({ preventScroll: true })
    const timeout = setTimeout(focus, FOCUS_DELAY_MS)
    return () => {
      // A sheet closed within the delay must not take the focus after it has been given back.
      clearTimeout(timeout)
      returnFocus(opener)
    }
  }, [opener])

  return (
    <div
      role="presentation"
      className="backdrop"
      onClick={(event) => event.target === event.currentTarget && closeSheet()}
    >
      <div role="dialog" aria-modal aria-labelledby="sheet-title" className="sheet">
        <header>
          <h2 id="sheet-title">{sheet.title}</h2>
          <p className="meta">{sheet.subtitle}</p>
        </header>
        <Screen slide={start} />
        {sections.length > 0 && (
          <div role="group" aria-labelledby="start-from">
            <p id="start-from" className="eyebrow">
              {L.startFrom}
            </p>
            <div className="chips">
              {sections.map(([name, first]) => (
                <button
                  key={name}
                  className="chip"
                  aria-pressed={name === sectionOf(start)}
                  onClick={() => setStart(first)}
                >
                  {name}
                </button>
              ))}
            </div>
          </div>
        )}
        <div ref={actions} className="actions">
          {PRESENT_MODES.map((mode) => (
            <Action key={mode} mode={mode} onClick={() => void sheetAction(sheet, start, mode)} />
          ))}
          <button className="button quiet" onClick={closeSheet}>
            {L.cancelSelection}
          </button>
        </div>
      </div>
    </div>
  )
}

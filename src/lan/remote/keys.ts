// Bluetooth clickers and pedals are keyboards.
import { cmd, take, toggleBlack } from './commands.ts'
import { closeSheet, useSheet } from './search/sheet.ts'
import { useLink } from './show.ts'

const STEPS: Partial<Record<string, 'next' | 'prev'>> = {
  ArrowRight: 'next',
  ArrowDown: 'next',
  PageDown: 'next',
  ' ': 'next',
  ArrowLeft: 'prev',
  ArrowUp: 'prev',
  PageUp: 'prev',
}

export function handleKey(event: KeyboardEvent): void {
  const { key, target } = event
  // Comes before the checks below, so that Escape closes the sheet even from a text field.
  if (key === 'Escape') closeSheet()
  if (event.ctrlKey || event.metaKey || event.altKey) return
  if (useSheet.getState().sheet || !useLink.getState().token) return
  if (target instanceof HTMLElement) {
    if (target.isContentEditable || target.matches('input, textarea, select')) return
    // The browser itself turns these keys into a click on the button; going on would send a second
    // command.
    if ((key === ' ' || key === 'Enter') && target.matches('button')) return
  }

  const step = STEPS[key]
  const isBlack = key.toLowerCase() === 'b' && !event.shiftKey
  if (!step && !isBlack && key !== 'Enter') return
  event.preventDefault()
  // A held step key keeps stepping. A held B or Enter counts once, or black would flip with each
  // repeat.
  if (step) void cmd(step)
  else if (!event.repeat) (isBlack ? toggleBlack : take)()
}

/*
 * Holds the one open sheet and carries out its action. `sheetAction` builds the command for the
 * start slide and sends it with the mode; after a success it closes the sheet and confirms with a
 * vibration and a toast. Unless the item was only added, it then runs `onShown` and goes to the
 * live tab.
 */
import { create } from 'zustand'
import type { PresentCommand, PresentMode } from '#core/remote/command.ts'
import type { Slide } from '#core/slide.ts'
import { withTitle } from '../../shared/texts.ts'
import { cmd, vibrate } from '../commands.ts'
import { gotoTab } from '../tabs.ts'
import { L } from '../texts.ts'
import { toast } from '../toast.tsx'

export interface Sheet {
  title: string
  subtitle: string
  /**
   * The type demands at least one slide, as the sheet starts from the first.
   */
  slides: [Slide, ...Slide[]]
  /** What presents it from that slide on. */
  command: (start: Slide) => PresentCommand
  /** After it went on air or into the preview. */
  onShown?: () => void
}

const OUTCOMES = {
  live: { text: L.sentLive, tone: 'live' },
  cue: { text: L.sentCue, tone: 'cue' },
  add: { text: L.added, tone: 'info' },
} as const

export const useSheet = create(() => ({ sheet: null as Sheet | null }))

export const openSheet = (sheet: Sheet): void => useSheet.setState({ sheet })
export const closeSheet = (): void => useSheet.setState({ sheet: null })

export const sheetControl = (mode: PresentMode): string => `sheet ${mode}`

/** A refusal leaves the sheet open. */
export async function sheetAction(sheet: Sheet, start: Slide, mode: PresentMode): Promise<void> {
  const command = sheet.command(start)
  const done = await cmd(command.cmd, { ...command.payload, mode }, sheetControl(mode))
  // The sheet may have been closed or replaced while the command ran. A newer one must not be
  // closed by this answer, nor the user moved to another tab.
  if (!done || useSheet.getState().sheet !== sheet) return
  closeSheet()
  vibrate(15, 60, 15)
  toast(withTitle(OUTCOMES[mode].text, sheet.title), OUTCOMES[mode].tone)
  if (mode === 'add') return
  sheet.onShown?.()
  gotoTab('live')
}

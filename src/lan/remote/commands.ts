import { create } from 'zustand'
import type { RemoteCommand } from '#core/remote/command.ts'
import { postJson, Unauthorized } from '../shared/connection.ts'
import { openFlashWindow } from './flash.ts'
import { request } from './show.ts'
import { L } from './texts.ts'
import { toast } from './toast.tsx'

/** Longer than the computer waits for its operator window. */
const ANSWER_TIMEOUT_MS = 10_000

export type CommandName = RemoteCommand['cmd']

const FLASH_CMDS: readonly CommandName[] = [
  'take',
  'next',
  'prev',
  'first',
  'last',
  'select',
  'select-index',
  'go-live',
  'present-song',
  'present-verse',
  'standby',
]

const useBusyControls = create<{ controls: string[] }>(() => ({ controls: [] }))

export const useBusy = (control: string): boolean =>
  useBusyControls(({ controls }) => controls.includes(control))

export function vibrate(...pattern: number[]): void {
  if ('vibrate' in navigator) navigator.vibrate(pattern)
}

/** Answers the text of the failure; none for a success, and an empty one where the pairing screen says it. */
async function send(name: CommandName, payload: object): Promise<string | null> {
  const abort = new AbortController()
  const timeout = setTimeout(() => abort.abort(), ANSWER_TIMEOUT_MS)
  try {
    const response = await request(`/cmd/${name}`, { ...postJson(payload), signal: abort.signal })
    if (response.ok) return null
    const { error = '' } = (await response.json().catch(() => ({}))) as { error?: string }
    return L.errors[error] ?? L.errGeneric
  } catch (error) {
    return error instanceof Unauthorized ? '' : L.errOffline
  } finally {
    clearTimeout(timeout)
  }
}

/** A named control is busy until its answer is there, so that a double tap sends one Take. */
export async function cmd(name: CommandName, payload: object = {}, control?: string): Promise<boolean> {
  const busy = useBusyControls.getState().controls
  if (control && busy.includes(control)) return false
  if (control) useBusyControls.setState({ controls: [...busy, control] })
  vibrate(10)
  if (FLASH_CMDS.includes(name)) openFlashWindow()

  const failure = await send(name, payload)
  if (control)
    useBusyControls.setState(({ controls }) => ({ controls: controls.filter((id) => id !== control) }))
  if (failure) {
    vibrate(30, 40, 30)
    toast(failure)
  }
  return failure === null
}

export const take = (): void => void cmd('take', {}, 'take')
export const toggleBlack = (): void => void cmd('toggle-black', {}, 'toggle-black')

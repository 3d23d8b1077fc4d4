// A test that starts the host with an IPC channel stands in for the user: it answers dialogs and sees errors.
import { format } from 'node:util'
import type * as Electron from 'electron'
import { ignore } from './contract.ts'

export type DialogOptions = Electron.OpenDialogOptions | Electron.SaveDialogOptions

export type Report =
  | { type: 'error'; text: string }
  | { type: 'external'; url: string }
  /** Answered with the chosen paths, none for Cancel, in the order of asking. */
  | { type: 'dialog'; options: DialogOptions }

const openDialogs: ((paths: string[]) => void)[] = []

export const isDriven = process.send !== undefined

export const report = (message: Report): void => void process.send?.(message, ignore)

export function askDriver(options: DialogOptions): Promise<string[]> {
  report({ type: 'dialog', options })
  return new Promise((answer) => openDialogs.push(answer))
}

export function connectDriver(onGone: () => void): void {
  process.on('message', (paths: string[]) => openDialogs.shift()?.(paths))
  process.on('disconnect', onGone)
  const { error } = console
  console.error = (...args: unknown[]) => {
    report({ type: 'error', text: format(...args) })
    error(...args)
  }
}

/*
 * Keeps at most one handler for a channel: `handle` fills the map, and `invoke` looks the channel
 * up at the time of the call, so registration must come first.
 */
import type * as Electron from 'electron'
import { type PartOf, strict } from './contract.ts'

type Handler = Parameters<Electron.IpcMain['handle']>[1]

const handlers = new Map<string, Handler>()

export const ipcMain = strict('ipcMain', {
  handle(channel, handler) {
    if (handlers.has(channel)) throw new Error(`Attempted to register a second handler for '${channel}'`)
    handlers.set(channel, handler)
  },
} satisfies PartOf<Electron.IpcMain>)

/** Logs and fails in Electron's words. */
export async function invoke(event: object, channel: string, args: unknown[]): Promise<unknown> {
  try {
    const handler = handlers.get(channel)
    if (!handler) throw new Error(`No handler registered for '${channel}'`)
    // Awaited here so that a rejected promise, too, reaches the catch below.
    return await handler(event as Electron.IpcMainInvokeEvent, ...args)
  } catch (error) {
    console.error(`Error occurred in handler for '${channel}':`, error)
    // `String` puts the error's name before its message, as in "Error: no such file".
    throw new Error(`Error invoking remote method '${channel}': ${String(error)}`, { cause: error })
  }
}

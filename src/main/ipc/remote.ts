/*
 * Connects the operator window with the remote server and OSC, and registers the channels for
 * commands, server changes, PINs and devices. Commands from the window, the server and OSC all
 * meet in one function with one set of dependencies. Whatever starts, stops or restarts the server
 * goes through a single queue, and its answer is a status even when the change fails. The stored
 * LAN option is read anew at each start and for each status. Most channels wait for the storage
 * before their handler runs.
 */
import { trimmedText } from '#core/parse.ts'
import { type RemoteCommand, validateCommand } from '#core/remote/command.ts'
import {
  DEFAULT_REMOTE_PORT,
  isDeviceScope,
  isListenPort,
  MAX_DEVICE_NAME,
  type RemoteServerStatus,
} from '#core/remote/server.ts'
import type { MainContext } from '../context.ts'
import { generateDeviceToken, hashToken } from '../remote/device-token.ts'
import type { OscServer } from '../remote/osc/server.ts'
import { PresentRequests } from '../remote/present-requests.ts'
import { type BuiltFolders, programDeps, type ServedContext } from '../remote/program-deps.ts'
import { type CommandDeps, handleRemoteCommand } from '../remote/run-command.ts'
import { RemoteServer } from '../remote/server.ts'
import { assertId } from '../security/guards.ts'
import type { Handle } from '../shell/router.ts'
import { KeyedQueue } from '../support/keyed-queue.ts'
import { messageOf } from '../support/message-of.ts'
import type { MacroRunner } from './macros.ts'
import { registerOscIpc } from './osc.ts'

/**
 * Lists just the parts of the main context that are used here, so a test can supply a small one.
 */
export type RemoteContext = ServedContext &
  Pick<MainContext, 'storageReady' | 'handle' | 'notify' | 'mainWindow' | 'quitting' | 'runIntent'> & {
    readonly outputs: Pick<MainContext['outputs'], 'update'>
  }

export interface RemoteControl {
  remote: RemoteServer
  osc: OscServer
  /** Loopback first; none while the server is stopped. */
  browserBaseUrls: () => string[]
}

export function registerRemoteIpc(
  ctx: RemoteContext,
  { runMacroById }: Pick<MacroRunner, 'runMacroById'>,
  folders: BuiltFolders,
  now: () => number = Date.now,
): RemoteControl {
  // Commands from the server and OSC do not pass through the waiting handler below, so they need a
  // flag they can ask without waiting.
  let storageOpen = false
  void ctx.storageReady.then(() => (storageOpen = true))
  // Wraps the handler so that it may use the repository at once: a call that comes early is held
  // until the storage is ready.
  const handle: Handle = (channel, handler) =>
    ctx.handle(channel, (...args) => ctx.storageReady.then(() => handler(...args)))

  const presentRequests = new PresentRequests(ctx)
  const commandDeps: CommandDeps = {
    storageOpen: () => storageOpen,
    // Read at each call, because a value copied here would stay as it was at registration.
    isLive: () => ctx.controller.snapshotState.isLive,
    runIntent: ctx.runIntent,
    runningOrder: ctx.runningOrder,
    runMacroById,
    presentInOperatorWindow: presentRequests.presentInOperatorWindow,
  }
  const onCommand = (command: RemoteCommand) => handleRemoteCommand(commandDeps, command)
  // The status function is declared further down, so this must not be called before registration
  // has got that far.
  const onDevicesChanged = () => ctx.notify('remote-devices-changed', status())
  const remote = new RemoteServer({ ...programDeps(ctx, folders), now, onCommand, onDevicesChanged })
  const { osc, syncOsc } = registerOscIpc(ctx, { now, onCommand })
  const queue = new KeyedQueue()

  const storedLan = () => ctx.repo.getAppSettings().remoteLan
  /** With the option that the next start will use, so that the window never promises a closed server and opens one. */
  const status = (): RemoteServerStatus => ({ ...remote.status(), lan: storedLan() })
  // Quitting is checked when the change has its turn, not when it was asked for, so a start that
  // waited in the queue cannot open a server during the quit.
  const start = (port: number) => (ctx.quitting() ? undefined : remote.start(port, storedLan()))

  /** Each change runs whole before the next looks at the server. */
  function changeServer(change: () => unknown): Promise<RemoteServerStatus> {
    // Changes and status requests share this key. With different keys they could overlap, and a
    // LAN change could look at a server that is still starting.
    return queue.run('server', async () => {
      try {
        await change()
        return status()
      } catch (error) {
        // The failure becomes part of a fresh status, so the window gets the reason together with
        // the real state, and the queued call does not reject.
        return { ...status(), error: messageOf(error) }
      } finally {
        // Browser sources come and go with the server, and the show may go on or off air with them.
        ctx.outputs.update()
      }
    })
  }

  // Registered without the wait for storage, as it goes straight to the open requests.
  ctx.handle('remote-command-result', presentRequests.settle)
  handle('control-command', (cmd, payload) => {
    // Yields false for a name that is not a string, so one check below covers both a bad name and
    // a refused payload.
    const command = typeof cmd === 'string' && validateCommand(cmd, payload)
    return command ? onCommand(command) : { ok: false, error: 'invalid-intent' }
  })

  // Behind any change, so that a restart is never reported as a stopped server.
  handle('remote-status', () => queue.run('server', async () => status()))
  // A value that is not a usable port falls back to the default port and is not reported as an
  // error.
  handle('remote-start', (port) => changeServer(() => start(isListenPort(port) ? port : DEFAULT_REMOTE_PORT)))
  handle('remote-stop', () => changeServer(() => remote.stop()))
  handle('remote-set-lan', (lan) =>
    changeServer(async () => {
      // Saved first, because the start below reads the option from the store. Anything but true
      // switches LAN off.
      ctx.repo.saveAppSettings({ remoteLan: lan === true })
      await syncOsc()
      // A running server is started again on its own port to take up the option. A stopped one
      // stays stopped and uses it at its next start.
      if (remote.running) await start(remote.status().port)
    }),
  )
  handle('remote-new-pin', (scope) => {
    // No scope at all is allowed and passed on as such, while an unknown one is refused before any
    // PIN changes.
    if (scope !== undefined && !isDeviceScope(scope)) throw new Error('Invalid remote scope')
    remote.pin.rotate(scope)
    return status()
  })

  handle('remote-list-devices', () => ctx.repo.listDevices())
  handle('remote-revoke-device', (raw) => {
    const id = assertId(raw, 'device id')
    // Revoked in the store before the connection is cut, so a device that comes back at once is
    // already revoked there.
    ctx.repo.revokeDevice(id)
    remote.disconnectDevice(id)
    return ctx.repo.listDevices()
  })
  handle('remote-revoke-all', () => {
    ctx.repo.revokeAllDevices()
    remote.disconnectAll()
    return []
  })
  handle('remote-create-api-key', (name) => {
    const token = generateDeviceToken()
    // The store gets the hash, while the token itself goes out in this answer and is not kept
    // here. A caller that loses it needs a new key.
    const device = ctx.repo.addDevice(trimmedText(name, MAX_DEVICE_NAME) || 'API', hashToken(token), null)
    // The key is added here and not through the server, so the window has to be told from here.
    onDevicesChanged()
    return { token, device }
  })

  return {
    remote,
    osc,
    browserBaseUrls() {
      // With LAN off the server's own list already holds the loopback address, and the set keeps
      // it from appearing twice.
      const { enabled, port, urls } = remote.status()
      return enabled ? [...new Set([`http://127.0.0.1:${port}`, ...urls])] : []
    },
  }
}

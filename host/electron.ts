/*
 * Assembles the object that the program receives when it asks for `electron`, from the
 * neighbouring modules and a few inline stubs, with `strict` making a missing member throw by
 * name.
 */
import { EventEmitter } from 'node:events'
import type * as Electron from 'electron'
import { app } from './app.ts'
import { BrowserWindow } from './browser-window.ts'
import { ignore, type PartOf, strict } from './contract.ts'
import { dialog } from './dialog.ts'
import { ipcMain } from './ipc-main.ts'
import { nativeTheme } from './native-theme.ts'
import { net } from './net.ts'
import { protocol } from './protocol.ts'
import { safeStorage } from './safe-storage.ts'
import { screen } from './screen.ts'
import { session } from './session.ts'
import { shell } from './shell.ts'

const electron = strict('electron', {
  app,
  autoUpdater: strict('autoUpdater', new EventEmitter()),
  BrowserWindow,
  dialog,
  ipcMain,
  Menu: strict('Menu', {
    buildFromTemplate: () => strict('menu', { popup: ignore } satisfies PartOf<Electron.Menu>),
    setApplicationMenu: ignore,
  }),
  nativeTheme,
  net,
  powerMonitor: strict('powerMonitor', new EventEmitter()),
  powerSaveBlocker: strict('powerSaveBlocker', {
    // Nothing is kept awake here, so all calls can share the id 0.
    start: () => 0,
    stop: () => true,
  } satisfies PartOf<Electron.PowerSaveBlocker>),
  protocol,
  safeStorage,
  screen,
  session,
  shell,
} satisfies { [Name in keyof typeof Electron]?: unknown })

/**
 * Under this export name Node's `require` returns the object itself instead of a module namespace.
 */
export { electron as 'module.exports' }

/*
 * Builds the MainContext over the program in `life` and the window in `operator`. The running
 * parts and the window are reached by getters and functions, so each use asks for the current one,
 * and building the context does not call running().
 */
import { app } from 'electron'
import type { MainContext } from '../context.ts'
import { startWorker } from '../shell/bundle.ts'
import { showOpen, showSave } from '../shell/desktop.ts'
import { inLastFolder } from '../shell/last-folder.ts'
import type { Desk } from './desk.ts'
import { runIntent } from './run-intent.ts'

export function createContext(
  { life, operator, mainLocale, mainT }: Desk,
  outputsStarted: Promise<void>,
): MainContext {
  const { running } = life
  return {
    // Spreading or destructuring the context would call these getters once and keep what they
    // gave.
    get repo() {
      return running().repo
    },
    get media() {
      return running().media
    },
    get fonts() {
      return running().fonts
    },
    get controller() {
      return running().controller
    },
    get outputs() {
      return running().outputs
    },
    storageReady: life.storageReady,
    outputsStarted,
    handle: life.router.handle,
    notify: operator.notify,
    mainWindow: () => operator.window,
    quitting: life.quit.quitting,
    mainLocale,
    mainT,
    runIntent: (intent) => runIntent(running(), intent),
    // A new array at each call, in the order of the controller's items.
    runningOrder: () => running().controller.items.filter((item) => !item.standby),
    invalidateTurn: () => running().memos.invalidateTurn(),
    showOpen: (options) =>
      inLastFolder(running().repo, (folder) => showOpen(operator.window, options, folder)),
    showSave: (options) => showSave(operator.window, options),
    startWorker,
    userFolder: (name) => app.getPath(name),
  }
}

// node host/main.ts <folder with a package.json> [switches and arguments], as Electron itself is started.
import { createRequire, registerHooks } from 'node:module'
import { join } from 'node:path'
import { app, manifest } from './app.ts'
import { BrowserWindow } from './browser-window.ts'
import { windowBrowser } from './browsers.ts'
import { createEvent, ignore } from './contract.ts'
import { connectDriver, isDriven } from './driver.ts'
import { screen } from './screen.ts'
import { asksForHeadless, isHeadless } from './switches.ts'

/** The protocol has no event for a screen that comes or goes, nor for a window that moves. */
const POLL_MS = 500

function loadProgram(): void {
  const url = import.meta.resolve('./electron.ts')
  registerHooks({
    resolve: (name, context, next) =>
      name === 'electron' ? { url, shortCircuit: true } : next(name, context),
  })
  process.argv.splice(1, 1)
  createRequire(import.meta.url)(join(app.getAppPath(), manifest.main))
}

async function becomeReady(): Promise<void> {
  if (isHeadless && !asksForHeadless(process.argv))
    console.warn('[host] There is no display: running headless.')
  const starting = windowBrowser()
  // Electron has its locale data loaded by the time that it is ready.
  app.getLocale()
  const { browser, exited } = await starting
  void exited.then((code) => {
    if (code !== 0 && !app.isQuitting) {
      console.error('[host] The browser ended unexpectedly.')
      process.exitCode = 1
    }
    app.quit()
  })
  await screen.refresh(browser)
  if (app.isQuitting) return
  setInterval(() => {
    screen.refresh(browser).catch(ignore)
    for (const window of BrowserWindow.getAllWindows()) window.refresh()
  }, POLL_MS)
  app.emit('ready', createEvent())
}

if (isDriven) connectDriver(() => app.quit())
// As in Electron, the same signal a second time ends the process at once.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.once(signal, () => app.quit())
// Electron, too, carries on after these, but only once its error box has been closed or when the program listens itself.
process.on('uncaughtException', (error) => {
  if (process.listenerCount('uncaughtException') === 1)
    console.error('Uncaught exception in the main process:', error)
})
for (const stream of [process.stdout, process.stderr]) stream.on('error', ignore)

try {
  loadProgram()
  if (!app.isQuitting) await becomeReady()
} catch (error) {
  if (!app.isQuitting) {
    console.error(error)
    app.exit(1)
  }
}

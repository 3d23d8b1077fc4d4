import { app } from 'electron'
import { runProgram } from './program.ts'
import { exitForLackOfLibrary } from './shell/desktop.ts'
import { takeIdentity } from './shell/launch.ts'

function launch(): void {
  try {
    takeIdentity()
  } catch (error) {
    // The lock could not be made there either, and this launch would end without a word, like a second one.
    return void app.whenReady().then(() => exitForLackOfLibrary(error))
  }
  // Asking for the lock hands this launch's arguments to the instance that holds it.
  if (app.requestSingleInstanceLock()) return runProgram()
  app.quit()
  process.exit(0)
}

launch()

import { app } from 'electron'
import { runProgram } from './program.ts'
import { exitForLackOfLibrary } from './shell/desktop.ts'
import { takeIdentity } from './shell/launch.ts'

function launch(): void {
  let isFirst: boolean
  try {
    takeIdentity()
    // Asking for the lock hands this launch's arguments to the instance that holds it.
    isFirst = app.requestSingleInstanceLock()
  } catch (error) {
    // Where no lock can be made, this launch would end without a word, like a second one.
    return void app.whenReady().then(() => exitForLackOfLibrary(error))
  }
  if (isFirst) return runProgram()
  app.quit()
  process.exit(0)
}

launch()

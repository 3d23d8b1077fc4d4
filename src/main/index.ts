import { app } from 'electron'
import { runProgram } from './program.ts'
import { takeIdentity } from './shell/launch.ts'

takeIdentity()
// Asking for the lock hands this launch's arguments to the instance that holds it.
if (app.requestSingleInstanceLock()) {
  runProgram()
} else {
  app.quit()
  process.exit(0)
}

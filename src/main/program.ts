// The whole program, in the order in which it comes to life. It holds no rules: each service keeps its own.
import { targetOf } from '#core/outputs/config.ts'
import { createContext } from './wiring/create-context.ts'
import { createDesk, guardPages, listenToDesktop, openDesktop } from './wiring/desk.ts'
import { Lifetime } from './wiring/lifetime.ts'
import { OutputsStart } from './wiring/outputs-start.ts'
import { serveRequests } from './wiring/serve-requests.ts'
import { startServices } from './wiring/start-services.ts'

/**
 * Builds each part from those made before it: the desk first, then the context and the request
 * handlers that need it. Nothing is booted until the lifetime receives two callbacks, one to start
 * the services and one that uses their sinks to open the desktop.
 */
export function runProgram(): void {
  const life = new Lifetime()
  const desk = createDesk(life)
  listenToDesktop(desk)
  guardPages(desk)

  const outputsStart = new OutputsStart(desk)
  const ctx = createContext(desk, outputsStart.outputsStarted)
  const served = serveRequests(ctx, desk, outputsStart)

  void life.boot(
    () => startServices(ctx, desk, served, outputsStart),
    ({ sinks }) => {
      // One enabled output aimed at a display is enough; a disabled one does not count.
      const projects = outputsStart
        .storedOutputs()
        .some((output) => output.enabled && targetOf(output) === 'display')
      if (projects) sinks.hideDock()
      openDesktop(desk)
      outputsStart.awaitRunningOrder()
    },
  )
}

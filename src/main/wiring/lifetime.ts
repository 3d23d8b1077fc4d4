import { app } from 'electron'
import { exitForLackOfLibrary } from '../shell/desktop.ts'
import { OrderlyQuit } from '../shell/quit.ts'
import { RequestRouter } from '../shell/router.ts'
import { runFinalShutdown } from './final-shutdown.ts'
import type { Services } from './services.ts'

/** The services from the opening of the library to its closing. What is built before them reaches them through here. */
export class Lifetime {
  readonly router = new RequestRouter()
  readonly #ready = Promise.withResolvers<void>()
  readonly storageReady = this.#ready.promise
  #services: Services | undefined
  #booting: Promise<void> | undefined

  readonly quit = new OrderlyQuit({
    app,
    shutDown: async () => {
      // A library that is being opened is finished first and then closed like any other.
      await this.#booting
      if (this.#services) await runFinalShutdown(this.#services, () => this.router.close())
    },
  })

  /** Undefined until the library is open. */
  get services(): Services | undefined {
    return this.#services
  }

  readonly running = (): Services => {
    if (!this.#services) throw new Error('The library is not open yet')
    return this.#services
  }

  /** A quit that comes meanwhile leaves out the steps that have not begun. */
  async boot(start: () => Promise<Services>, show: (services: Services) => void): Promise<void> {
    await app.whenReady()
    if (this.quit.quitting()) return
    this.#booting = start()
      .then((services) => {
        this.#services = services
        // The window opens meanwhile; its requests wait.
        void services.swept.then(() => this.#ready.resolve())
        if (!this.quit.quitting()) show(services)
      })
      .catch(exitForLackOfLibrary)
  }
}

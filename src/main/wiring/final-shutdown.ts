import type { Services } from './services.ts'

/** Whatever fails on the way, the final backup is still taken. */
async function attempt(failure: string, step: () => unknown): Promise<void> {
  try {
    await step()
  } catch (error) {
    console.error(failure, error)
  }
}

/** In this order, so that nothing touches the library or reopens an output once the final backup has begun. */
export async function runFinalShutdown(services: Services, refuseRequests: () => void): Promise<void> {
  const { controller, outputs, remoteControl, cloud, updater } = services
  services.stopHourlyBackups()
  await attempt('[shell] the last changes may be lost', services.leavePage)
  controller.dispose()
  await attempt('[updater] stop failed', () => updater.stop())
  await attempt('[calvesta] stop failed', () => cloud.stop())
  await attempt('[outputs] stop failed', () => outputs.dispose())
  await attempt('[remote] stop failed', () => remoteControl.remote.stop())
  await attempt('[osc] stop failed', () => remoteControl.osc.stop())
  await attempt('[calvesta] flush failed', () => cloud.flush())

  // Not sooner: what the operator saved a moment before the quit belongs in the library.
  refuseRequests()
  await attempt('[backup] final backup failed', services.backUp)
  try {
    services.repo.db.close()
  } catch {
    // Every write is committed, and the next start finishes what closing would have done.
  }
}

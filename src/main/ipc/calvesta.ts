/*
 * Connects request channels to the service behind `cloud`. Each handler awaits the service anew,
 * so a request made before the storage is ready waits instead of failing, and only the plan id
 * comes from the caller and is checked.
 */
import type { CalvestaService } from '../calvesta/service.ts'
import type { MainContext } from '../context.ts'
import { assertId } from '../security/guards.ts'

/** `cloud` resolves when the storage is ready. */
export function registerCalvestaIpc(
  { handle }: Pick<MainContext, 'handle'>,
  cloud: () => Promise<CalvestaService>,
): void {
  handle('calvesta-status', async () => (await cloud()).getStatus())
  handle('calvesta-connect', async () => (await cloud()).connect())
  handle('calvesta-disconnect', async () => (await cloud()).disconnect())
  handle('calvesta-list-plans', async () => (await cloud()).listPlans())
  handle('calvesta-open-plan', async (id) => (await cloud()).openPlan(assertId(id, 'plan id')))

  handle('calvesta-cancel', async () => {
    const service = await cloud()
    service.cancelConnect()
    return true as const
  })

  handle('calvesta-sync', async () => {
    const service = await cloud()
    await service.syncNow()
    // Read after the sync, so the answer shows its outcome.
    return service.getStatus()
  })
}

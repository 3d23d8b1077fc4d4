import { reportFailure } from './toasts.ts'

/** For a save whose result is on screen already. It never rejects, and it rolls nothing back. */
export async function persist(write: Promise<unknown>, reload?: () => unknown): Promise<boolean> {
  try {
    await write
    return true
  } catch (error) {
    reportFailure('Save failed:', error, 'errors.saveFailed')
    reload?.()
    return false
  }
}

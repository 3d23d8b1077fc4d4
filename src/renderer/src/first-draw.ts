import { useStore } from './store/state.ts'

/** A library that takes longer is shown as skeletons. */
const LONGEST_WAIT_MS = 150

/** So that the window is laid out once: in its own language and colours, and with its rows. */
export async function readyForFirstDraw(): Promise<void> {
  const { promise, resolve } = Promise.withResolvers<void>()
  const stop = useStore.subscribe(({ isLoading }) => isLoading || resolve())
  setTimeout(resolve, LONGEST_WAIT_MS)
  await promise
  stop()
}

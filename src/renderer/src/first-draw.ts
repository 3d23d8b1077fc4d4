import { useStore } from './store/state.ts'

/** A library that takes longer is shown as skeletons. */
const LONGEST_WAIT_MS = 150

/** Those of `styles/fonts.css`. Without them the window would be laid out in the system's fonts first. */
export function loadInterfaceFonts(): void {
  for (const family of ['Inter Interface', 'Archivo Variable', 'Hanken Grotesk Variable'])
    document.fonts.load(`1em "${family}"`).catch(() => {})
}

/** So that the window is laid out once: in its own language and colours, and with its rows. */
export async function readyForFirstDraw(): Promise<void> {
  if (!useStore.getState().isLoading) return
  const { promise, resolve } = Promise.withResolvers<void>()
  const stop = useStore.subscribe(({ isLoading }) => isLoading || resolve())
  setTimeout(resolve, LONGEST_WAIT_MS)
  await promise
  stop()
}

/** A window that is covered or minimised paints nothing. */
const LONGEST_WAIT_MS = 100

/** Settles once what has been changed so far is on the screen. */
export const afterPaint = (): Promise<void> =>
  new Promise((resolve) => {
    setTimeout(resolve, LONGEST_WAIT_MS)
    requestAnimationFrame(() => setTimeout(resolve))
  })

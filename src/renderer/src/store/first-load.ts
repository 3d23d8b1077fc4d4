const firstLoad = Promise.withResolvers<void>()

/** Settles when the first running order has been published, or the load has failed. */
export const whenLoaded = (): Promise<void> => firstLoad.promise

export function finishFirstLoad(): void {
  // For whoever drives the window from outside.
  document.documentElement.dataset.published = ''
  firstLoad.resolve()
}

const firstLoad = Promise.withResolvers<void>()

/** Settles when the first running order has been published, or the load has failed. */
export const whenLoaded = (): Promise<void> => firstLoad.promise

export function finishFirstLoad(): void {
  performance.mark('published')
  firstLoad.resolve()
}

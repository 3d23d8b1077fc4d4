/** For running-order items, their slides and saved services; valid as a record id and as a slide id. */
export const newItemId = (): string => `${Date.now().toString(36)}-${crypto.randomUUID().slice(0, 8)}`

/** For records that the window makes itself; passes the main process's `isValidId`. */
export const newId = (prefix: string): string => `${prefix}-${newItemId()}`

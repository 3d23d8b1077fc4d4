/** For records that the window makes itself; passes the main process's `isValidId`. */
export const newId = (prefix: string): string =>
  `${prefix}-${Date.now().toString(36)}-${crypto.randomUUID().slice(0, 8)}`

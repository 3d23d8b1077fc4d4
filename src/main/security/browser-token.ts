import { randomBytes } from 'node:crypto'

/** The access key of a browser source. Only the main process makes one. */
export const newBrowserToken = (): string => randomBytes(32).toString('base64url')

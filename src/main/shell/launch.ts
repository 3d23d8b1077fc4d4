// What the operating system must be told before the application is ready.
import { accessSync, constants, existsSync, mkdirSync } from 'node:fs'
import { resolve } from 'node:path'
import { app } from 'electron'
import { PRODUCT_NAME } from '#core/brand/product.ts'
import { DEEP_LINK_SCHEME } from '#core/calvesta/deep-link.ts'
import { resolveUserDataDir } from './user-data.ts'

/** An installed application ignores the variables that serve development. */
export const devEnv: NodeJS.ProcessEnv = app.isPackaged ? {} : process.env

/** Comes first: the single-instance lock lives in the user data directory. Throws when that cannot be written. */
export function takeIdentity(): void {
  app.setName(PRODUCT_NAME)
  const chosen = devEnv.ORVANTA_USER_DATA_DIR || resolveUserDataDir(app.getPath('appData'), existsSync)
  mkdirSync(chosen, { recursive: true })
  accessSync(chosen, constants.W_OK)
  app.setPath('userData', resolve(chosen))
}

export function registerDeepLinkScheme(): void {
  const script = process.argv[1]
  if (app.isPackaged) app.setAsDefaultProtocolClient(DEEP_LINK_SCHEME)
  // Without the script the system would start a bare runtime that cannot find the application.
  else if (devEnv.ORVANTA_REGISTER_PROTOCOL === '1' && script) {
    app.setAsDefaultProtocolClient(DEEP_LINK_SCHEME, process.execPath, [resolve(script)])
  }
}

import { existsSync } from 'node:fs'
import { app, BrowserWindow } from 'electron'
import { PRODUCT_NAME } from '#core/product.ts'
import { hardenWebContents } from './security/harden.ts'
import { loadPage, RENDERER_DIR, sandboxedPage } from './shell/bundle.ts'
import { resolveUserDataDir } from './shell/user-data.ts'

const devEnv = app.isPackaged ? {} : process.env

app.setName(PRODUCT_NAME)
app.setPath(
  'userData',
  devEnv.ORVANTA_USER_DATA_DIR || resolveUserDataDir(app.getPath('appData'), existsSync),
)

const location = { devUrl: devEnv.ORVANTA_DEV_SERVER_URL || null, rendererDir: RENDERER_DIR }
hardenWebContents(location)

app.on('window-all-closed', () => app.quit())
void app.whenReady().then(() => {
  const window = new BrowserWindow({ width: 1280, height: 800, webPreferences: sandboxedPage('index') })
  return loadPage(window, location, 'index')
})

// The desktop's own surfaces: the menu, the about panel, dialogs and the system browser.
import { join } from 'node:path'
import {
  app,
  type BrowserWindow,
  dialog,
  Menu,
  type OpenDialogOptions as NativeOptions,
  powerSaveBlocker,
  shell,
} from 'electron'
import { MAKER_COPYRIGHT, MAKER_WEBSITE_URL, PRODUCT_NAME } from '#core/brand/product.ts'
import { resolveLocale, translator, type Translator } from '#i18n/index.ts'
import { isSafeExternalUrl } from '../security/trust.ts'
import { messageOf } from '../support/message-of.ts'
import { buildCommit } from './bundle.ts'
import { menuTemplate } from './menu.ts'

export interface OpenDialogOptions {
  title: string
  multiple?: boolean
  /** Extensions without their dot; "*" is every file. */
  filters: { name: string; extensions: readonly string[] }[]
}

export interface SaveDialogOptions extends Omit<OpenDialogOptions, 'multiple'> {
  fileName: string
}

/** Only for addresses that stand in our own code. */
export const openFixedAddress = (url: string): void =>
  void shell.openExternal(url).catch((error: unknown) => console.warn('A link could not be opened:', error))

export async function openCheckedAddress(url: string): Promise<void> {
  if (!isSafeExternalUrl(url)) throw new Error('Refusing to open a non-https URL')
  await shell.openExternal(url)
}

export function setApplicationMenu(t: Translator, checkForUpdates: () => void): void {
  const template = menuTemplate(t, {
    platform: process.platform,
    productName: PRODUCT_NAME,
    dev: !app.isPackaged,
    openExternal: openFixedAddress,
    checkForUpdates,
  })
  Menu.setApplicationMenu(Menu.buildFromTemplate(template))
}

export function showIdentity(): void {
  app.setAboutPanelOptions({
    applicationName: PRODUCT_NAME,
    applicationVersion: app.getVersion(),
    version: buildCommit,
    copyright: MAKER_COPYRIGHT,
    website: MAKER_WEBSITE_URL,
  })
  try {
    if (!app.isPackaged) app.dock?.setIcon(join(app.getAppPath(), 'build', 'icon.png'))
  } catch {
    // The runtime's own icon does for a development run.
  }
}

export function showOpen(
  parent: BrowserWindow | null,
  { title, multiple, filters }: OpenDialogOptions,
  folder: string | null,
) {
  const options: NativeOptions = {
    title,
    ...(folder && { defaultPath: folder }),
    properties: multiple ? ['openFile', 'multiSelections'] : ['openFile'],
    filters: nativeFilters(filters),
  }
  return parent ? dialog.showOpenDialog(parent, options) : dialog.showOpenDialog(options)
}

export async function showSave(
  parent: BrowserWindow | null,
  { title, fileName, filters }: SaveDialogOptions,
): Promise<string | null> {
  const options = { title, defaultPath: fileName, filters: nativeFilters(filters) }
  const answer = await (parent ? dialog.showSaveDialog(parent, options) : dialog.showSaveDialog(options))
  return answer.canceled || !answer.filePath ? null : answer.filePath
}

function nativeFilters(filters: OpenDialogOptions['filters']) {
  return filters.map(({ name, extensions }) => ({ name, extensions: [...extensions] }))
}

let screenLock: number | undefined

/** A slide that stands through a sermon counts as no activity: the system would switch the projector off. */
export function keepScreensOn(on: boolean): void {
  if (screenLock !== undefined) powerSaveBlocker.stop(screenLock)
  screenLock = on ? powerSaveBlocker.start('prevent-display-sleep') : undefined
}

/** Without a listener the runtime halts the whole process behind an error box until somebody has closed it. */
export function carryOnAfterErrors(): void {
  process.on('uncaughtException', (error) => console.error('[shell] uncaught exception', error))
}

export function exitForLackOfLibrary(error: unknown): void {
  console.error('[storage] failed to open database', error)
  // In the system's language: the operator's choice lies in the library that failed.
  const t = translator(resolveLocale(app.getLocale()))
  dialog.showErrorBox(PRODUCT_NAME, t('dialogs.dbOpenFailed', { message: messageOf(error) }))
  app.exit(1)
}

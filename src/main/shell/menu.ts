/*
 * Builds the application menu and the context menu over text as plain data, which the caller turns
 * into native menus. Nothing here touches the running application: the platform, the translator
 * and the actions all come in as arguments. Most items carry an Electron role, which supplies the
 * behaviour, and take their label from the one table of role labels. The others bring a click
 * handler that calls back into the caller.
 */
import type { MenuItemConstructorOptions as Item } from 'electron'
import { MAKER_SUPPORT_EMAIL, MAKER_WEBSITE_URL } from '#core/brand/product.ts'
import type { MessageKey, Translator } from '#i18n/index.ts'

export interface MenuOptions {
  platform: NodeJS.Platform
  productName: string
  dev: boolean
  /**
   * Gets a `mailto:` address as well as the website's, so it must not be limited to https.
   */
  openExternal: (url: string) => void
  /** Without it the menu has no such item. */
  checkForUpdates?: (() => void) | undefined
}

/** What the web view reports with a right click. */
export interface EditMenuParams {
  isEditable: boolean
  selectionText: string
  /**
   * Empty when the word under the pointer is not misspelled; suggestions are then ignored.
   */
  misspelledWord: string
  dictionarySuggestions: string[]
  /**
   * A false flag greys its item out but leaves it in place, so the menu over a text field keeps
   * its layout.
   */
  editFlags: Record<'canUndo' | 'canRedo' | 'canCut' | 'canCopy' | 'canPaste' | 'canSelectAll', boolean>
}

const SEPARATOR: Item = { type: 'separator' }
const MAX_SUGGESTIONS = 5

// Outside macOS the platform's own labels exist only in English, so every role gets ours.
const ROLE_LABELS = {
  about: 'menu.about',
  services: 'menu.services',
  hide: 'menu.hide',
  hideOthers: 'menu.hideOthers',
  unhide: 'menu.showAll',
  quit: 'menu.quit',
  close: 'menu.closeWindow',
  undo: 'menu.undo',
  redo: 'menu.redo',
  cut: 'menu.cut',
  copy: 'menu.copy',
  paste: 'menu.paste',
  selectAll: 'menu.selectAll',
  reload: 'menu.reload',
  toggleDevTools: 'menu.devTools',
  resetZoom: 'menu.resetZoom',
  zoomIn: 'menu.zoomIn',
  zoomOut: 'menu.zoomOut',
  togglefullscreen: 'menu.fullScreen',
  windowMenu: 'menu.window',
  minimize: 'menu.minimize',
  zoom: 'menu.zoom',
  front: 'menu.front',
  help: 'menu.help',
} as const satisfies Partial<Record<NonNullable<Item['role']>, MessageKey>>

type Role = keyof typeof ROLE_LABELS

/**
 * On macOS the application menu comes first and holds About, the update check and Quit. Elsewhere
 * About and Quit move to File, and the update check goes to the end of Help behind a separator.
 */
export function menuTemplate(t: Translator, options: MenuOptions): Item[] {
  const { productName: name, openExternal, checkForUpdates } = options
  const mac = options.platform === 'darwin'
  // The product name is passed for every role, though only labels with a placeholder for it, such
  // as "About X", make use of it.
  const item = (role: Role): Item => ({ role, label: t(ROLE_LABELS[role], { name }) })
  const items = (...roles: (Role | '-')[]) => roles.map((role) => (role === '-' ? SEPARATOR : item(role)))
  // A list of one or none, so that spreading it into a submenu adds no gap when there is no update
  // check.
  const updates: Item[] = checkForUpdates
    ? [{ label: t('menu.checkUpdates'), click: () => checkForUpdates() }]
    : []

  const applicationMenu: Item = {
    label: name,
    submenu: [
      item('about'),
      ...updates,
      ...items('-', 'services', '-', 'hide', 'hideOthers', 'unhide', '-', 'quit'),
    ],
  }
  // The separator belongs to this group: without developer items the View menu would otherwise
  // begin with a line.
  const developerItems = options.dev ? items('reload', 'toggleDevTools', '-') : []
  return [
    ...(mac ? [applicationMenu] : []),
    { label: t('menu.file'), submenu: mac ? items('close') : items('about', '-', 'quit') },
    { label: t('menu.edit'), submenu: items('undo', 'redo', '-', 'cut', 'copy', 'paste', 'selectAll') },
    {
      label: t('menu.view'),
      submenu: [...developerItems, ...items('resetZoom', 'zoomIn', 'zoomOut', '-', 'togglefullscreen')],
    },
    {
      ...item('windowMenu'),
      submenu: mac ? items('minimize', 'zoom', '-', 'front') : items('minimize', 'zoom', 'close'),
    },
    {
      ...item('help'),
      submenu: [
        { label: t('menu.website'), click: () => openExternal(MAKER_WEBSITE_URL) },
        { label: t('menu.support'), click: () => openExternal(`mailto:${MAKER_SUPPORT_EMAIL}`) },
        ...(!mac && checkForUpdates ? [SEPARATOR, ...updates] : []),
      ],
    },
  ]
}

/** The menu over text fields and selected text; empty where there is none to show. */
export function editMenuTemplate(
  t: Translator,
  params: EditMenuParams,
  replaceMisspelling: (word: string) => void,
): Item[] {
  const { editFlags: flags } = params
  const item = (role: Role, enabled: boolean): Item => ({ role, label: t(ROLE_LABELS[role]), enabled })
  // Text that cannot be edited offers Copy alone, and only when more than white space is selected.
  // An empty list tells the caller that there is no menu to show.
  if (!params.isEditable) return params.selectionText.trim() ? [item('copy', flags.canCopy)] : []

  // With no words left the separator below is dropped too, and the menu begins with Undo.
  const words = params.misspelledWord ? params.dictionarySuggestions.slice(0, MAX_SUGGESTIONS) : []
  return [
    ...words.map((word) => ({ label: word, click: () => replaceMisspelling(word) })),
    ...(words.length > 0 ? [SEPARATOR] : []),
    item('undo', flags.canUndo),
    item('redo', flags.canRedo),
    SEPARATOR,
    item('cut', flags.canCut),
    item('copy', flags.canCopy),
    item('paste', flags.canPaste),
    SEPARATOR,
    item('selectAll', flags.canSelectAll),
  ]
}

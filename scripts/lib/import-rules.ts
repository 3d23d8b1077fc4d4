// Who may import whom, for the linter. Each message says what to do instead.
import type { OxlintOverride } from 'oxlint'

/**
 * One forbidden kind of import. `regex` is matched against the address as the import statement
 * writes it; the two options let type imports through, or the names listed.
 */
interface Ban {
  regex: string
  message: string
  allowTypeImports?: boolean
  allowImportNames?: string[]
}

/**
 * Catches relative imports that climb at least one folder. With `main`, '../main/x.ts' and
 * '../../src/main/db/x.ts' match and './main/x.ts' does not. `folders` goes into the regex as it
 * is, so several are joined by |.
 */
const byPath = (folders: string, message: string): Ban => ({
  regex: String.raw`^(\.\./)+(src/)?(${folders})/`,
  message,
})
const byName = (folders: string, message: string): Ban => ({ regex: `^#(${folders})/`, message })
/**
 * Makes a copy, so the ban passed in stays strict wherever else it is used.
 */
const typesOnly = (ban: Ban): Ban => ({ ...ban, allowTypeImports: true })

const EVERYWHERE = [
  byPath(
    'core|render|song-formats|i18n|bridge',
    'Import another folder by its name (#core/…, #render/…, #song-formats/…, #i18n/…, #bridge/…).',
  ),
  byPath('host|e2e|scripts|bench', 'The program never imports its tools or its test runtime.'),
]
const MAIN = byPath(
  'main',
  'Only the main process uses src/main. Move a shared record or rule to core; ask for anything else through the bridge.',
)
const PAGES = byPath('renderer', 'Only the pages use src/renderer. Move a shared record or rule to core.')
const ELECTRON: Ban = {
  regex: '^electron(/|$)',
  message: 'Only src/main and src/bridge talk to Electron. Take what you need as an argument.',
}
const REACT: Ban = { regex: '^react(-dom)?(/|$)', message: 'Views live in render, src/renderer and src/lan.' }
const NODE: Ban = {
  regex: '^node:',
  message:
    'This code also runs in a page. Take what you need from Node as an argument, or put the code in src/main.',
}

const NODE_CATALOGUES: Ban = {
  regex: '^#i18n/(index|catalogues)',
  message: 'These catalogues are read from the disk. A view has `useT`, other code of the page `storeT`.',
  allowTypeImports: true,
}

const SHARED = [MAIN, PAGES, ELECTRON, NODE]

/**
 * The key is a glob for the folder, the list what its files may not import besides `EVERYWHERE`.
 * `NODE` and `NODE_CATALOGUES` must go in as these very objects, because the rules for tests take
 * them out again by identity.
 */
const BANS: Record<string, Ban[]> = {
  '{core,song-formats}': [
    ...SHARED,
    REACT,
    byName(
      'render|song-formats|i18n|bridge',
      'This folder imports only core. Take texts and measures as arguments.',
    ),
  ],
  render: [
    ...SHARED,
    byName(
      'song-formats|i18n|bridge',
      'The slide renderer imports only core. Take texts and addresses as props.',
    ),
  ],
  'src/i18n': [
    ...SHARED,
    REACT,
    byName('render|song-formats|bridge', 'The translator imports only the locale list of core.'),
  ],
  'src/main': [
    PAGES,
    REACT,
    byName('render', 'Slides are laid out in the pages. Move a shared rule to core.'),
  ],
  'src/bridge': [
    MAIN,
    PAGES,
    REACT,
    NODE,
    typesOnly(byName('core|render|song-formats|i18n', 'A bridge holds no logic: import types only.')),
  ],
  'src/lan': [
    MAIN,
    ELECTRON,
    NODE,
    {
      regex: String.raw`/renderer/`,
      message:
        'The kit needs a new browser. Of the operator window, a LAN page takes the glyphs and the tokens only.',
      allowImportNames: ['GLYPHS'],
    },
    {
      regex: '^#render/',
      message: 'A LAN page draws no slides: of the renderer it takes the clock only.',
      allowImportNames: ['useTickingClock', 'clockOffsetFrom'],
    },
    {
      regex: '^#i18n/(index|english|catalogues|page-catalogues|translator|formatter|messages)',
      message: 'No catalogue enters a LAN page: add the text to src/i18n/lan-texts.ts.',
    },
    byName('song-formats|bridge', 'A LAN page talks to the LAN server only.'),
  ],
  'src/renderer': [
    MAIN,
    ELECTRON,
    NODE,
    NODE_CATALOGUES,
    byName('song-formats', 'Song files are read in the main process: ask through the bridge.'),
    typesOnly(byName('bridge', "A page gets its API from the window: import the bridge's types only.")),
  ],
}

/** From the ground up: a folder of the main process imports only those before it. */
const MAIN_FOLDERS =
  'support security db shell media fonts presentation outputs songs migration remote calvesta updater ipc wiring'.split(
    ' ',
  )

/**
 * For a file that several overrides match, the last one sets the rule and replaces the earlier
 * patterns, so each call has to pass the full list.
 */
const forbid = (files: string, patterns: Ban[]): OxlintOverride => ({
  files: [files],
  rules: { 'no-restricted-imports': ['error', { patterns }] },
})

const MAIN_BANS = [...EVERYWHERE, ...(BANS['src/main'] ?? [])]

/**
 * Bans the folders that come after this one. For `db`, at index 2, those are `shell` to `wiring`:
 * there '../shell/x.ts' is an error and '../support/x.ts' is not.
 */
function keepBelow(folder: string, index: number): OxlintOverride {
  const message = `That folder stands on src/main/${folder}. Take what you need of it as an argument, and join the two in src/main/wiring.`
  return forbid(`src/main/${folder}/**`, [
    ...MAIN_BANS,
    byPath(MAIN_FOLDERS.slice(index + 1).join('|'), message),
  ])
}

/**
 * Order matters, since a later entry overrides an earlier one. Tests follow their folder's entry
 * and may use Node and the catalogues on disk. Tests and fixtures of the main process come after
 * the `keepBelow` entries, which frees them from the order of the folders. The last folder has
 * nothing after it to ban and gets no such entry.
 */
export const IMPORT_RULES: OxlintOverride[] = [
  ...Object.entries(BANS).flatMap(([folder, bans]) => [
    forbid(`${folder}/**`, [...EVERYWHERE, ...bans]),
    forbid(`${folder}/**/*.test.ts`, [
      ...EVERYWHERE,
      ...bans.filter((ban) => ![NODE, NODE_CATALOGUES].includes(ban)),
    ]),
  ]),
  ...MAIN_FOLDERS.slice(0, -1).map(keepBelow),
  forbid('src/main/**/*.{test,fixture}.ts', MAIN_BANS),
  forbid('host/**', [
    {
      regex: String.raw`^#|^\.\./`,
      message: 'The host runs any built bundle and knows nothing of the program.',
    },
  ]),
]

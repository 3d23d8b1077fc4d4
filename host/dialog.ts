import { execFile, spawnSync } from 'node:child_process'
import { statSync } from 'node:fs'
import type * as Electron from 'electron'
import { type PartOf, strict } from './contract.ts'
import { askDriver, type DialogOptions, isDriven } from './driver.ts'
import { isHeadless } from './switches.ts'

const ZENITY_MODES: Record<string, string> = { multiSelections: '--multiple', openDirectory: '--directory' }

/** In a locale that is ASCII or not installed it refuses a title with an accent, which would look like Cancel. */
const ZENITY_OPTIONS = { env: { ...process.env, LC_ALL: 'C.UTF-8' } }

/** Its patterns tell capitals from small letters; Electron's do not. */
const anyCase = (text: string) =>
  text.replace(/[a-z]/gi, (char) => `[${char.toLowerCase()}${char.toUpperCase()}]`)
const patternOf = (extension: string) => (extension === '*' ? '*' : `*.${anyCase(extension)}`)

/** It goes into a folder only when the path ends in a slash. */
const asZenityPath = (path: string) =>
  statSync(path, { throwIfNoEntry: false })?.isDirectory() ? `${path}/` : path

function askZenity(
  { title = '', defaultPath, filters = [], properties = [] }: DialogOptions,
  mode: string[],
) {
  const args = [
    '--file-selection',
    '--separator=\n',
    `--title=${title}`,
    ...mode,
    ...(defaultPath ? [`--filename=${asZenityPath(defaultPath)}`] : []),
    ...properties.flatMap((property) => ZENITY_MODES[property] ?? []),
    ...filters.map(
      ({ name, extensions }) => `--file-filter=${name} | ${extensions.map(patternOf).join(' ')}`,
    ),
  ]
  return new Promise<string[]>((resolve) => {
    const zenity = execFile('zenity', args, ZENITY_OPTIONS, (error, chosen) => {
      process.off('exit', close)
      if (error?.code === 'ENOENT') console.error('[host] File dialogs need zenity: install it.')
      resolve(chosen.split('\n').filter(Boolean))
    })
    const close = () => zenity.kill()
    process.once('exit', close)
  })
}

/** The options come last, with or without a window before them. */
async function choose(args: unknown[], mode: string[] = []): Promise<string[]> {
  const options = args.at(-1) as DialogOptions
  if (isDriven) return askDriver(options)
  if (!isHeadless) return askZenity(options, mode)
  console.warn(`[host] Cancelled the dialog "${options.title ?? ''}": there is no display to show it on.`)
  return []
}

export const dialog = strict('dialog', {
  async showOpenDialog(...args: unknown[]) {
    const filePaths = await choose(args)
    return { canceled: filePaths.length === 0, filePaths }
  },
  async showSaveDialog(...args: unknown[]) {
    const [filePath = ''] = await choose(args, ['--save', '--confirm-overwrite'])
    return { canceled: !filePath, filePath }
  },
  showErrorBox(title, text) {
    console.error(`${title}: ${text}`)
    if (!isHeadless)
      spawnSync('zenity', ['--error', '--no-markup', `--title=${title}`, `--text=${text}`], ZENITY_OPTIONS)
  },
} satisfies PartOf<Electron.Dialog>)

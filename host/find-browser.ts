import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

// The binaries themselves come first: the start scripts of Linux packages add switches of their own.
const LINUX_BINARIES = [
  '/usr/lib/chromium/chromium',
  '/opt/google/chrome/chrome',
  '/opt/microsoft/msedge/msedge',
]
const COMMANDS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'microsoft-edge']
const MAC_APPS = ['Chromium', 'Google Chrome', 'Microsoft Edge']
const WINDOWS_PROGRAMS = ['Google/Chrome/Application/chrome.exe', 'Microsoft/Edge/Application/msedge.exe']

const within = (folders: (string | undefined)[], names: string[]) =>
  names.flatMap((name) => folders.flatMap((folder) => (folder ? [join(folder, name)] : [])))

/** An installed Chromium, Chrome or Edge; `ORVANTA_BROWSER` names one that lies elsewhere. */
export function findBrowser(env = process.env): string | undefined {
  if (env.ORVANTA_BROWSER) return env.ORVANTA_BROWSER
  return [
    ...LINUX_BINARIES,
    ...within((env.PATH ?? '').split(delimiter), COMMANDS),
    ...MAC_APPS.map((app) => `/Applications/${app}.app/Contents/MacOS/${app}`),
    ...within([env.PROGRAMFILES, env['PROGRAMFILES(X86)'], env.LOCALAPPDATA], WINDOWS_PROGRAMS),
  ].find((path) => existsSync(path))
}

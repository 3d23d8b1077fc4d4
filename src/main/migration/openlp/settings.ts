/*
 * Collects the program's settings as raw text, from the registry on Windows and from files
 * elsewhere. Whatever is missing or fails adds nothing, and null means that nothing was found at
 * all.
 */
import { execFile } from 'node:child_process'
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { MIB } from '#core/limits.ts'
import { fileSize } from '../../support/file-size.ts'

const CONFIG_FILES = ['openlp/openlp.conf', 'OpenLP/OpenLP.conf']
const PROPERTY_LISTS = ['org.openlp.OpenLP.plist', 'org.openlp.plist', 'com.openlp.OpenLP.plist']
/**
 * A command that runs for over five seconds or prints more than maxBuffer counts as failed, and
 * its partial output is dropped.
 */
const COMMAND_OPTIONS = { timeout: 5000, maxBuffer: 8 * MIB, windowsHide: true }

/** Answers the output; nothing when the command fails. */
type RunCommand = (command: string, args: string[]) => Promise<string>

const runCommand: RunCommand = (command, args) =>
  new Promise((resolve) => {
    execFile(command, args, COMMAND_OPTIONS, (error, output) => resolve(error ? '' : output))
  })

/** All that is found, as one text: the list of the program's videos is only there. */
export async function readOpenLpSettings(
  platform: string,
  home: string,
  run = runCommand,
): Promise<string | null> {
  if (platform === 'win32')
    return (await run('reg', ['query', String.raw`HKCU\Software\OpenLP`, '/s'])) || null

  const texts: string[] = []
  for (const name of CONFIG_FILES) {
    texts.push(await readFile(join(home, '.config', name), 'utf8').catch(() => ''))
  }
  for (const name of platform === 'darwin' ? PROPERTY_LISTS : []) {
    const file = join(home, 'Library', 'Preferences', name)
    // The dash after -o sends the XML to the output; without it plutil would overwrite the
    // preferences.
    if (await fileSize(file)) texts.push(await run('/usr/bin/plutil', ['-convert', 'xml1', '-o', '-', file]))
  }
  return texts.filter(Boolean).join('\n') || null
}

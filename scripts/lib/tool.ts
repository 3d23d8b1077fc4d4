import { spawn } from 'node:child_process'
import { delimiter, join } from 'node:path'
import { MODULES, ROOT } from './paths.ts'

export interface ToolResult {
  ok: boolean
  /** Empty when the tool wrote straight to the terminal. */
  output: string
}

/** Runs a command of an installed package in the project's root. */
export function runTool(name: string, args: string[], stdio: 'pipe' | 'inherit'): Promise<ToolResult> {
  const env = { ...process.env, PATH: join(MODULES, '.bin') + delimiter + (process.env.PATH ?? '') }
  // On Windows the packages' commands are batch files, which only a shell starts.
  const child = spawn(name, args, { cwd: ROOT, env, stdio, shell: process.platform === 'win32' })
  let output = ''
  for (const stream of [child.stdout, child.stderr]) stream?.on('data', (chunk) => (output += String(chunk)))
  return new Promise((resolve) => {
    child.on('error', (error) => resolve({ ok: false, output: error.message }))
    child.on('close', (code) => resolve({ ok: code === 0, output }))
  })
}

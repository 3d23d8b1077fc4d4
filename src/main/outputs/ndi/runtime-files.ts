import { posix, win32 } from 'node:path'

/** Where the NDI runtime that the user has installed may lie, the likeliest first. */
export function runtimeFiles(platform: NodeJS.Platform, env: NodeJS.ProcessEnv): string[] {
  const named = [env.NDI_RUNTIME_DIR_V6, env.NDI_RUNTIME_DIR_V5].flatMap((dir) => dir || [])
  if (platform === 'win32') {
    // A program started from a window that is older than the installation does not have the variables.
    const usual = ['NDI 6 Runtime/v6', 'NDI 6 Tools/Runtime', 'NDI 5 Runtime/v5', 'NDI 5 Tools/Runtime'].map(
      (dir) => win32.join(env.ProgramFiles || 'C:/Program Files', 'NDI', dir),
    )
    return [...named, ...usual].map((dir) => win32.join(dir, 'Processing.NDI.Lib.x64.dll'))
  }
  if (platform === 'darwin') return [...named, '/usr/local/lib'].map((dir) => posix.join(dir, 'libndi.dylib'))
  // The system's loader looks for a name without a folder on its own path.
  return [...named, '', '/usr/local/lib'].flatMap((dir) =>
    ['libndi.so.6', 'libndi.so.5'].map((name) => posix.join(dir, name)),
  )
}

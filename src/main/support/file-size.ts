import { statSync } from 'node:fs'
import { stat } from 'node:fs/promises'

/** Null for whatever is not a regular file that can be reached. */
export async function fileSize(path: string): Promise<number | null> {
  const status = await stat(path).catch(() => null)
  return status?.isFile() ? status.size : null
}

export function fileSizeSync(path: string): number | null {
  try {
    const status = statSync(path)
    return status.isFile() ? status.size : null
  } catch {
    return null
  }
}

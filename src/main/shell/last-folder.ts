import { dirname } from 'node:path'
import type { Repository } from '../db/repository.ts'

const KEY = 'lastDialogFolder'

/** Left to itself, every file dialog would begin in Downloads. */
export async function inLastFolder<Choice extends { filePaths: string[] }>(
  repo: Repository,
  showDialog: (folder: string | null) => Promise<Choice>,
): Promise<Choice> {
  const choice = await showDialog(repo.getKv(KEY))
  const [file] = choice.filePaths
  try {
    if (file) repo.setKv(KEY, dirname(file))
  } catch {
    // The choice counts all the same.
  }
  return choice
}

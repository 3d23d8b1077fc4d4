/*
 * Hands an import job to `runInWorker`, which gets a callback and so decides itself when the
 * worker starts.
 */
import type { SongImportResult } from '#core/songs/import-result.ts'
import { runInWorker, type StartWorker } from '../support/run-in-worker.ts'
import type { SongImportJob } from './import.ts'

export const importSongsInWorker = (
  startWorker: StartWorker,
  job: SongImportJob,
): Promise<SongImportResult> => runInWorker(() => startWorker('import-worker', job))

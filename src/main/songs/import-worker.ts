import { parentPort, workerData } from 'node:worker_threads'
import { runSongImport, type SongImportJob } from './import.ts'

// A failure is left unhandled: that is how it reaches whoever started the worker.
void runSongImport(workerData as SongImportJob).then((result) => parentPort?.postMessage(result))

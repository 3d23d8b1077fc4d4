import { messageOf } from '../../support/message-of.ts'
import { readOpenLpBible } from './bible.ts'
import { readOpenLpSongs } from './songs.ts'
import { type StockQuestion, takeOpenLpStock } from './stock.ts'

export type OpenLpJob =
  | { kind: 'songs'; file: string }
  | { kind: 'bible'; file: string; name: string }
  | ({ kind: 'stock' } & StockQuestion)

interface Answers {
  songs: ReturnType<typeof readOpenLpSongs>
  bible: ReturnType<typeof readOpenLpBible>
  stock: ReturnType<typeof takeOpenLpStock>
}

/** A file that cannot be read is an answer, so that it is not taken for a fault of the worker. */
export type OpenLpJobResult = { ok: true; answer: Answers[keyof Answers] } | { ok: false; error: string }

/** Rejects when the database cannot be read. */
export type ReadOpenLp = <Job extends OpenLpJob>(job: Job) => Promise<Answers[Job['kind']]>

function answerTo(job: OpenLpJob): Answers[keyof Answers] {
  switch (job.kind) {
    case 'songs':
      return readOpenLpSongs(job.file)
    case 'bible':
      return readOpenLpBible(job.file, job.name)
    case 'stock':
      return takeOpenLpStock(job)
  }
}

export function runOpenLpJob(job: OpenLpJob): OpenLpJobResult {
  try {
    return { ok: true, answer: answerTo(job) }
  } catch (error) {
    return { ok: false, error: messageOf(error) }
  }
}

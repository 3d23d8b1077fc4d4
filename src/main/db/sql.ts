import type { DatabaseSync, StatementSync } from 'node:sqlite'

export type Cell = string | number | null

/** Preparing is the costly part of a query, and the same few run over and over. */
export function statementCache(db: DatabaseSync): (sql: string) => StatementSync {
  const statements = new Map<string, StatementSync>()
  return (sql) => {
    let statement = statements.get(sql)
    if (!statement) statements.set(sql, (statement = db.prepare(sql)))
    return statement
  }
}

// Immediate, so that a lock held by another process is waited for at the start instead of failing half-way.
const OUTER = { begin: 'BEGIN IMMEDIATE', commit: 'COMMIT', rollback: 'ROLLBACK' }
const INNER = {
  begin: 'SAVEPOINT nested',
  commit: 'RELEASE nested',
  rollback: 'ROLLBACK TO nested; RELEASE nested',
}

/** All of `work` or nothing. Inside another transaction it can fail alone, and commits only with that one. */
export function transaction<T>(db: DatabaseSync, work: () => T): T {
  const { begin, commit, rollback } = db.isTransaction ? INNER : OUTER
  db.exec(begin)
  try {
    const result = work()
    db.exec(commit)
    return result
  } catch (error) {
    // On a full disk SQLite has already rolled back, and a second rollback would hide the reason.
    if (db.isTransaction) db.exec(rollback)
    throw error
  }
}

/** A cut can split a surrogate pair, and half of one is not UTF-8. */
const wellFormed = (cells: Cell[]): Cell[] =>
  cells.map((cell) => (typeof cell === 'string' ? cell.toWellFormed() : cell))

/** Queries over one connection, each prepared once. */
export class Sql {
  readonly #db: DatabaseSync
  readonly #statement: (sql: string) => StatementSync

  constructor(db: DatabaseSync) {
    this.#db = db
    this.#statement = statementCache(db)
  }

  /** Whether a row was changed. */
  run(sql: string, ...cells: Cell[]): boolean {
    return this.changes(sql, ...cells) > 0
  }

  /** Runs it, and answers how many rows were changed. */
  changes(sql: string, ...cells: Cell[]): number {
    return Number(this.#statement(sql).run(...wellFormed(cells)).changes)
  }

  // oxlint-disable-next-line typescript/no-unnecessary-type-parameters -- the caller names its query's columns
  get<Row>(sql: string, ...cells: Cell[]): Row | undefined {
    return this.#statement(sql).get(...wellFormed(cells)) as Row | undefined
  }

  all<Row>(sql: string, ...cells: Cell[]): Row[] {
    return this.#statement(sql).all(...wellFormed(cells)) as Row[]
  }

  /** Rows that leave the storage as they are: SQLite's own have no prototype. */
  records<Row extends object>(sql: string, ...cells: Cell[]): Row[] {
    return this.all<Row>(sql, ...cells).map((row) => ({ ...row }))
  }

  /** No write may start before the loop over these rows has ended. */
  iterate<Row>(sql: string, ...cells: Cell[]): Iterable<Row> {
    return this.#statement(sql).iterate(...wellFormed(cells)) as Iterable<Row>
  }

  /** Of a query that answers one number. */
  number(sql: string, ...cells: Cell[]): number {
    return Number(Object.values(this.get<object>(sql, ...cells) ?? {})[0])
  }

  transaction<T>(work: () => T): T {
    return transaction(this.#db, work)
  }
}

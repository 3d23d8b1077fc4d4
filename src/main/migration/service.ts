import {
  emptyResult,
  libraryKey,
  MIGRATION_PARTS,
  type MigrationResult,
  type MigrationSource,
} from '#core/library/migration.ts'
import { asList } from '#core/parse.ts'
import type { MigrationDeps } from './deps.ts'
import { MigrationRun } from './run.ts'
import { countsOf, detectSources, type SourceContent } from './sources.ts'

const seenKey = ({ app, dir }: SourceContent) => libraryKey(app, dir)

/** Finds the libraries of other programs on this computer and imports them, one at a time. */
export class MigrationService {
  readonly #deps: MigrationDeps
  /** Of the latest scan: a page names a library by its id, never by a path. */
  #sources = new Map<unknown, SourceContent>()
  /** Two runs at once would each miss the other's songs and store duplicates. */
  #running = false

  constructor(deps: MigrationDeps) {
    this.#deps = deps
  }

  async scan(): Promise<MigrationSource[]> {
    const found = await detectSources(this.#deps.env)
    const seen = this.#deps.getSeen()
    const sources = new Map(found.map((content, index) => [`${content.app}:${index}`, content]))
    this.#sources = sources
    return Array.from(sources, ([id, content]) => ({
      id,
      app: content.app,
      path: content.dir,
      counts: countsOf(content),
      mediaBytes: content.mediaFiles.reduce((sum, { size }) => sum + size, 0),
      seen: seen.includes(seenKey(content)),
    }))
  }

  /** They are no longer offered at start-up. */
  dismiss(ids: readonly string[]): void {
    this.#markSeen(ids.flatMap((id) => this.#sources.get(id) ?? []))
  }

  async run(request: { sourceId?: unknown; parts?: unknown }): Promise<MigrationResult> {
    if (this.#running) return emptyResult('busy')
    const source = this.#sources.get(request.sourceId)
    if (!source) return emptyResult('unknown-source')
    if (this.#deps.isLive()) return emptyResult('live')

    this.#running = true
    try {
      const parts = MIGRATION_PARTS.filter((part) => asList(request.parts).includes(part))
      const result = await new MigrationRun(this.#deps, source).import(parts)
      // Not by its id: a scan during the run may have given that to another library.
      this.#markSeen([source])
      return result
    } finally {
      this.#running = false
    }
  }

  #markSeen(sources: SourceContent[]): void {
    if (sources.length > 0)
      this.#deps.setSeen([...new Set([...this.#deps.getSeen(), ...sources.map(seenKey)])])
  }
}

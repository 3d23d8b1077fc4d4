import { join, resolve } from 'node:path'

export const ROOT = resolve(import.meta.dirname, '..', '..')
export const OUT = join(ROOT, 'out')
/** What the tools remember between runs; safe to delete. */
export const CACHE = join(ROOT, '.cache')
export const MODULES = join(ROOT, 'node_modules')

import { readFile, stat } from 'node:fs/promises'
import { basename } from 'node:path'
import type { PdfPickResult } from '#core/library/media.ts'
import { DECK_LIMITS, MIB } from '#core/limits.ts'

export const PDF_MAX_BYTES = 100 * MIB

const SIGNATURE = '%PDF-'

/** The operator window draws the pages itself, so it gets the bytes, but never the path. */
export async function readPdf(path: string): Promise<NonNullable<PdfPickResult>> {
  const status = await stat(path)
  if (!status.isFile() || status.size > PDF_MAX_BYTES) return { error: 'too-large' }
  const data = await readFile(path)
  if (data.toString('latin1', 0, SIGNATURE.length) !== SIGNATURE) return { error: 'not-pdf' }
  const name = basename(path).replace(/\.pdf$/i, '')
  return { name: name.slice(0, DECK_LIMITS.name), data }
}

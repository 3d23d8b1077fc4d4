/*
 * Parses CSV text into headers and data rows of equal width. parseCsv checks the size, strips a
 * byte order mark, has readRows split the text by the delimiter found in its first line, and then
 * checks the row count. Failures are thrown as CsvError, whose code is also its message and whose
 * details hold the limit that was exceeded, if any.
 */
import { MIB } from '#core/limits.ts'

const DELIMITERS = [',', ';', '\t']

export class CsvError extends Error {
  override readonly name = 'CsvError'
  readonly code: 'CSV_TOO_LARGE' | 'CSV_EMPTY' | 'ROW_LIMIT_EXCEEDED'
  readonly details: Record<string, number>

  constructor(code: CsvError['code'], details: Record<string, number> = {}) {
    super(code)
    this.code = code
    this.details = details
  }
}

export interface CsvTable {
  headers: string[]
  /** Each as long as `headers`. */
  rows: string[][]
}

/** The most frequent one outside quotes in the first line. */
function delimiterOf(text: string): string {
  const [firstLine = ''] = text.split('\n', 1)
  // In 'Title;"Smith, J, K";Key' the quoted commas vanish, which leaves ";" with three pieces
  // against one. On a tie the earlier delimiter stays.
  const unquoted = firstLine.replace(/"[^"]*"?/g, '')
  const count = (delimiter: string) => unquoted.split(delimiter).length
  return DELIMITERS.reduce((best, delimiter) => (count(delimiter) > count(best) ? delimiter : best))
}

function readRows(text: string): string[][] {
  const delimiter = delimiterOf(text)
  const rows: string[][] = []
  let row: string[] = []
  let cell = ''
  let quoted = false

  // Blank rows are dropped, so the headers are the first row with content and a closing line break
  // adds nothing.
  function endCell(endsRow: boolean): void {
    row.push(cell.trim())
    cell = ''
    if (!endsRow) return
    if (row.some(Boolean)) rows.push(row)
    row = []
  }

  for (let index = 0; index < text.length; index++) {
    const char = text.charAt(index)
    if (char === '"') {
      // A doubled quote inside quotes stands for one; the second is skipped so that it does not
      // end the quoting.
      if (quoted && text[index + 1] === '"') cell += text.charAt(++index)
      else quoted = !quoted
    } else if (quoted) cell += char
    else if (char === delimiter || char === '\n') endCell(char === '\n')
    else if (char !== '\r') cell += char
  }
  endCell(true)
  return rows
}

export function parseCsv(text: string, { maxBytes = 5 * MIB, maxRows = 10_000 } = {}): CsvTable {
  // UTF-8 never takes fewer bytes than a string has units, so the length alone can refuse a text
  // before it is encoded.
  if (text.length > maxBytes || new TextEncoder().encode(text).length > maxBytes) {
    throw new CsvError('CSV_TOO_LARGE', { limitBytes: maxBytes })
  }
  const [headers, ...rows] = readRows(text.replace(/^\uFEFF/, ''))
  if (!headers) throw new CsvError('CSV_EMPTY')
  if (rows.length > maxRows) throw new CsvError('ROW_LIMIT_EXCEEDED', { limit: maxRows, total: rows.length })
  return { headers, rows: rows.map((row) => headers.map((_, column) => row[column] ?? '')) }
}

import type { SongUsage } from '#core/songs/song.ts'
import type { Translator } from '#i18n/index.ts'

const COLUMNS = [
  ['usage.colDate', 'usedOn'],
  ['usage.colTitle', 'title'],
  ['usage.colArtist', 'artist'],
  ['usage.colCcli', 'ccliNumber'],
  ['usage.colCopyright', 'copyright'],
] as const

/** The apostrophe keeps a spreadsheet from running a title as a formula. */
function cell(value = ''): string {
  const text = value.replace(/\r?\n/g, ' ').replace(/^[=+\-@\t\r]/, "'$&")
  return `"${text.replaceAll('"', '""')}"`
}

/** With a byte-order mark: spreadsheets read accents wrongly without it. */
export function usageCsv(records: readonly SongUsage[], t: Translator): string {
  const header = COLUMNS.map(([heading]) => cell(t(heading)))
  const rows = records.map((record) => COLUMNS.map(([, field]) => cell(record[field])))
  return `\uFEFF${[header, ...rows].map((row) => `${row.join()}\r\n`).join('')}`
}

// The lists that the operator edits and saves as a whole. Their records arrive validated;
// a row that was damaged on disk is skipped, so that it never reaches a page.
import { isList } from '#core/parse.ts'
import { type MacroDef, parseMacros } from '#core/show/macro.ts'
import { parsePropDef, type PropDef } from '#core/show/prop.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import type { MessagePreset, TimerPreset } from '#core/timers/presets.ts'
import { asText, now } from '../cells.ts'
import type { Sql } from '../sql.ts'
import { replaceList, storedRecords } from './ordered-list.ts'

/**
 * The JSON holds the complete record, its id included; the id column is written separately by
 * replaceList.
 */
const whole = (record: object) => ({ data_json: JSON.stringify(record) })

/**
 * Only damaged rows, which arrive as null, are dropped. The fields of a theme are not checked
 * here, so the cast relies on what was saved.
 */
export const listThemes = (sql: Sql) => storedRecords(sql, 'themes').filter(Boolean) as PresentationTheme[]

/**
 * Two themes with one id at places 0 and 1 leave a single row, the later one at position 1. The
 * gap does no harm, since reading uses only the order.
 */
export function replaceThemes(sql: Sql, themes: readonly PresentationTheme[]): void {
  // Checked before replaceList, which begins by emptying the table.
  if (!isList(themes)) throw new Error('Invalid themes')
  const time = now()
  replaceList<PresentationTheme>(sql, themes, {
    table: 'themes',
    idLabel: 'theme id',
    row: (theme) => ({ name: asText(theme.name), ...whole(theme), updated_at: time }),
    laterIdWins: true,
  })
}

/**
 * Presets live in plain columns, so the aliases restore the property names that
 * replaceTimerPresets mapped to column names.
 */
export function listTimerPresets(sql: Sql): TimerPreset[] {
  return sql.records(
    'SELECT id, name, mode, duration_ms AS durationMs, target_time AS targetTime FROM timer_presets ORDER BY position',
  )
}

export function replaceTimerPresets(sql: Sql, presets: readonly TimerPreset[]): void {
  replaceList(sql, presets, {
    table: 'timer_presets',
    idLabel: 'timer preset id',
    // The keys returned here become the column names of the INSERT, so they must match the table.
    row: ({ name, mode, durationMs, targetTime }) => ({
      name,
      mode,
      duration_ms: durationMs,
      target_time: targetTime,
    }),
  })
}

export function listMessagePresets(sql: Sql): MessagePreset[] {
  return sql.records('SELECT id, text, kind FROM message_presets ORDER BY position')
}

export function replaceMessagePresets(sql: Sql, presets: readonly MessagePreset[]): void {
  replaceList(sql, presets, {
    table: 'message_presets',
    idLabel: 'message preset id',
    // Picks the two fields by name: spreading the preset would turn any further property into a
    // column name and bring in the id again.
    row: ({ text, kind }) => ({ text, kind }),
  })
}

/**
 * The parser gets the list as a whole, nulls of damaged rows included, and leaves those out.
 */
export const listMacros = (sql: Sql): MacroDef[] => parseMacros(storedRecords(sql, 'macros'))

export function replaceMacros(sql: Sql, macros: readonly MacroDef[]): void {
  replaceList(sql, macros, { table: 'macros', idLabel: 'macro id', row: whole })
}

/**
 * Parsed one by one; the empty array makes flatMap drop a record that fails.
 */
export const listProps = (sql: Sql): PropDef[] =>
  storedRecords(sql, 'props').flatMap((record) => parsePropDef(record) ?? [])

export function replaceProps(sql: Sql, props: readonly PropDef[]): void {
  replaceList(sql, props, { table: 'props', idLabel: 'prop id', row: whole })
}

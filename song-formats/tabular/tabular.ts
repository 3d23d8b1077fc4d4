/*
 * Reads a CSV table with one song per row. Columns are found by matching the headers against names
 * in several languages, and are matched a second time after the cells have shown whether a chosen
 * column is of any use. Every row is then read through the same columns, where a field without a
 * column reads as an empty cell. Errors from parseCsv pass through to the caller.
 */
import { cleanLine, cleanText, themeList } from '../clean.ts'
import { type ParsedSong, songIfTitled } from '../parsed-song.ts'
import { blockStructure } from '../section-builder.ts'
import { mapColumns } from './columns.ts'
import { parseCsv } from './csv.ts'

/**
 * The order is a priority: when two fields fit equally well, mapColumns serves the earlier one
 * first.
 */
const TABULAR_FIELDS = ['title', 'author', 'ccliNumber', 'defaultKey', 'copyright', 'tags', 'lyrics'] as const
type Field = (typeof TABULAR_FIELDS)[number]

const words = (list: string) => list.split(' ')

/**
 * Headers are compared as bare lower-case letters and digits, so an alias must be written that way
 * too. "Song Key" equals "songkey" and goes to the key, ahead of the partial match of "song" for
 * the title.
 */
const TABULAR_ALIASES: Record<Field, string[]> = {
  title: words('title songtitle song name titolo canto cantico titulo cancion titre chant musica'),
  author: words(
    'author artist writer composer authors autore artista compositore autor compositor auteur compositeur',
  ),
  ccliNumber: words('ccli cclinumber ccliid cclisongnumber songid numeroccli'),
  defaultKey: words('key songkey defaultkey tonalita tono tonalidad tonalite tom'),
  copyright: words('copyright rights publisher diritti editore derechos droits direitos'),
  tags: words('tags themes theme topics categories category tag temi tema categoria temas categorias'),
  lyrics: words('lyrics text words testo parole letra paroles texto'),
}

/** From "22025" or "CCLI Song # 22025", but not from a program's own id. */
const ccliNumberIn = (cell: string) => /^(?:ccli\D*|#\s*)?(\d+)$/i.exec(cell)?.[1]

/** Exports of databases write an empty cell this way. */
const cellAt = (row: string[], column: number | null) =>
  column === null || row[column] === 'NULL' ? '' : (row[column] ?? '')

/** A well-named column that is of no use, such as a program's own ids, gives way to the next best. */
function usefulColumns(headers: string[], rows: string[][]): Record<Field, number | null> {
  const { ccliNumber, lyrics } = mapColumns(headers, TABULAR_FIELDS, TABULAR_ALIASES)
  const cells = (column: number | null) => rows.map((row) => cellAt(row, column)).filter(Boolean)
  const numbers = cells(ccliNumber)
  // A number column with no filled cells is kept, but one whose cells all fail the pattern is
  // given up, as is a lyrics column without text.
  const useless = [
    numbers.length > 0 && !numbers.some(ccliNumberIn) ? ccliNumber : null,
    cells(lyrics).length === 0 ? lyrics : null,
  ]
  // Blanking a header instead of removing it keeps the column numbers valid for the rows; an empty
  // header scores 0 and is not chosen again.
  const others = headers.map((header, column) => (useless.includes(column) ? '' : header))
  return mapColumns(others, TABULAR_FIELDS, TABULAR_ALIASES)
}

export function parseTabular(text: string, name: string): ParsedSong[] {
  const { headers, rows } = parseCsv(text)
  const columns = usefulColumns(headers, rows)
  return rows.flatMap((row) => {
    const cell = (field: Field) => cellAt(row, columns[field])
    const lyrics = cleanText(cell('lyrics'))
    return songIfTitled({
      title: cleanLine(cell('title')),
      author: cleanLine(cell('author')),
      copyright: cleanLine(cell('copyright')),
      ccliNumber: ccliNumberIn(cell('ccliNumber')),
      defaultKey: cleanLine(cell('defaultKey')),
      themes: themeList(cell('tags')),
      lyrics,
      ...blockStructure(lyrics),
      sourceFormat: 'tabular',
      sourceFile: name,
    })
  })
}

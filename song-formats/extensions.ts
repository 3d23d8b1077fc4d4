/** What the import dialog offers. A file without an extension is read too. */
export const SONG_FILE_EXTENSIONS: readonly string[] =
  'cho chopro chordpro chord crd pro pro4 pro5 pro6 xml osz qsp sng usr bin txt json csv tsv zip'.split(' ')

const REFUSALS = {
  easyworship: ['db', 'ews', 'sqlite'],
  mediashout: ['mdb', 'accdb'],
  pdf: ['pdf'],
  word: ['doc', 'docx'],
  powerpoint: ['ppt', 'pptx'],
  'spreadsheet-binary': ['xls', 'xlsx'],
}

/** Each with the detail by which the report explains the refusal. */
export const REFUSED_EXTENSIONS: ReadonlyMap<string, string> = new Map(
  Object.entries(REFUSALS).flatMap(([detail, extensions]) =>
    extensions.map((extension) => [extension, detail] as const),
  ),
)

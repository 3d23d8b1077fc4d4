/*
 * Turns one table of names into the list of Bible books that the rest of the code consults by
 * position, by id or by name. The table's rows are read by position, both across and down: the
 * column decides the language, and the row decides the book's number. The list is built once, when
 * the module loads, and the map by id is built from it right after, so both hand out the same book
 * objects. Readers of numbered tables take a book from the list by index, while renaming and the
 * OSIS reader go through the map.
 */
import { bookAliases } from './book-aliases.ts'

/**
 * The language fields are named by the codes in `BOOK_NAME_LANGUAGES`, because `localizedBookName`
 * reads `book[language]` directly. Another language therefore needs a field here, a column in
 * `NAMES`, and a place in both the destructuring below and `canonNames`.
 */
export interface CanonBook {
  /** The book's key in every language. */
  osis: string
  /**
   * Also the name `parseOsisBible` gives to a book of the canon, whose file supplies only the id.
   * `localizedBookName` counts it as standard whatever the previous language was.
   */
  en: string
  /**
   * Also the name `namedBook` gives to a book known only by its number: "1" takes index 0 and
   * becomes "Genesi". Like `en`, it may be replaced on a change of language without `previous`.
   */
  it: string
  /**
   * `localizedBookName` recognises a Spanish name by this field only when `previous` is "es".
   * Without that, "Éxodo" counts as the user's own name and stays.
   */
  es: string
  /**
   * Needs `previous` to be "fr" in the same way, unless the folded name equals the id, the English
   * or the Italian one.
   */
  fr: string
  /**
   * Often spelled as in Spanish, such as "Romanos" and "Salmos". The lookup by name allows it,
   * because both spellings lead to the same id.
   */
  pt: string
  /**
   * Ordinals are written without a full stop. `foldName` turns the stop and the space after it
   * into one space, so "1. Samuel" still finds "1 Samuel".
   */
  de: string
  /** The abbreviations of all six languages: lower case, no spaces, each of one book only. */
  abbr: readonly string[]
}

// oxfmt-ignore
const NAMES = [
  ['Gen', 'Genesis', 'Genesi', 'Génesis', 'Genèse', 'Gênesis', 'Genesis'],
  ['Exod', 'Exodus', 'Esodo', 'Éxodo', 'Exode', 'Êxodo', 'Exodus'],
  ['Lev', 'Leviticus', 'Levitico', 'Levítico', 'Lévitique', 'Levítico', 'Levitikus'],
  ['Num', 'Numbers', 'Numeri', 'Números', 'Nombres', 'Números', 'Numeri'],
  ['Deut', 'Deuteronomy', 'Deuteronomio', 'Deuteronomio', 'Deutéronome', 'Deuteronômio', 'Deuteronomium'],
  ['Josh', 'Joshua', 'Giosuè', 'Josué', 'Josué', 'Josué', 'Josua'],
  ['Judg', 'Judges', 'Giudici', 'Jueces', 'Juges', 'Juízes', 'Richter'],
  ['Ruth', 'Ruth', 'Rut', 'Rut', 'Ruth', 'Rute', 'Rut'],
  ['1Sam', '1 Samuel', '1 Samuele', '1 Samuel', '1 Samuel', '1 Samuel', '1 Samuel'],
  ['2Sam', '2 Samuel', '2 Samuele', '2 Samuel', '2 Samuel', '2 Samuel', '2 Samuel'],
  ['1Kgs', '1 Kings', '1 Re', '1 Reyes', '1 Rois', '1 Reis', '1 Könige'],
  ['2Kgs', '2 Kings', '2 Re', '2 Reyes', '2 Rois', '2 Reis', '2 Könige'],
  ['1Chr', '1 Chronicles', '1 Cronache', '1 Crónicas', '1 Chroniques', '1 Crônicas', '1 Chronik'],
  ['2Chr', '2 Chronicles', '2 Cronache', '2 Crónicas', '2 Chroniques', '2 Crônicas', '2 Chronik'],
  ['Ezra', 'Ezra', 'Esdra', 'Esdras', 'Esdras', 'Esdras', 'Esra'],
  ['Neh', 'Nehemiah', 'Neemia', 'Nehemías', 'Néhémie', 'Neemias', 'Nehemia'],
  ['Esth', 'Esther', 'Ester', 'Ester', 'Esther', 'Ester', 'Ester'],
  ['Job', 'Job', 'Giobbe', 'Job', 'Job', 'Jó', 'Hiob'],
  ['Ps', 'Psalms', 'Salmi', 'Salmos', 'Psaumes', 'Salmos', 'Psalmen'],
  ['Prov', 'Proverbs', 'Proverbi', 'Proverbios', 'Proverbes', 'Provérbios', 'Sprüche'],
  ['Eccl', 'Ecclesiastes', 'Ecclesiaste', 'Eclesiastés', 'Ecclésiaste', 'Eclesiastes', 'Prediger'],
  ['Song', 'Song of Solomon', 'Cantico dei Cantici', 'Cantares', 'Cantique des cantiques', 'Cânticos', 'Hoheslied'],
  ['Isa', 'Isaiah', 'Isaia', 'Isaías', 'Ésaïe', 'Isaías', 'Jesaja'],
  ['Jer', 'Jeremiah', 'Geremia', 'Jeremías', 'Jérémie', 'Jeremias', 'Jeremia'],
  ['Lam', 'Lamentations', 'Lamentazioni', 'Lamentaciones', 'Lamentations', 'Lamentações', 'Klagelieder'],
  ['Ezek', 'Ezekiel', 'Ezechiele', 'Ezequiel', 'Ézéchiel', 'Ezequiel', 'Hesekiel'],
  ['Dan', 'Daniel', 'Daniele', 'Daniel', 'Daniel', 'Daniel', 'Daniel'],
  ['Hos', 'Hosea', 'Osea', 'Oseas', 'Osée', 'Oséias', 'Hosea'],
  ['Joel', 'Joel', 'Gioele', 'Joel', 'Joël', 'Joel', 'Joel'],
  ['Amos', 'Amos', 'Amos', 'Amós', 'Amos', 'Amós', 'Amos'],
  ['Obad', 'Obadiah', 'Abdia', 'Abdías', 'Abdias', 'Obadias', 'Obadja'],
  ['Jonah', 'Jonah', 'Giona', 'Jonás', 'Jonas', 'Jonas', 'Jona'],
  ['Mic', 'Micah', 'Michea', 'Miqueas', 'Michée', 'Miquéias', 'Micha'],
  ['Nah', 'Nahum', 'Naum', 'Nahúm', 'Nahum', 'Naum', 'Nahum'],
  ['Hab', 'Habakkuk', 'Abacuc', 'Habacuc', 'Habacuc', 'Habacuque', 'Habakuk'],
  ['Zeph', 'Zephaniah', 'Sofonia', 'Sofonías', 'Sophonie', 'Sofonias', 'Zefanja'],
  ['Hag', 'Haggai', 'Aggeo', 'Hageo', 'Aggée', 'Ageu', 'Haggai'],
  ['Zech', 'Zechariah', 'Zaccaria', 'Zacarías', 'Zacharie', 'Zacarias', 'Sacharja'],
  ['Mal', 'Malachi', 'Malachia', 'Malaquías', 'Malachie', 'Malaquias', 'Maleachi'],
  ['Matt', 'Matthew', 'Matteo', 'Mateo', 'Matthieu', 'Mateus', 'Matthäus'],
  ['Mark', 'Mark', 'Marco', 'Marcos', 'Marc', 'Marcos', 'Markus'],
  ['Luke', 'Luke', 'Luca', 'Lucas', 'Luc', 'Lucas', 'Lukas'],
  ['John', 'John', 'Giovanni', 'Juan', 'Jean', 'João', 'Johannes'],
  ['Acts', 'Acts', 'Atti', 'Hechos', 'Actes', 'Atos', 'Apostelgeschichte'],
  ['Rom', 'Romans', 'Romani', 'Romanos', 'Romains', 'Romanos', 'Römer'],
  ['1Cor', '1 Corinthians', '1 Corinzi', '1 Corintios', '1 Corinthiens', '1 Coríntios', '1 Korinther'],
  ['2Cor', '2 Corinthians', '2 Corinzi', '2 Corintios', '2 Corinthiens', '2 Coríntios', '2 Korinther'],
  ['Gal', 'Galatians', 'Galati', 'Gálatas', 'Galates', 'Gálatas', 'Galater'],
  ['Eph', 'Ephesians', 'Efesini', 'Efesios', 'Éphésiens', 'Efésios', 'Epheser'],
  ['Phil', 'Philippians', 'Filippesi', 'Filipenses', 'Philippiens', 'Filipenses', 'Philipper'],
  ['Col', 'Colossians', 'Colossesi', 'Colosenses', 'Colossiens', 'Colossenses', 'Kolosser'],
  ['1Thess', '1 Thessalonians', '1 Tessalonicesi', '1 Tesalonicenses', '1 Thessaloniciens', '1 Tessalonicenses', '1 Thessalonicher'],
  ['2Thess', '2 Thessalonians', '2 Tessalonicesi', '2 Tesalonicenses', '2 Thessaloniciens', '2 Tessalonicenses', '2 Thessalonicher'],
  ['1Tim', '1 Timothy', '1 Timoteo', '1 Timoteo', '1 Timothée', '1 Timóteo', '1 Timotheus'],
  ['2Tim', '2 Timothy', '2 Timoteo', '2 Timoteo', '2 Timothée', '2 Timóteo', '2 Timotheus'],
  ['Titus', 'Titus', 'Tito', 'Tito', 'Tite', 'Tito', 'Titus'],
  ['Phlm', 'Philemon', 'Filemone', 'Filemón', 'Philémon', 'Filemom', 'Philemon'],
  ['Heb', 'Hebrews', 'Ebrei', 'Hebreos', 'Hébreux', 'Hebreus', 'Hebräer'],
  ['Jas', 'James', 'Giacomo', 'Santiago', 'Jacques', 'Tiago', 'Jakobus'],
  ['1Pet', '1 Peter', '1 Pietro', '1 Pedro', '1 Pierre', '1 Pedro', '1 Petrus'],
  ['2Pet', '2 Peter', '2 Pietro', '2 Pedro', '2 Pierre', '2 Pedro', '2 Petrus'],
  ['1John', '1 John', '1 Giovanni', '1 Juan', '1 Jean', '1 João', '1 Johannes'],
  ['2John', '2 John', '2 Giovanni', '2 Juan', '2 Jean', '2 João', '2 Johannes'],
  ['3John', '3 John', '3 Giovanni', '3 Juan', '3 Jean', '3 João', '3 Johannes'],
  ['Jude', 'Jude', 'Giuda', 'Judas', 'Jude', 'Judas', 'Judas'],
  ['Rev', 'Revelation', 'Apocalisse', 'Apocalipsis', 'Apocalypse', 'Apocalipse', 'Offenbarung'],
] as const

/** A book's place is its number: Bibles of 66 books, and other programs, name books by it. */
export const CANON: readonly CanonBook[] = NAMES.map(([osis, en, it, es, fr, pt, de]) => {
  // The row is bound by position: the first gives osis "Gen", en "Genesis", it "Genesi". Two
  // languages swapped in the pattern would still compile, since all are strings, and names would
  // appear in the wrong language. The abbreviations come from the id alone, at load time.
  return { osis, en, it, es, fr, pt, de, abbr: bookAliases(osis) }
})

/**
 * Keys match exactly, capitals included: "Gen" is found and "GEN" is not. If two rows shared an
 * id, the later one would hide the earlier here, though `CANON` would still hold both.
 */
export const CANON_BY_OSIS: ReadonlyMap<string, CanonBook> = new Map(CANON.map((book) => [book.osis, book]))

/**
 * The id is left out, so `osisForName` adds it itself. Repeats stay in: Ruth gives "Rut" three
 * times, which does no harm in a map to one id. A name shared by two books would lead to the later
 * one.
 */
export const canonNames = ({ en, it, es, fr, pt, de }: CanonBook): string[] => [en, it, es, fr, pt, de]

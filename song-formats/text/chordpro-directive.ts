/*
 * Reads one line of a ChordPro file as a directive such as "{title: Grace}", or gives undefined
 * when the line belongs to the song. The name is looked up in a table that reduces many spellings
 * to a few roles, so callers act on the role and need not know the names. The value is the cleaned
 * rest of the line and may be undefined.
 */
import { cleanLine } from '../clean.ts'

export type ChordProField =
  | 'title'
  | 'artist'
  | 'composer'
  | 'lyricist'
  | 'key'
  | 'ccli'
  | 'copyright'
  | 'topic'

/**
 * "word" is the heading to use when the directive names no section itself. Its presence also makes
 * parseDirective read the value as a section name, so it must stay off roles whose value is plain
 * text.
 */
type Role =
  | { role: 'start' | 'tab' | 'repeat'; word: string }
  | { role: 'field'; field: ChordProField }
  | { role: 'notation' | 'end' | 'end-unsung' | 'comment' | 'other' }

export type Directive = Role & { value: string | undefined }

const ROLES: [names: string, Role][] = [
  ['soc start_of_chorus', { role: 'start', word: 'Chorus' }],
  ['sov start_of_verse', { role: 'start', word: 'Verse' }],
  ['sob start_of_bridge', { role: 'start', word: 'Bridge' }],
  ['eoc end_of_chorus eov end_of_verse eob end_of_bridge', { role: 'end' }],
  ['sot start_of_tab', { role: 'tab', word: 'Tab' }],
  ['sog start_of_grid start_of_abc start_of_ly start_of_svg', { role: 'notation' }],
  ['eot end_of_tab eog end_of_grid end_of_abc end_of_ly end_of_svg', { role: 'end-unsung' }],
  ['chorus', { role: 'repeat', word: 'Chorus' }],
  ['c comment ci comment_italic cb comment_box', { role: 'comment' }],
  ['t title', { role: 'field', field: 'title' }],
  ['artist author', { role: 'field', field: 'artist' }],
  ['composer', { role: 'field', field: 'composer' }],
  ['lyricist', { role: 'field', field: 'lyricist' }],
  ['k key', { role: 'field', field: 'key' }],
  ['ccli ccli_song_id', { role: 'field', field: 'ccli' }],
  ['copyright footer', { role: 'field', field: 'copyright' }],
  ['topic topics tag tags themes', { role: 'field', field: 'topic' }],
  [
    'st subtitle sorttitle sortartist arranger album year time tempo duration capo meta highlight image define ' +
      'chord transpose col columns pagetype titles diagrams ns new_song np new_page',
    { role: 'other' },
  ],
]

/**
 * One entry per spelling. Names must be in lower case, as parseDirective looks them up that way.
 */
const ROLE_BY_NAME = new Map(ROLES.flatMap(([names, role]) => names.split(' ').map((name) => [name, role])))

/** The rest of the format's own directives: any environment, extensions, and type faces. */
const DEFINED_FAMILIES = /^(start_of_|end_of_|x_)|.(font|size|colou?r)$/

/** A section's name may be given as one of several attributes, with markup in it. */
function sectionName(value: string): string | undefined {
  // 'label="Verse <b>2</b>"' gives "Verse 2", and attributes without a label give undefined. A
  // value that does not begin like an attribute is taken as the name itself.
  if (!/^\w+=["']/.test(value)) return value
  return /\blabel=(["'])(.*?)\1/.exec(value)?.[2]?.replace(/<[^<>]*>/g, '')
}

export function parseDirective(rawLine: string): Directive | undefined {
  const line = rawLine.trim()
  if (!line.startsWith('{') || !line.endsWith('}')) return undefined
  const body = line.slice(1, -1).trim()
  const name = /^[a-z_]+/i.exec(body)?.[0].toLowerCase()
  if (!name) return undefined

  const known = ROLE_BY_NAME.get(name)
  const rest = body.slice(name.length)
  const hasColon = rest.trimStart().startsWith(':')
  // Without the colon only the format's own names count: "{sing it twice}" is a line of the song.
  if (rest && !hasColon && !(/^\s/.test(rest) && (known || DEFINED_FAMILIES.test(name)))) return undefined

  // An unknown name still counts when a colon or nothing follows it, so "{foo}" does not end up
  // among the lyrics.
  const role = known ?? { role: 'other' }
  // In "{title : Grace}" the rest is " : Grace", so the blanks must go before the colon can be cut
  // off.
  const value = rest.trimStart().slice(hasColon ? 1 : 0)
  return { ...role, value: cleanLine('word' in role ? sectionName(value.trim()) : value) }
}

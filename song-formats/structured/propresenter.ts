/*
 * Reads a ProPresenter document by scanning its tags, without building a tree. Slide texts are
 * base64 of RTF and are decoded into a map keyed by the tag object that carries them, so the tag
 * array made in parseProPresenter has to be the one that is passed on. proPresenterStructure walks
 * that array, turns slide groups into sections and translates the group ids of the arrangement
 * into section keys. Song details come from the attributes of the first tag.
 */
import type { SongStructure } from '#core/songs/structure.ts'
import { cleanLine, cleanText, digitsOnly, filled } from '../clean.ts'
import { decodeSongText } from '../decode.ts'
import { attributeOf, scanTags, type Tag } from '../lenient-xml.ts'
import { type ParsedSong, songIfTitled } from '../parsed-song.ts'
import { SectionBuilder } from '../section-builder.ts'
import { rtfToText } from './rtf.ts'

/** Takes either alphabet, with or without padding, and passes over whatever belongs to neither. */
export function decodeBase64(text: string): Uint8Array {
  const [unpadded = ''] = text.replace(/[^\w+/=-]/g, '').split('=', 1)
  const digits = unpadded.replaceAll('-', '+').replaceAll('_', '/')
  // atob accepts missing padding but throws when a single digit is left over, so 5 digits are cut
  // to 4 and give 3 bytes.
  const binary = atob(digits.length % 4 === 1 ? digits.slice(0, -1) : digits)
  const bytes = new Uint8Array(binary.length)
  for (let index = 0; index < bytes.length; index++) bytes[index] = binary.charCodeAt(index)
  return bytes
}

export const payloadText = (base64: string): string =>
  cleanText(rtfToText(decodeSongText(decodeBase64(base64))))

/** Up to version 5 a slide's text is an attribute; version 6 gives it an element. */
const PAYLOAD_FORMS = [
  ({ attributes }: Tag) => attributes.includes('RTFData="') && attributeOf(attributes, 'RTFData'),
  ({ attributes, text }: Tag) => attributes.includes('rvXMLIvarName="RTFData"') && text,
]

/** By the tag that carries each, in document order. */
function rtfPayloads(tags: Tag[]): [Tag, string][] {
  // The first form that yields a payload is used for the whole document; the two are not mixed.
  for (const payloadOf of PAYLOAD_FORMS) {
    const payloads = tags.flatMap((tag): [Tag, string][] => {
      const payload = payloadOf(tag)
      // Text with characters foreign to standard base64 is not taken for a payload.
      return payload && !/[^A-Za-z0-9+/=\s]/.test(payload) ? [[tag, payload]] : []
    })
    if (payloads.length > 0) return payloads
  }
  return []
}

/** The group ids of the first arrangement. */
function arrangedIds(tags: Tag[]): string[] {
  const start = tags.findIndex(({ name }) => name === 'RVSongArrangement')
  const attributes = tags[start]?.attributes
  if (attributes === undefined) return []
  const listed = attributeOf(attributes, 'groupIDs')
  // A self-closing element has no strings inside, so the search below must not run on into the
  // tags after it.
  if (listed !== undefined || attributes.endsWith('/')) return filled(listed?.split(/[\s,]+/) ?? [])

  const ids: string[] = []
  for (const tag of tags.slice(start)) {
    if (tag.name === '/RVSongArrangement') break
    if (/^NS(Mutable)?String$/.test(tag.name)) {
      ids.push(attributeOf(tag.attributes, 'serialization-native-value') ?? tag.text)
    }
  }
  return filled(ids)
}

function proPresenterStructure(tags: Tag[], slideTexts: Map<Tag, string>): SongStructure {
  const builder = new SectionBuilder()
  const keys = new Map<string, string>()
  let group: Tag | undefined

  // The key that builder.end() returns is stored under the group's uuid, for the arrangement to
  // look up. This must happen before "group" moves on to the next tag.
  function closeGroup(): void {
    const key = builder.end()
    const id = group && cleanLine(attributeOf(group.attributes, 'uuid'))
    if (key && id) keys.set(id, key)
  }

  for (const tag of tags) {
    const text = slideTexts.get(tag)
    if (tag.name === 'RVSlideGrouping') {
      closeGroup()
      group = tag
      builder.start(cleanLine(attributeOf(tag.attributes, 'name')))
    } else if (text !== undefined) {
      // Ahead of the first group the section is ended before each slide, so that slides do not run
      // together.
      if (!group) builder.end()
      builder.lines(text)
    }
  }
  closeGroup()
  // An id listed twice puts its key into the order twice; an id without a key is left out.
  return builder.result(arrangedIds(tags).flatMap((id) => keys.get(id) ?? []))
}

export function parseProPresenter(text: string, name: string, fallbackTitle: string): ParsedSong[] {
  const tags = [...scanTags(text)]
  const header = (attribute: string) => cleanLine(attributeOf(tags[0]?.attributes ?? '', attribute))
  const slideTexts = new Map(rtfPayloads(tags).map(([tag, payload]) => [tag, payloadText(payload)]))
  const year = header('CCLICopyrightYear') ?? header('CCLICopyrightInfo')
  return songIfTitled({
    title: header('CCLISongTitle') ?? cleanLine(fallbackTitle),
    author: header('CCLIArtistCredits') ?? header('CCLIAuthor'),
    copyright: cleanLine([year, header('CCLIPublisher')].join(' ')),
    ccliNumber: digitsOnly(header('CCLISongNumber')),
    lyrics: cleanText([...slideTexts.values()].join('\n\n')),
    ...proPresenterStructure(tags, slideTexts),
    sourceFormat: 'propresenter',
    sourceFile: name,
  })
}

import { XmlElement, XmlText } from '../../xml.ts'
import type { VerseTable } from './verse-table.ts'

export const localName = ({ name }: XmlElement): string => name.slice(name.indexOf(':') + 1).toLowerCase()

function collect(element: XmlElement, name: string, into: XmlElement[]): XmlElement[] {
  if (element.name === name) into.push(element)
  else for (const child of element.children) if (child instanceof XmlElement) collect(child, name, into)
  return into
}

/** The outermost elements from `top` down that have the first of the spellings that occurs at all. */
export function elementsByTag(top: XmlElement, ...spellings: string[]): XmlElement[] {
  for (const name of spellings) {
    const found = collect(top, name, [])
    if (found.length > 0) return found
  }
  return []
}

/** The first of the attributes that is not blank, trimmed. */
export const attribute = (element: XmlElement, ...names: string[]): string | undefined =>
  names.map((name) => element.attributes[name]?.trim()).find(Boolean)

/** Gathers verses in the forms where a verse runs from one marker to the next, across elements. */
export class VerseWalker {
  #open: { table: VerseTable; chapter: number; verse: number; text: string } | null = null
  #inHeading = false
  readonly #visit: (element: XmlElement) => void

  /** `visit` decides about each element, by calling the methods below; one it ignores is skipped whole. */
  constructor(visit: (element: XmlElement) => void) {
    this.#visit = visit
  }

  start(table: VerseTable, chapter: number, verse: number): void {
    this.end()
    this.#open = { table, chapter, verse, text: '' }
    this.#inHeading = false
  }

  end(): void {
    this.#open?.table.set(this.#open.chapter, this.#open.verse, this.#open.text)
    this.#open = null
  }

  enter(element: XmlElement): void {
    for (const child of element.children) {
      if (child instanceof XmlElement) this.#visit(child)
      else if (child instanceof XmlText) this.#add(child.text)
    }
  }

  /** A line or paragraph, whose words must not run into its neighbours'. */
  enterBlock(element: XmlElement): void {
    this.#add(' ')
    this.enter(element)
    this.#add(' ')
  }

  /** Its words are dropped, up to a verse that starts inside it: some psalms count their title as verse 1. */
  enterHeading(element: XmlElement): void {
    const outer = this.#inHeading
    this.#inHeading = true
    this.enter(element)
    this.#inHeading &&= outer
    this.#add(' ')
  }

  #add(text: string): void {
    if (this.#open && !this.#inHeading) this.#open.text += text
  }
}

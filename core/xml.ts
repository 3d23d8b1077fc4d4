import { parseXml as parseDocument, XmlElement, XmlText } from '@rgrove/parse-xml'

// `XmlElement` has `name`, `attributes` and `children` in document order; `XmlText` has `text`.
export { XmlElement, XmlText }

/**
 * The root element. Text is never trimmed or converted, and declared entities stay as they are written.
 * Throws on a document that is cut off, not well formed or nested some thousand levels deep.
 */
export function parseXml(text: string): XmlElement {
  // Real files have line breaks before their declaration.
  const { root } = parseDocument(text.trimStart(), { ignoreUndefinedEntities: true })
  if (!root) throw new Error('No root element')
  return root
}

/** The child elements, or those of one name. */
export function childElements(parent: XmlElement | undefined, name?: string): XmlElement[] {
  return (parent?.children ?? []).filter(
    (child): child is XmlElement =>
      child instanceof XmlElement && (name === undefined || child.name === name),
  )
}

export function childElement(parent: XmlElement | undefined, name: string): XmlElement | undefined {
  return parent?.children.find(
    (child): child is XmlElement => child instanceof XmlElement && child.name === name,
  )
}

/** All the text inside an element, in document order. */
export const nodeText = (element: XmlElement | undefined): string => element?.text ?? ''

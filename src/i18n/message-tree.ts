import { asRecord } from '#core/parse.ts'

export interface MessageTree {
  readonly [name: string]: string | MessageTree
}

/** The dotted paths of a tree's texts. */
export type MessagePath<Tree> = {
  [Name in keyof Tree & string]: Tree[Name] extends string ? Name : `${Name}.${MessagePath<Tree[Name]>}`
}[keyof Tree & string]

/** A tree of the shape and order of `base`, with the text of `overlay` wherever it has one. */
export function withFallback<Tree extends MessageTree>(base: Tree, overlay: unknown): Tree {
  const own = asRecord(overlay)
  const entries = Object.entries(base).map(([name, fallback]) => {
    const text = own[name]
    if (typeof fallback !== 'string') return [name, withFallback(fallback, text)] as const
    return [name, typeof text === 'string' ? text : fallback] as const
  })
  return { ...base, ...Object.fromEntries(entries) }
}

export function messageAt(tree: MessageTree, key: string): string | undefined {
  const found = key.split('.').reduce<unknown>((node, name) => asRecord(node)[name], tree)
  return typeof found === 'string' ? found : undefined
}

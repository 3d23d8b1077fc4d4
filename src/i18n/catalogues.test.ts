/*
 * Compares every locale's catalogue with the English one. Both are flattened to dotted keys, and
 * each message is reduced to an outline of what a translation must keep: arguments, plural
 * branches, counts, names, ellipses and line breaks. Fixture files then pin some texts word for
 * word.
 */
import { readFileSync } from 'node:fs'
import { isPluralElement, type MessageFormatElement, parse, TYPE } from '@formatjs/icu-messageformat-parser'
import { IntlMessageFormat } from 'intl-messageformat'
import { expect, test } from 'vitest'
import { type Locale, LOCALES } from '#core/locale.ts'
import { isPlainRecord } from '#core/parse.ts'
import { readCatalogue } from './catalogues.ts'

/** Written the same, and as often, in every language. */
const NAMES =
  /Calvesta(?: Orvanta)?|\/orvanta\/|ProPresenter|SongSelect|OBS|NDI|CCLI|OSIS|Zefania|USF[MX]|OpenSong|ChordPro|OpenLyrics|OpenLP|SongBeamer|EasyWorship|Bitfocus Companion|Stream Deck/g

/** Empty, padded, three full stops, or an apostrophe that the message syntax would swallow. */
const MISWRITTEN = /^$|^\s|\s$|\.\.\.|'[{}#']/

/**
 * 1234 also tests digit grouping: English has to show `1,234` where German shows `1.234`.
 */
const COUNTS = [0, 1, 2, 1234]

/** Where a translation words a count that English writes in digits. */
const OWN_COUNTS_IN_WORDS: Record<string, number[]> = { 'it dock.moreTimers': [1] }

/**
 * `{ dock: { moreTimers: 'x' } }` gives `['dock.moreTimers', 'x']`. A number, a null or a list
 * among the messages throws.
 */
function flatten(node: unknown, path: string[] = []): [key: string, text: string][] {
  if (typeof node === 'string') return [[path.join('.'), node]]
  if (!isPlainRecord(node)) throw new Error(`${path.join('.')} is neither a text nor a group`)
  return Object.entries(node).flatMap(([name, child]) => flatten(child, [...path, name]))
}

/** Every argument with its kind and the plural branch that it stands in. */
function argumentsOf(elements: MessageFormatElement[]): { name: string; form: string }[] {
  return elements.flatMap((element) => {
    if (element.type === TYPE.literal || element.type === TYPE.pound) return []
    const name = element.value
    if (element.type === TYPE.argument) return [{ name, form: 'simple' }]
    if (element.type === TYPE.number && !element.style) return [{ name, form: 'number' }]
    if (element.type !== TYPE.plural || element.pluralType !== 'cardinal' || element.offset !== 0) {
      throw new Error(`{${name}} is of a kind that the catalogues do not use`)
    }
    // `{n, plural, one {#} other {{who}}}` gives `plural one` and `plural other` for `n`, and
    // `simple in other` for `who`. A translation that drops a branch, or an argument inside one,
    // therefore differs from its twin.
    return Object.entries(element.options).flatMap(([branch, { value }]) => [
      { name, form: `plural ${branch}` },
      ...argumentsOf(value).map((inner) => ({ name: inner.name, form: `${inner.form} in ${branch}` })),
    ])
  })
}

/** What a translation shares with its English twin. */
function outline(text: string, locale: Locale) {
  const elements = parse(text, { requiresOtherClause: true })
  const parameters = argumentsOf(elements)
  const message = new IntlMessageFormat(elements, locale)
  // Every argument gets the same number, so the count is found whichever argument prints it.
  const showsCount = (count: number) => {
    const values = Object.fromEntries(parameters.map(({ name }) => [name, count]))
    return String(message.format<string>(values)).includes(count.toLocaleString(locale))
  }
  const counts = elements.some(isPluralElement) ? COUNTS : []
  return {
    parameters: parameters.map(({ name, form }) => `${name}: ${form}`).toSorted(),
    countsInWords: counts.filter((count) => !showsCount(count)),
    names: text.match(NAMES)?.toSorted(),
    ellipses: text.match(/…/g)?.length,
    hasLineBreak: text.includes('\n'),
  }
}

const english = new Map(flatten(readCatalogue('en')))

test.each(LOCALES)('the %s catalogue is whole, well formed and keeps its fixed texts', (locale) => {
  const messages = new Map(flatten(readCatalogue(locale)))
  // Compared as lists, so the order of the keys has to match as well.
  expect([...messages.keys()]).toEqual([...english.keys()])

  for (const [key, text] of messages) {
    // Not a soft check: a message that cannot be parsed ends the test here, before its outline is
    // needed below.
    expect(() => outline(text, locale), key).not.toThrow()
    expect.soft(text, key).not.toMatch(MISWRITTEN)
    // The twin takes this locale's plural rules: in some of them 0 is "one".
    const twin = outline(english.get(key) ?? '', locale)
    // The exception replaces only this part of the twin. For `it dock.moreTimers`, 1 has to be the
    // one tested count without digits.
    const countsInWords = OWN_COUNTS_IN_WORDS[`${locale} ${key}`] ?? twin.countsInWords
    expect.soft(outline(text, locale), key).toEqual({ ...twin, countsInWords })
  }

  const file = new URL(`fixtures/fixed-texts/${locale}.json`, import.meta.url)
  for (const [key, text] of flatten(JSON.parse(readFileSync(file, 'utf8')))) {
    expect.soft(messages.get(key), key).toBe(text)
  }
})

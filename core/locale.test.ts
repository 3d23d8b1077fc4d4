/*
 * Table tests for narrowing loose language tags and Accept-Language headers to a supported locale,
 * and for the strict guard beside them.
 */
import { expect, test } from 'vitest'
import { isLocale, type Locale, localeFromAcceptLanguage, resolveLocale } from './locale.ts'

test.each<[Locale, (string | null | undefined)[]]>([
  ['en', [null, undefined, '', 'EN', 'de-DE', 'zh-Hant-TW']],
  ['it', [' it ', 'it_IT']],
  ['es', ['es-419']],
  ['fr', ['fr-CA']],
  ['pt-BR', ['pt-BR', 'pt_br', 'PT-BR']],
  ['pt-PT', ['pt-PT', 'pt', 'pt-AO']],
])('%s is resolved from %j', (locale, tags) => {
  // `map` also passes the index and the array, which `resolveLocale` ignores because it declares
  // one parameter.
  expect(tags.map(resolveLocale)).toEqual(tags.map(() => locale))
})

test('only an exact code is a locale', () => {
  expect(['en', 'pt-BR', 'pt-br', ' en', null, 1].filter(isLocale)).toEqual(['en', 'pt-BR'])
})

// Weights rank only supported languages: in the second row German has 0.9, yet Italian wins with
// 0.5 over English with 0.4.
test.each<[string | undefined, Locale | null]>([
  ['fr-CH, fr;q=0.9, en;q=0.8', 'fr'],
  ['de-DE,de;q=0.9,it;q=0.5,en;q=0.4', 'it'],
  ['en;q=0.3, ES-mx ; Q=0.7', 'es'],
  ['es;q=0.5,fr;q=0.5', 'es'],
  ['*,pt-br;q=0.1', 'pt-BR'],
  ['pt,pt-BR;q=0.9', 'pt-PT'],
  ['it;q=0,fr;q=much,en;q=0.001', 'en'],
  ['en;q=0.0', null],
  ['de, ptu, *;q=0.5', null],
  [',;,', null],
  [undefined, null],
])('a browser that accepts %j gets %s', (header, locale) => {
  expect(localeFromAcceptLanguage(header)).toBe(locale)
})

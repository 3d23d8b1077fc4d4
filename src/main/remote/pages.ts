// The phone remote and the stage page, each joined into one document from what the build made of src/lan.
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { BRAND_ICON_URL } from '#core/brand/icon.ts'
import { type Locale, translator, type Translator } from '#i18n/index.ts'
import type { SharedTexts } from '#i18n/lan-texts.ts'
import { escapeHtml } from '../security/guards.ts'
import { remoteTexts, stageTexts } from './page-texts.ts'

export interface BuiltPage {
  script: string
  style: string
}

const VIEWPORT = 'width=device-width, initial-scale=1, viewport-fit=cover'

/** Nothing in it can end the element that holds it. */
export const scriptJson = (value: unknown): string =>
  JSON.stringify(value).replace(
    /[<\u2028\u2029]/g,
    (char) => `\\u${char.charCodeAt(0).toString(16).padStart(4, '0')}`,
  )

function pageHtml(locale: Locale, texts: SharedTexts, head: string, { script, style }: BuiltPage): string {
  return `<!doctype html>
<html lang="${escapeHtml(locale)}">
<head>
<meta charset="utf-8">
${head}
<meta name="mobile-web-app-capable" content="yes">
<meta name="apple-mobile-web-app-capable" content="yes">
<title>${escapeHtml(texts.title)}</title>
<link rel="icon" type="image/svg+xml" href="${BRAND_ICON_URL}">
<style>${style}</style>
</head>
<body>
<div id="root"></div>
<script type="application/json" id="texts">${scriptJson(texts)}</script>
<script>${script}</script>
</body>
</html>`
}

export function remoteHtml(t: Translator, locale: Locale, built: BuiltPage): string {
  // Two quick taps on Next are two steps, not a zoom.
  const head = `<meta name="viewport" content="${VIEWPORT}, maximum-scale=1, user-scalable=no">
<meta name="theme-color" media="(prefers-color-scheme: light)" content="#dcdee6">
<meta name="theme-color" content="#090a0e">`
  return pageHtml(locale, remoteTexts(t, locale), head, built)
}

export function stageHtml(t: Translator, locale: Locale, built: BuiltPage): string {
  const head = `<meta name="viewport" content="${VIEWPORT}">
<meta name="theme-color" content="#000000">`
  return pageHtml(locale, stageTexts(t), head, built)
}

const BUILDERS = { remote: remoteHtml, stage: stageHtml }

/** Answers a reader that joins each page once for a locale. */
export function lanPages(lanDir: string): (kind: keyof typeof BUILDERS, locale: Locale) => Buffer {
  const pages = new Map<string, Buffer>()
  const read = (file: string) => readFileSync(join(lanDir, file), 'utf8')
  return (kind, locale) => {
    const key = `${kind}:${locale}`
    let page = pages.get(key)
    if (!page) {
      const built = { script: read(`${kind}.js`), style: read(`${kind}.css`) }
      pages.set(key, (page = Buffer.from(BUILDERS[kind](translator(locale), locale, built))))
    }
    return page
  }
}

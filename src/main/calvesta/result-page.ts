// What the browser shows when it comes back from the sign-in.
import { escapeHtml } from '../security/guards.ts'

export type Outcome = 'done' | 'fail'

/**
 * Plain text for both outcomes. resultPage escapes it, so markup in it is shown as text.
 */
export interface LoopbackPages extends Record<Outcome, { title: string; body: string }> {
  lang?: string
}

/**
 * The page's address carries the code and the state, hence no caching and no referrer. The policy
 * lets nothing load but inline styles, which the style block below needs.
 */
export const RESULT_PAGE_HEADERS = {
  'Content-Type': 'text/html; charset=utf-8',
  'Cache-Control': 'no-store',
  'Content-Security-Policy': "default-src 'none'; style-src 'unsafe-inline'",
  'Referrer-Policy': 'no-referrer',
}

const HEADING_COLORS: Record<Outcome, string> = { done: '#1f7a5c', fail: '#b4233c' }

/**
 * The outcome picks the texts and the heading color. The color goes in unescaped, since it comes
 * from the constant above and not from the caller.
 */
export function resultPage(pages: LoopbackPages, outcome: Outcome): string {
  const title = escapeHtml(pages[outcome].title)
  return `<!doctype html>
<html lang="${escapeHtml(pages.lang ?? 'en')}">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<style>
body { display: grid; place-items: center; min-height: 100vh; margin: 0; background: #f3f4f6; color: #3a3f4b; font: 16px/1.5 system-ui, sans-serif }
main { max-width: 26rem; margin: 1rem; padding: 2rem 2.5rem; border: 1px solid #dfe2e8; border-radius: 14px; background: #fff; text-align: center }
h1 { margin: 0 0 0.5rem; color: ${HEADING_COLORS[outcome]}; font-size: 1.5rem }
p { margin: 0 }
</style>
<main><h1>${title}</h1><p>${escapeHtml(pages[outcome].body)}</p></main>
</html>
`
}

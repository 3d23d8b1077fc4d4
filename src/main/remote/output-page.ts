import { readFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import type { StageLabels } from '#core/outputs/render-state.ts'
import { escapeHtml } from '../security/guards.ts'
import { fileSizeSync } from '../support/file-size.ts'

export function injectLabels(html: string, labels: StageLabels): string {
  const meta = `<meta name="orvanta-labels" content="${escapeHtml(JSON.stringify(labels))}">`
  const at = Math.max(0, html.indexOf('</head>'))
  return html.slice(0, at) + meta + html.slice(at)
}

/** Null when the page has not been built. */
export async function readOutputPage(rendererDir: string, labels: StageLabels): Promise<string | null> {
  const html = await readFile(join(rendererDir, 'browser-output.html'), 'utf8').catch(() => null)
  // Relative addresses would miss their files when the page's own ends in a slash.
  return html && injectLabels(html.replaceAll('"./assets/', '"/output/assets/'), labels)
}

export function outputAssetFile(rendererDir: string, name: string): string | null {
  const assets = join(rendererDir, 'assets')
  const file = join(assets, name)
  return dirname(file) === assets && fileSizeSync(file) !== null ? file : null
}

import { join } from 'node:path'
import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig, type Plugin } from 'vite'
import { CACHE, OUT, ROOT } from './scripts/lib/paths.ts'
import { shippedFiles } from './scripts/lib/shipped-files.ts'

const PAGES = ['index', 'output', 'browser-output']
const root = join(ROOT, 'src', 'renderer')

/** Hot reload needs an inline script and a socket; a built page never allows either. */
const developmentPolicy: Plugin = {
  name: 'development-policy',
  apply: 'serve',
  transformIndexHtml: (html) =>
    html
      .replace("script-src 'self'", "script-src 'self' 'unsafe-inline'")
      .replace("connect-src 'self'", "connect-src 'self' ws://127.0.0.1:*"),
}

/** The build writes a page's script tag anew, without the attribute that the output page's first frame depends on. */
const renderBlockingOutput: Plugin = {
  name: 'render-blocking-output',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler: (html, { path }) =>
      path === '/output.html' ? html.replace('<script ', '<script blocking="render" ') : html,
  },
}

/** The operator page's script imports its views only once it runs; by then they are fetched and compiled. */
const preloadedViews: Plugin = {
  name: 'preloaded-views',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler(html, { path, bundle = {} }) {
      if (path !== '/index.html') return html
      const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
      const views = chunks.find(({ moduleIds }) => moduleIds.some((id) => id.endsWith('/src/app.tsx')))
      if (!views) throw new Error('The views are not in the bundle')
      const missing = [views.fileName, ...views.imports].filter((file) => !html.includes(file))
      return missing.map((file) => ({
        tag: 'link',
        attrs: { rel: 'modulepreload', crossorigin: true, href: `./${file}` },
        injectTo: 'head',
      }))
    },
  },
}

/** The three pages. The main process and the bridges are built by scripts/build.ts. */
export default defineConfig({
  root,
  base: './',
  cacheDir: join(CACHE, 'vite'),
  plugins: [react(), tailwindcss(), developmentPolicy, renderBlockingOutput, preloadedViews, shippedFiles()],
  // The catalogues: an engine reads JSON faster than the same as code.
  json: { stringify: true, namedExports: false },
  server: { host: '127.0.0.1', fs: { allow: [ROOT] } },
  build: {
    outDir: join(OUT, 'renderer'),
    emptyOutDir: true,
    target: 'esnext',
    modulePreload: { polyfill: false },
    // An inlined font subset would be parsed at every start, needed or not.
    assetsInlineLimit: 0,
    reportCompressedSize: false,
    chunkSizeWarningLimit: 2000,
    rolldownOptions: { input: PAGES.map((page) => join(root, `${page}.html`)) },
  },
})

// Draws the icon set in build/ from its two vector masters. With --size, --in or --out it draws one PNG instead.
import { spawnSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, relative } from 'node:path'
import { parseArgs } from 'node:util'
import { chromium } from 'playwright'
import { ensureBrowser, OFFLINE_SWITCHES } from './lib/browser.ts'
import { encodeIco } from './lib/ico.ts'
import { ROOT } from './lib/paths.ts'

const ICO_SIZES = [16, 24, 32, 48, 64, 128, 256]
const ICNS_SIZES = [16, 32, 128, 256, 512]
const SETTLE_MS = 300

const inBuild = (name: string) => join(ROOT, 'build', name)
const report = (file: string, sizes: number[]) => console.log(`${relative(ROOT, file)} (${sizes.join(', ')})`)

const { values: options } = parseArgs({
  options: { size: { type: 'string' }, in: { type: 'string' }, out: { type: 'string' } },
})
const browser = await chromium.launch({ executablePath: ensureBrowser(), args: OFFLINE_SWITCHES })

/** Each size is drawn from the vectors: scaled down from a large picture, small icons blur. */
async function draw(master: string, size: number): Promise<Buffer> {
  const page = await browser.newPage({ viewport: { width: size, height: size } })
  const style = '<style>body { margin: 0 } svg { display: block; width: 100vw; height: 100vh }</style>'
  await page.setContent(style + readFileSync(master, 'utf8'))
  await page.waitForTimeout(SETTLE_MS)
  return page.screenshot({ omitBackground: true })
}

async function writePng(): Promise<void> {
  const size = Number(options.size ?? 1024)
  const file = options.out ?? inBuild('icon.png')
  writeFileSync(file, await draw(options.in ?? inBuild('icon.svg'), size))
  report(file, [size])
}

async function writeIco(): Promise<void> {
  const images = await Promise.all(
    ICO_SIZES.map(async (size) => ({ size, png: await draw(inBuild('icon.svg'), size) })),
  )
  writeFileSync(inBuild('icon.ico'), encodeIco(images))
  report(inBuild('icon.ico'), ICO_SIZES)
}

async function writeIcns(): Promise<void> {
  const temporary = mkdtempSync(join(tmpdir(), 'orvanta-icons-'))
  try {
    const set = join(temporary, 'icon.iconset')
    mkdirSync(set)
    for (const size of ICNS_SIZES) {
      writeFileSync(join(set, `icon_${size}x${size}.png`), await draw(inBuild('icon-mac.svg'), size))
      writeFileSync(join(set, `icon_${size}x${size}@2x.png`), await draw(inBuild('icon-mac.svg'), 2 * size))
    }
    const { status } = spawnSync('iconutil', ['-c', 'icns', set, '-o', inBuild('icon.icns')], {
      stdio: 'inherit',
    })
    if (status !== 0) throw new Error('iconutil failed')
    report(inBuild('icon.icns'), ICNS_SIZES)
  } finally {
    rmSync(temporary, { recursive: true, force: true })
  }
}

try {
  await writePng()
  if (Object.keys(options).length === 0) {
    await writeIco()
    if (process.platform === 'darwin') await writeIcns()
  }
} finally {
  await browser.close()
}

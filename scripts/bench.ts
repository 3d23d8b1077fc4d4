// Runs every bench/*.bench.ts, or those whose name holds one of the arguments, and prints their rows.
import { globSync } from 'node:fs'
import { basename, join } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { Row } from '../bench/row.ts'
import { buildIfStale } from './build.ts'
import { ensureBrowser } from './lib/browser.ts'
import { ROOT } from './lib/paths.ts'

/**
 * Keeps three significant digits: 1234.5 goes through "1.23e+3" to 1230. An empty unit leaves no
 * space behind.
 */
const figure = (value: number, unit = 'ms') => `${Number(value.toPrecision(3))} ${unit}`.trim()

/**
 * The limit is compared with the unrounded value, and a value equal to it passes. A miss is only
 * marked in the table and does not change the exit code.
 */
function cells(area: string, { what, value, unit, baseline, limit }: Row): string[] {
  return [
    area,
    what,
    figure(value, unit),
    limit === undefined ? '' : `${figure(limit, unit)}${value <= limit ? '' : '  MISSED'}`,
    baseline ? `${figure(baseline.value, unit)} (${baseline.what})` : '',
  ]
}

// Ends the process when there is no browser, before any time goes into a build.
ensureBrowser()
await buildIfStale()

const filters = process.argv.slice(2)
const heading = ['area', 'what', 'measured', 'at most', 'baseline']
const table = [heading]
for (const file of globSync('bench/*.bench.ts', { cwd: ROOT }).toSorted()) {
  const area = basename(file, '.bench.ts')
  if (filters.length > 0 && !filters.some((filter) => area.includes(filter))) continue
  console.log(`Measuring ${area}…`)
  // `import` takes no absolute Windows path, hence the file URL. Each bench is awaited, so that no
  // two compete for the machine.
  const bench = (await import(pathToFileURL(join(ROOT, file)).href)) as { default: () => Promise<Row[]> }
  table.push(...(await bench.default()).map((row) => cells(area, row)))
}

const widths = heading.map((_, column) => Math.max(...table.map((line) => line[column]?.length ?? 0)))
console.log()
for (const line of table)
  console.log(
    line
      .map((cell, column) => cell.padEnd(widths[column] ?? 0))
      .join('  ')
      .trimEnd(),
  )

import { existsSync, readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { buildIfStale } from './build.ts'
import { check } from './check.ts'
import { ensureBrowser } from './lib/browser.ts'
import { installBuilder } from './lib/builder.ts'
import { CACHE } from './lib/paths.ts'
import { runTool } from './lib/tool.ts'

interface Report {
  numPassedTests: number
  numFailedTests: number
  numPendingTests: number
}

const reportFile = join(CACHE, 'test-report.json')

ensureBrowser()
// Without the builder, the one test that packs the program is skipped.
const [failedChecks] = await Promise.all([check(), buildIfStale(), installBuilder()])

rmSync(reportFile, { force: true })
const reporters = ['--reporter=default', '--reporter=json', `--outputFile.json=${reportFile}`]
const { ok } = await runTool('vitest', ['run', ...reporters, ...process.argv.slice(2)], 'inherit')
const report = existsSync(reportFile) ? (JSON.parse(readFileSync(reportFile, 'utf8')) as Report) : undefined

// A file that does not load, or an error outside every test, fails the run without failing a test.
const failed = failedChecks + Math.max(report?.numFailedTests ?? 0, ok ? 0 : 1)
const skipped = report?.numPendingTests ? `, ${report.numPendingTests} skipped` : ''
console.log(`${report?.numPassedTests ?? 0} passed, ${failed} failed${skipped}`)
if (failed > 0) process.exitCode = 1

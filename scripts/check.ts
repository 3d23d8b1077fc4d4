/*
 * Runs the type checks, the linter and the format check side by side and prints a verdict for
 * each; started directly, it exits with 1 if one failed.
 */
import { runTool } from './lib/tool.ts'

const CHECKS = [
  { title: 'types', tool: 'tsc', args: [] },
  { title: 'types for old phones', tool: 'tsc', args: ['--project', 'src/lan'] },
  { title: 'lint', tool: 'oxlint', args: ['--format=unix', '--report-unused-disable-directives'] },
  { title: 'format', tool: 'oxfmt', args: ['--check'] },
]

/** Answers how many of the checks failed. */
export async function check(): Promise<number> {
  const passed = await Promise.all(
    CHECKS.map(async ({ title, tool, args }) => {
      // Piped, so that the outputs of parallel tools do not mix.
      const { ok, output } = await runTool(tool, args, 'pipe')
      console.log(ok ? `${title}: ok` : `${title}: FAILED\n${output}`)
      return ok
    }),
  )
  return passed.filter((ok) => !ok).length
}

if (import.meta.main && (await check()) > 0) process.exitCode = 1

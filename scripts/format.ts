/*
 * Formats the project with oxfmt; a failure sets exit code 1.
 */
import { runTool } from './lib/tool.ts'

if (!(await runTool('oxfmt', [], 'inherit')).ok) process.exitCode = 1

/*
 * Checks when the detail of an issue picks the message and when the problem does, with one case
 * for each outcome.
 */
import { expect, test } from 'vitest'
import { issueMessage } from './issue-message.ts'

test.each([
  ['binary_file', 'easyworship', 'easyworship'],
  ['unsupported_format', 'word', 'office'],
  ['parse_failed', 'word', 'parse_failed'],
  ['unsupported_format', 'mediashout', 'unsupported_format'],
] as const)('%s with the detail %s', (problem, detail, message) => {
  expect(issueMessage({ file: '', problem, detail })).toBe(`library.importProblems.${message}`)
})

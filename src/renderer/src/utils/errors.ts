/** The readable part of a failure: without the request channel's wrapper and the names of error classes. */
export function errorDetail(error: unknown): string {
  // oxlint-disable-next-line typescript/no-base-to-string -- anything can be thrown
  return (error instanceof Error ? error.message : String(error ?? ''))
    .replace(/^Error invoking remote method '[^']*':\s*/, '')
    .replace(/^(?:[A-Za-z]*Error:\s*)+/, '')
    .trim()
}

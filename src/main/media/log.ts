export function logMediaFailure(what: string, path: string, error: unknown): void {
  console.warn(`[media] ${what}`, path, error instanceof Error ? error.message : error)
}

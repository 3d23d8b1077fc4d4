import { spawnSync } from 'node:child_process'

const COMMIT_RE = /^[0-9a-f]{7,40}$/

/** Seven digits of the revision being built, "dev" when nobody knows it. */
export function buildCommit(env: NodeJS.ProcessEnv, directory: string): string {
  const named = env.BUILD_COMMIT || env.GITHUB_SHA || env.CI_COMMIT_SHA || ''
  if (COMMIT_RE.test(named)) return named.slice(0, 7)
  const git = spawnSync('git', ['rev-parse', 'HEAD'], { cwd: directory, encoding: 'utf8' })
  return git.status === 0 ? git.stdout.slice(0, 7) : 'dev'
}

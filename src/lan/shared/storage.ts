// Private browsing may refuse local storage: the pages then work on, and pair again at every load.

export const REMOTE_TOKEN_KEY = 'qp-remote-token'
export const STAGE_TOKEN_KEY = 'qp-stage-token'

export function load(key: string): string | null {
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}

/** Null removes the key. */
export function store(key: string, value: string | null): void {
  try {
    if (value === null) localStorage.removeItem(key)
    else localStorage.setItem(key, value)
  } catch {
    // Nothing is remembered.
  }
}

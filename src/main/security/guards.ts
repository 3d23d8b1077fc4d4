import { timingSafeEqual } from 'node:crypto'
import { isMediaHash, isValidId } from '#core/ids.ts'

/** For every id from outside, before it reaches a file name, a database key or a URL path. */
export function assertId(value: unknown, what = 'id'): string {
  if (!isValidId(value)) throw new Error(`Invalid ${what}`)
  return value
}

export function assertMediaHash(value: unknown): string {
  if (!isMediaHash(value)) throw new Error('Invalid media hash')
  return value
}

/** Compares secrets in a time that does not tell where they differ. */
export function safeEqual(a: string, b: string): boolean {
  const left = Buffer.from(a)
  const right = Buffer.from(b)
  return left.length === right.length && timingSafeEqual(left, right)
}

const ENTITIES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
}

export const escapeHtml = (text: string): string => text.replace(/[&<>"']/g, (char) => ENTITIES[char] ?? char)

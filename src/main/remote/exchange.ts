import type { IncomingMessage, ServerResponse } from 'node:http'

/** A request that has passed the host and origin guards. Log none of it: keys, PINs and tokens travel here. */
export interface Exchange {
  request: IncomingMessage
  response: ServerResponse
  /** Dot segments are resolved, percent escapes kept. */
  url: URL
  ip: string | null
}

export const JSON_TYPE = 'application/json; charset=utf-8'

const ERROR_STATUS = {
  invalid_json: 400,
  invalid_scope: 400,
  invalid_reference: 400,
  invalid_command: 400,
  pin_expired: 401,
  pin_invalid: 401,
  unauthorized: 401,
  cross_origin: 403,
  forbidden_scope: 403,
  not_found: 404,
  too_large: 413,
  json_required: 415,
  bad_host: 421,
  rate_limited: 429,
  internal: 500,
  too_many_clients: 503,
  not_built: 503,
}

export const limiterKey = ({ ip }: Exchange): string => ip ?? 'unknown'

export function sendEmpty(response: ServerResponse, status: number): void {
  response.writeHead(status, { 'Content-Length': 0 }).end()
}

/** The pieces are written as they are, so that large ones are never copied. */
export function sendBytes(response: ServerResponse, status: number, type: string, ...pieces: Buffer[]): void {
  const length = pieces.reduce((sum, piece) => sum + piece.length, 0)
  response.writeHead(status, { 'Content-Type': type, 'Content-Length': length })
  response.cork()
  for (const piece of pieces) response.write(piece)
  response.end()
}

export function sendJson(response: ServerResponse, value: unknown, status = 200): void {
  sendBytes(response, status, JSON_TYPE, Buffer.from(JSON.stringify(value)))
}

export function sendError(response: ServerResponse, error: keyof typeof ERROR_STATUS): void {
  if (error === 'rate_limited') response.setHeader('Retry-After', '60')
  sendJson(response, { error }, ERROR_STATUS[error])
}

export function sendPage(response: ServerResponse, html: Buffer, policy: string): void {
  response.setHeader('Content-Security-Policy', policy)
  sendBytes(response, 200, 'text/html; charset=utf-8', html)
}

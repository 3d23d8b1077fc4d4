/*
 * Keeps the one permission handler that the program sets and turns its callback into a promise.
 */
import type * as Electron from 'electron'
import { ignore, type PartOf, strict } from './contract.ts'

type RequestHandler = (
  contents: object,
  permission: string,
  answer: (granted: boolean) => void,
  details: object,
) => void

let requestHandler: RequestHandler | null = null

export const session = strict('session', {
  fromPartition: () => strict('partition', {}),
  defaultSession: strict('session.defaultSession', {
    setPermissionRequestHandler: (handler) => void (requestHandler = handler as RequestHandler | null),
    setPermissionCheckHandler: ignore,
  } satisfies PartOf<Electron.Session>),
})

/**
 * Without a handler the permission is granted. With one, the promise stays pending until the
 * handler calls its callback, and only the first answer counts.
 */
export const requestPermission = (contents: object, permission: string, details: object): Promise<boolean> =>
  new Promise((answer) =>
    requestHandler ? requestHandler(contents, permission, answer, details) : answer(true),
  )

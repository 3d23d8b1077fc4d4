import type { Session } from './devtools.ts'

/** Electron keeps a page's errors in its console; here they are also logged, where tests and developers look. */
export async function logPageErrors(page: Session, url: () => string): Promise<void> {
  const log = (text: string) => console.error(`[page ${url().replace(/^[^?]*\/|\?.*/g, '')}] ${text}`)

  page.on('Runtime.exceptionThrown', ({ exceptionDetails: { text, exception } }) =>
    log(`${text} ${exception?.description ?? String(exception?.value ?? '')}`),
  )
  page.on('Runtime.consoleAPICalled', ({ type, args }) => {
    if (type === 'error') log(args.map((arg) => arg.description ?? String(arg.value)).join(' '))
  })
  // What the browser itself reports: failed loads and what the security policy refused.
  page.on('Log.entryAdded', ({ entry }) => {
    if (entry.level === 'error' && !entry.url?.endsWith('/favicon.ico'))
      log(`${entry.text} ${entry.url ?? ''}`)
  })
  await page.send('Log.enable')
}

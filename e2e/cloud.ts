// The program beside a stand-in for the cloud service.
import type { Locator } from 'playwright'
import type { CloudServer } from '../src/main/calvesta/cloud-server.fixture.ts'
import { browse } from '../src/main/calvesta/oauth-server.fixture.ts'
import { button, dialog } from './controls.ts'
import { loaded } from './operator.ts'
import type { Program } from './program.ts'

/**
 * The address comes from the running server, so the server must be started before the program that
 * gets this environment.
 */
export const cloudEnv = ({ url }: CloudServer) => ({
  ORVANTA_CALVESTA_API_URL: url,
  HOST_SAFE_STORAGE_KEY: 'a keychain for this test',
})

export const cloudPanel = ({ operator }: Program): Locator => dialog(operator, 'Calvesta')

/**
 * The button is found by either name before the dot, so the panel opens whichever of the two it
 * shows.
 */
export async function openCloudPanel(program: Program): Promise<Locator> {
  await loaded(program)
  await button(program.operator, /^(Calvesta|Grace Chapel) · /).click()
  return cloudPanel(program)
}

/** From the open panel, until the browser is back. */
export async function signIn(program: Program): Promise<void> {
  await button(cloudPanel(program), 'Connect to Calvesta').click()
  // Taking the address off the list means that a second sign-in waits for a new page and does not
  // reuse the old one.
  await browse(await program.waitFor('the sign-in page', () => program.openedUrls.shift()))
}

export const syncIsIdle = (program: Program): Promise<void> =>
  button(cloudPanel(program), 'Sync now').waitFor()

/**
 * Goes through the page's bridge and not the button, so the panel may be closed.
 */
export const syncBehindTheScenes = ({ operator }: Program) =>
  operator.evaluate(() => window.api.calvestaSync())

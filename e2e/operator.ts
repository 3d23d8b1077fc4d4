// What the tests of the operator window share.
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { AppSettings } from '#core/settings/settings.ts'
import type { Intent } from '#core/show/intent.ts'
import type { Song } from '#core/songs/song.ts'
import type { Program } from './program.ts'

export const showState = ({ operator }: Program) => operator.evaluate(() => window.api.presentationGetState())

/** Answers the refusal too. */
export const sendIntent = ({ operator }: Program, intent: Intent) =>
  operator.evaluate((it) => window.api.presentationIntent(it), intent)

/** One after another. A refusal throws. */
export async function intend(program: Program, ...intents: Intent[]): Promise<void> {
  for (const intent of intents) {
    const result = await sendIntent(program, intent)
    if (!result.ok) throw new Error(`"${intent.type}" was refused: ${result.error}`)
  }
}

/** The words on an output, with single spaces between them. */
export const onScreen = async (program: Program, id?: string): Promise<string> =>
  (await (await program.output(id)).locator('body').innerText()).replace(/\s+/g, ' ').trim()

/** Waits until the window has published its running order and read the library. */
export const loaded = ({ operator }: Program): Promise<void> =>
  operator.locator('html[data-loaded]').waitFor({ state: 'attached' })

export async function reload(program: Program): Promise<void> {
  await program.operator.reload()
  await loaded(program)
}

/** Stores records behind the window's back, and loads the window again. */
export async function seed(
  program: Program,
  library: { songs?: Song[]; items?: ServiceItem[]; settings?: Partial<AppSettings> },
): Promise<void> {
  await loaded(program)
  await program.operator.evaluate(async ({ songs, items, settings }) => {
    if (songs) await window.api.importSongs(songs)
    if (items) await window.api.saveService(items)
    if (settings) await window.api.saveSettings(settings)
  }, library)
  await reload(program)
}

/** Makes the item the running order and goes live on its first slide. */
export async function putOnAir(program: Program, item: ServiceItem): Promise<void> {
  await seed(program, { items: [item] })
  await intend(program, { type: 'selectPreview', itemId: item.id, slideIndex: 0 }, { type: 'goLive' })
}

/** Runs SQL on the library of the running program: the way to make a real read or write fail. */
export function tamper({ userDataDir }: Program, sql: string): void {
  using db = new DatabaseSync(join(userDataDir, 'orvanta.sqlite'), { timeout: 5000 })
  db.exec(sql)
}

/** Mod+K, the text and Enter, without a pause. */
export async function runFromPalette({ operator: { keyboard } }: Program, text: string): Promise<void> {
  await keyboard.press('ControlOrMeta+k')
  await keyboard.type(text)
  await keyboard.press('Enter')
}

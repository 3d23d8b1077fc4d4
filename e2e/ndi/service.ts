// A short service with two NDI outputs, as a receiver sees it. Every step waits for what it expects, or fails.
import { DEFAULT_LOWER_THIRD_LOOK, defaultLook } from '#core/outputs/look.ts'
import { output } from '#core/outputs/outputs.fixture.ts'
import type { AddressedFrame } from '../../src/main/outputs/ndi/runtime.ts'
import { prepareSong, saveOutputs } from '../hall.ts'
import { intend } from '../operator.ts'
import { Program } from '../program.ts'
import { Receiver, sourcePorts } from './receiver.ts'

/** Sources share a registry of names that reaches beyond their network: another run of this would be refused. */
const sourceName = (name: string) => `${name} ${process.pid}`

const FULL = output('full', {
  target: 'ndi',
  resolution: { width: 1280, height: 720 },
  ndi: { sourceName: sourceName('Full'), fps: 25, alpha: false },
})
const BAND = output('band', {
  ...FULL,
  id: 'band',
  kind: 'lowerThird',
  look: { ...defaultLook(), lowerThird: { ...DEFAULT_LOWER_THIRD_LOOK, key: 'none' } },
  ndi: { sourceName: sourceName('Band'), fps: 30, alpha: true },
})

/** The picture is compressed on its way, so no value is exact. */
function kindOf(green: number, alpha: number): string {
  if (alpha < 8) return 'clear'
  if (alpha < 248) return 'translucent'
  return green > 200 ? 'white' : 'dark'
}

/** Its format, and the kinds of pixel that make up more than a speck of it. */
function describe({ xres, yres, frameRateN, frameRateD }: AddressedFrame, pixels: Uint8Array): string {
  const counts = new Map<string, number>()
  for (let at = 0; at < pixels.length; at += 4 * 7) {
    const kind = kindOf(pixels[at + 1] ?? 0, pixels[at + 3] ?? 0)
    counts.set(kind, (counts.get(kind) ?? 0) + 1)
  }
  const kinds = [...counts].flatMap(([kind, count]) => (count > 200 ? kind : []))
  return [`${xres}x${yres}@${frameRateN / frameRateD}`, ...kinds.toSorted()].join(' ')
}

export default async function runService(): Promise<{ exitCode: number | null; errors: string[] }> {
  await using program = await Program.launch()

  async function until(wanted: unknown, look: () => unknown): Promise<void> {
    let seen: unknown
    await program
      .waitFor(String(wanted), async () => (seen = (await look()) ?? seen) === wanted || undefined)
      .catch((cause: unknown) => Promise.reject(new Error(`Last seen: ${String(seen)}`, { cause })))
  }
  const receives = (receiver: Receiver, picture: string) => until(picture, () => receiver.next(describe))
  const connections = async () => {
    const { status } = await program.operator.evaluate(() => window.api.outputsGet())
    return status.map((entry) => entry.connections).join()
  }

  const known = new Set<number>()
  async function newSource(): Promise<number> {
    const port = await program.waitFor('a new source', () => sourcePorts().find((open) => !known.has(open)))
    known.add(port)
    return port
  }

  await prepareSong(program, [FULL])
  const fullPort = await newSource()
  await saveOutputs(program, [FULL, BAND])
  const bandPort = await newSource()
  await until('0,0', connections)
  using full = new Receiver(sourceName('Full'), fullPort)
  await receives(full, '1280x720@25 dark')
  await until('1,0', connections)

  {
    using band = new Receiver(sourceName('Band'), bandPort)
    await intend(program, { type: 'goLive' })
    await receives(full, '1280x720@25 dark white')
    await receives(band, '1280x720@30 clear translucent white')
    await intend(program, { type: 'black', on: true })
    await receives(full, '1280x720@25 dark')
    await receives(band, '1280x720@30 clear')
  }

  await intend(program, { type: 'goLive' })
  await saveOutputs(program, [FULL])
  await until(false, () => sourcePorts().includes(bandPort))
  known.delete(bandPort)

  // Another size rebuilds the source under the name that it still has.
  await saveOutputs(program, [{ ...FULL, resolution: { width: 1920, height: 1080 } }])
  using rebuilt = new Receiver(sourceName('Full'), await newSource())
  await receives(rebuilt, '1920x1080@25 dark white')
  return { exitCode: await program.quit(), errors: program.unexpectedErrors() }
}

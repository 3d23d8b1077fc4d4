/*
 * Answers requests about displays, outputs and NDI. Those about outputs and NDI wait until the
 * outputs have started. A save stores and applies the same parsed list, then answers with a fresh
 * snapshot.
 */
import type { DisplayInfo } from '#core/outputs/status.ts'
import type { MainContext } from '../context.ts'
import { installedNdi } from '../outputs/ndi/installed.ts'
import { parseOutputs } from '../outputs/parse-outputs.ts'

type Context = Pick<MainContext, 'handle' | 'outputsStarted' | 'outputs' | 'repo' | 'mainT'>

export function registerOutputsIpc(ctx: Context, listDisplays: () => DisplayInfo[]): void {
  ctx.handle('get-displays', listDisplays)

  ctx.handle('outputs-get', async () => {
    await ctx.outputsStarted
    return ctx.outputs.snapshot()
  })

  ctx.handle('outputs-save', async (raw) => {
    await ctx.outputsStarted
    const name = ctx.mainT()('outputs.defaultName')
    const list = parseOutputs(
      raw,
      (index) => (index === 0 ? name : `${name} ${index + 1}`),
      ctx.outputs.configs,
    )
    ctx.repo.replaceOutputs(list)
    ctx.outputs.setOutputs(list)
    return ctx.outputs.snapshot()
  })

  ctx.handle('outputs-probe-ndi', async () => {
    await ctx.outputsStarted
    const usable = installedNdi() !== null
    // Runs whether NDI was found or not.
    ctx.outputs.update()
    return usable
  })
}

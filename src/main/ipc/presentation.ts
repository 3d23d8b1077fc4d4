/*
 * Passes intents and the playlist to the show and answers its state, each once the storage is
 * ready. An intent that does not parse gets an error result and no rejection.
 */
import { parseIntent } from '#core/show/intent.ts'
import type { MainContext } from '../context.ts'

type Context = Pick<MainContext, 'handle' | 'storageReady' | 'controller' | 'runIntent'>

export function registerPresentationIpc(ctx: Context, hooks: { published: () => void }): void {
  ctx.handle('presentation-intent', async (raw) => {
    await ctx.storageReady
    const intent = parseIntent(raw)
    return intent ? ctx.runIntent(intent) : { ok: false, error: 'invalid-intent' }
  })

  ctx.handle('presentation-set-playlist', async (items) => {
    await ctx.storageReady
    ctx.controller.setPlaylist(items)
    // Not reached if the controller throws on the playlist.
    hooks.published()
    return true as const
  })

  ctx.handle('presentation-get-state', async () => {
    await ctx.storageReady
    return ctx.controller.state()
  })
}

import { setImmediate as nextTurn } from 'node:timers/promises'
import { parseDeck, type SlideDeck } from '#core/decks/deck.ts'
import { designMediaHashes } from '#core/decks/design.ts'
import { DECK_LIMITS } from '#core/limits.ts'
import type { MainContext } from '../context.ts'
import { now } from '../db/cells.ts'
import { assertId } from '../security/guards.ts'
import type { Handle } from '../shell/router.ts'
import { messageOf } from '../support/message-of.ts'

type Context = Pick<MainContext, 'repo' | 'media' | 'controller'>

/** The media library itself keeps an image that another stored record still names. */
async function deletePageImages(ctx: Context, deck: SlideDeck): Promise<void> {
  for (const hash of new Set(deck.slides.flatMap(({ design }) => designMediaHashes(design)))) {
    // Each page is looked for in the whole library, and a deck can have hundreds: the show must get its turn in between.
    await nextTurn()
    try {
      if (!ctx.controller.isMediaInUse(hash)) await ctx.media.delete(hash)
    } catch (error) {
      console.warn('[decks] page cleanup failed', messageOf(error))
    }
  }
}

export function serveDecks(ctx: Context, handle: Handle): void {
  handle('decks-get', () => ctx.repo.listDecks())
  handle('deck-save', (raw) => {
    const parsed = parseDeck(raw)
    if (!parsed) throw new Error('Invalid deck')
    if (ctx.repo.countDecks() >= DECK_LIMITS.decks && !ctx.repo.getDeck(parsed.id)) {
      throw new Error('Too many presentations')
    }
    const deck = { ...parsed, updatedAt: now() }
    ctx.repo.upsertDeck(deck)
    return deck
  })
  handle('deck-delete', async (id) => {
    const deck = ctx.repo.getDeck(assertId(id, 'deck id'))
    if (!deck) return false
    ctx.repo.deleteDeck(deck.id)
    if (deck.source === 'pdf') await deletePageImages(ctx, deck)
    return true
  })
}

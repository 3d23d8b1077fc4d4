// Songs and passages that a phone asks for. They take the way of the operator's own clicks.
import { MAX_ID_LENGTH } from '#core/ids.ts'
import type {
  CommandResult,
  PresentCommand,
  PresentMode,
  PresentSongPayload,
  PresentVersePayload,
} from '#core/remote/command.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { refusal } from '../../store/intents.ts'
import { addAndCue, commitRunningOrder, presentNow } from '../../store/running-order.ts'
import { getState } from '../../store/state.ts'
import { wasRead } from '../../store/stored-lists.ts'
import { loadBibleCached, loadSecond } from '../../utils/library/bible-cache.ts'
import { findSongItem, songPreviewItem } from '../../utils/library/items.ts'
import { findPassageItem, passageFromRange, passageToServiceItem } from '../../utils/library/passages.ts'

/**
 * Puts the item into the running order if its id is not there yet, then adds, cues or shows it.
 * Without a mode it goes live.
 */
async function present(
  item: ServiceItem,
  mode: PresentMode = 'live',
  slideId?: string,
): Promise<CommandResult> {
  // Before anything is awaited, so that a second request for the same thing finds this item.
  const { serviceItems } = getState()
  // An item that is already listed gives true and is not added twice. Otherwise the commit starts
  // here, and its outcome is awaited only in the add case.
  const stored = serviceItems.some(({ id }) => id === item.id) || commitRunningOrder([...serviceItems, item])
  switch (mode) {
    case 'add':
      return (await stored) ? { ok: true } : { ok: false, error: 'generic' }
    case 'cue':
      // Gives the position of the wanted slide among the pages, or -1 when none has that id.
      return addAndCue(item, (pages) => pages.findIndex(({ id }) => id === slideId))
    case 'live':
      return presentNow(item, slideId)
  }
}

/**
 * Prefers the song's item in the running order, which works even if the song is no longer in the
 * library. With neither an item nor a song, the request is refused.
 */
function presentSong({ songId, slideId, mode }: PresentSongPayload): CommandResult | Promise<CommandResult> {
  const { serviceItems, songs } = getState()
  const song = songs.find(({ id }) => id === songId)
  // Derived from the song, so asking twice gives the same id and present finds the first item:
  // song "abc" becomes "remote-abc". The cut keeps long ids within the limit.
  const id = `remote-${songId}`.slice(0, MAX_ID_LENGTH)
  const item = findSongItem(serviceItems, songId) ?? (song && { ...songPreviewItem(song), id })
  return item ? present(item, mode, slideId) : refusal('unknown-slide')
}

/**
 * A first Bible that fails to load ends in a refusal, while a second one that fails is only left
 * out. The selected secondary Bible stands in when the payload leaves the field undefined; an
 * explicit null is kept.
 */
async function presentVerse(payload: PresentVersePayload): Promise<CommandResult> {
  const {
    bibleId,
    book,
    chapter,
    from,
    to,
    secondaryId = getState().bibleSelection.secondary,
    mode,
  } = payload
  const bible = await loadBibleCached(bibleId).catch(() => null)
  const second = bible && (await loadSecond(bibleId, secondaryId).catch(() => null))
  const passage = bible && passageFromRange(bible, book, chapter, from, to, second)
  if (!passage) return refusal('unknown-slide')
  // The running order is read after the loading, since it may have changed in the meantime.
  return present(findPassageItem(getState().serviceItems, passage) ?? passageToServiceItem(passage), mode)
}

async function runRemoteCommand({ cmd, payload }: PresentCommand): Promise<CommandResult> {
  // The server runs on while this page loads again, and an unread running order looks empty.
  if (!wasRead('data') || getState().songsLoading) return refusal('not-ready')
  return cmd === 'present-song' ? presentSong(payload) : presentVerse(payload)
}

/**
 * Each command gets an answer under its requestId. The first catch sits before the send, so a
 * command that throws is answered with a refusal; the last one logs answers that could not be
 * sent.
 */
export function answerRemoteCommands(): void {
  window.api.onRemoteCommand((command) => {
    runRemoteCommand(command)
      .catch((error: unknown) => {
        console.error('[remote] present failed', error)
        return refusal('invalid-intent')
      })
      .then((result) => window.api.remoteCommandResult(command.requestId, result))
      .catch((error: unknown) => console.error('[remote] answer failed', error))
  })
}

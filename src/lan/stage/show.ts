/*
 * Connects the stage to the server and keeps the last state it sent, along with the clock offset
 * derived from it.
 */
import { create } from 'zustand'
import type { PresentationState } from '#core/show/state.ts'
import type { StageTexts } from '#i18n/lan-texts.ts'
import { clockOffsetFrom } from '#render/clock.ts'
import { createConnection } from '../shared/connection.ts'
import { REMOTE_TOKEN_KEY, STAGE_TOKEN_KEY } from '../shared/storage.ts'
import { readTexts } from '../shared/texts.ts'

export const L = readTexts() as StageTexts

export const useShow = create(() => ({
  state: null as PresentationState | null,
  /** The computer's clock minus this device's, which may be minutes off. */
  offsetMs: 0,
}))

/**
 * A token stored for the remote serves here too if the stage has none.
 */
export const { useLink, boot, adopt } = createConnection({
  tokenKeys: [STAGE_TOKEN_KEY, REMOTE_TOKEN_KEY],
  // A `now` of 0 keeps the former offset, since spreading `false` adds no key.
  onState: (state) =>
    useShow.setState({ state, ...(state.now > 0 && { offsetMs: clockOffsetFrom(state.now) }) }),
})

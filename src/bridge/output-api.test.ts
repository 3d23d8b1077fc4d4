/*
 * Checks who hears which state. `listen` runs while the API is being created, so `send` is already
 * the real sender at its first call, and `late 2` is the replay on subscribing.
 */
import { expect, test } from 'vitest'
import type { OutputRenderState } from '#core/outputs/render-state.ts'
import { createOutputApi } from './output-api.ts'

test('an early subscriber gets every state, a late one begins with the latest', () => {
  let send: (rev: number) => void = () => {}
  const api = createOutputApi((receive) => (send = (rev) => receive({ rev } as OutputRenderState)))
  const heard: string[] = []

  const stopEarly = api.onSlideUpdate(({ rev }) => heard.push(`early ${rev}`))
  send(1)
  send(2)
  api.onSlideUpdate(({ rev }) => heard.push(`late ${rev}`))
  send(3)
  stopEarly()
  send(4)

  expect(heard).toEqual(['early 1', 'early 2', 'late 2', 'early 3', 'late 3', 'late 4'])
})

/*
 * Runs NDI outputs through the whole output manager, with a fake hall, a fake sender and fake
 * timers. The sender arrives when the test says so, which covers the time in which an output is
 * already live or already removed but cannot send yet.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { output } from '#core/outputs/outputs.fixture.ts'
import { Hall } from '../hall.fixture.ts'
import { FakeSender } from './fake-sender.fixture.ts'
import type { NdiSender } from './module.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const source = output('Main', { target: 'ndi', resolution: { width: 2, height: 1 } })

/**
 * Stands in for a captured page image; resizing gives another one of the new size, filled with 7.
 */
function image(size: { width: number; height: number }): object {
  return {
    isEmpty: () => false,
    getSize: () => size,
    resize: image,
    toBitmap: () => Buffer.alloc(size.width * size.height * 4, 7),
  }
}

function hallWithLateSender() {
  const arrival = Promise.withResolvers<NdiSender>()
  const send = vi.fn(() => arrival.promise)
  const hall = Object.assign(new Hall(), { ndi: { send } }).open(source)
  return { hall, send, arrival, sender: new FakeSender() }
}

test('a source that went live before its sender arrived sends the page, and black once off air', async () => {
  const { hall, send, arrival, sender } = hallWithLateSender()
  const window = hall.do('goLive').window('Main')
  const nextFrame = async () => {
    // Longer than one frame at 30 fps (about 33 ms), so at least one tick falls in it.
    await vi.advanceTimersByTimeAsync(40)
    return sender.frames.at(-1)?.data[0]
  }
  expect(send).toHaveBeenCalledWith({ name: 'Calvesta Orvanta - Main', clockVideo: false, clockAudio: false })
  arrival.resolve(sender)
  expect(await nextFrame()).toBe(0)
  // One repaint comes from going live without a pump, the other from the pump's start.
  expect(window.calls).toEqual(['muted true', '30 fps', 'repaint', 'repaint'])

  // Twice the output's size: it has to be scaled to 2 by 1, or the pump would ignore it.
  window.webContents.emit('paint', {}, {}, image({ width: 4, height: 2 }))
  expect(await nextFrame()).toBe(7)
  expect(hall.manager.status()).toMatchObject([{ onAir: true, connections: 2 }])
  hall.do('offAir')
  expect(await nextFrame()).toBe(0)

  hall.manager.dispose()
  await nextFrame()
  expect([sender.destroyed, vi.getTimerCount()]).toEqual([1, 0])
})

test('a sender that arrives for a removed output is destroyed unused', async () => {
  const { hall, arrival, sender } = hallWithLateSender()
  hall.manager.dispose()
  arrival.resolve(sender)
  await vi.advanceTimersByTimeAsync(100)
  expect([sender.destroyed, sender.frames]).toEqual([1, []])
})

test('a sender that cannot be made counts as a crash, even when the module throws at once', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const send = () => {
    throw new Error('no network')
  }
  const hall = Object.assign(new Hall(), { ndi: { send } }).open(source)
  await vi.advanceTimersByTimeAsync(0)
  // Every failed sender makes the manager open another window, six in all without the clock
  // moving, yet `crashed` is told once.
  expect([hall.opened.length, hall.told()]).toEqual([6, ['crashed']])
})

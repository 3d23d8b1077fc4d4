/*
 * Turns an offscreen page into an output window whose picture leaves as an NDI source. The page's
 * paint events go through `bitmapOf` to a frame pump, which sends at its own pace. The sender
 * arrives asynchronously, so `visible` and `destroyed` record what was asked for meanwhile and
 * `startPump` acts on them. A sender that cannot be made is reported as a crash.
 */
import type { NativeImage } from 'electron'
import { PRODUCT_NAME } from '#core/brand/product.ts'
import {
  DEFAULT_NDI_OPTIONS,
  DEFAULT_OUTPUT_RESOLUTION,
  ndiSourceName,
  type OutputConfig,
} from '#core/outputs/config.ts'
import type { OutputPage } from '../output-page.ts'
import type { OutputWindow, OutputWindowEvents } from '../sink.ts'
import { destroySender, NdiFramePump } from './frame-pump.ts'
import type { NdiModule, NdiSender } from './module.ts'
import type { Unpremultiply } from './off-thread.ts'

export interface NdiSinkDeps {
  /** Offscreen, of the output's resolution. */
  page: OutputPage
  ndi: NdiModule | null
  unpremultiply: Unpremultiply
}

/** Sends what an offscreen output page paints as one NDI source. */
export function createNdiOutput(
  output: OutputConfig,
  events: OutputWindowEvents,
  { page, ndi, unpremultiply }: NdiSinkDeps,
): OutputWindow {
  const { width, height } = output.resolution ?? DEFAULT_OUTPUT_RESOLUTION
  const { fps, alpha } = output.ndi ?? DEFAULT_NDI_OPTIONS
  const { window } = page
  // Unset until the sender arrives and again after `destroy`; paints in those times are dropped.
  let pump: NdiFramePump | undefined
  let visible = false
  let destroyed = false

  function repaint(): void {
    if (!window.isDestroyed()) window.webContents.invalidate()
  }

  function bitmapOf(image: NativeImage): Buffer {
    const size = image.getSize()
    const fits = size.width === width && size.height === height
    // The pump ignores frames of any other size than the output's.
    return (fits ? image : image.resize({ width, height, quality: 'good' })).toBitmap()
  }

  // The pump paces the frames, so the module must not.
  const openSender = async (module: NdiModule) =>
    module.send({
      name: ndiSourceName(output.ndi, output.name, PRODUCT_NAME),
      clockVideo: false,
      clockAudio: false,
    })

  function startPump(sender: NdiSender): void {
    // The output was removed while the sender was on its way, and no pump exists that would stop
    // it.
    if (destroyed) return void destroySender(sender)
    pump = new NdiFramePump(sender, { width, height, fps, alpha, unpremultiply })
    // Makes up for a `project` that came before the sender.
    if (visible) pump.show()
    pump.start()
    // What the page painted until now was dropped.
    repaint()
  }

  function crashed(): void {
    if (!destroyed) events.crashed()
  }

  // The screens play the sound.
  window.webContents.setAudioMuted(true)
  window.webContents.setFrameRate(fps)
  window.webContents.on('paint', (_event, _dirty, image) => {
    if (pump && !image.isEmpty()) pump.paint(bitmapOf(image), width, height)
  })

  if (ndi) {
    openSender(ndi).then(startPump, (error: unknown) => {
      console.error(`[output ${output.id}] NDI sender failed:`, error)
      crashed()
    })
  } else {
    // Deferred, because the manager ignores events that arrive before it holds the returned
    // window.
    queueMicrotask(crashed)
  }

  return {
    isDestroyed: () => destroyed || window.isDestroyed(),
    isVisible: () => visible,
    project() {
      if (visible) return
      visible = true
      pump?.show()
      repaint()
    },
    hide() {
      visible = false
      // Also drops the last frame, so the next `project` starts empty until the repaint arrives.
      pump?.blank()
      page.wasHidden()
    },
    send: (state) => page.send(state, visible),
    destroy() {
      // Set before anything else, so that a sender or failure still to come finds it.
      destroyed = true
      void pump?.stop()
      pump = undefined
      page.destroy()
    },
    connections: () => pump?.connections() ?? 0,
  }
}

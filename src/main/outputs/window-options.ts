import type { BrowserWindowConstructorOptions as WindowOptions } from 'electron'
import { DEFAULT_OUTPUT_RESOLUTION, outputHasAlpha, type OutputConfig } from '#core/outputs/config.ts'

/** The size only counts until the window is first put on its display. */
export const SCREEN_WINDOW: WindowOptions = {
  width: 1280,
  height: 720,
  frame: false,
  // Some Linux window managers, GNOME's among them, let no window of a fixed size go full screen.
  resizable: process.platform === 'linux',
  movable: false,
  minimizable: false,
  maximizable: false,
  fullscreenable: true,
  skipTaskbar: true,
}

/** Sized so that the page gets the output's resolution in physical pixels. */
export function ordinaryWindow(output: OutputConfig, scaleFactor: number): WindowOptions {
  const { width, height } = output.resolution ?? DEFAULT_OUTPUT_RESOLUTION
  const scale = scaleFactor || 1
  return {
    width: Math.round(width / scale),
    height: Math.round(height / scale),
    useContentSize: true,
    autoHideMenuBar: true,
    fullscreenable: true,
  }
}

export function offscreenWindow(output: OutputConfig): WindowOptions {
  const transparent = outputHasAlpha(output)
  return {
    ...(output.resolution ?? DEFAULT_OUTPUT_RESOLUTION),
    useContentSize: true,
    enableLargerThanScreen: true,
    frame: false,
    transparent,
    backgroundColor: transparent ? '#00000000' : '#000000',
    webPreferences: { offscreen: { deviceScaleFactor: 1 } },
  }
}

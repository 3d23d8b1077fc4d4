/*
 * Gives an output page its `window.outputApi`, fed by `slide-update` messages with the event
 * object left out.
 */
import { contextBridge, ipcRenderer } from 'electron'
import type { OutputRenderState } from '#core/outputs/render-state.ts'
import { createOutputApi } from './output-api.ts'

contextBridge.exposeInMainWorld(
  'outputApi',
  createOutputApi((receive) =>
    ipcRenderer.on('slide-update', (_event, state: OutputRenderState) => receive(state)),
  ),
)

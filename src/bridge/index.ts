/*
 * Gives the operator page its `window.api`, carried by Electron's `ipcRenderer`.
 */
import { contextBridge, ipcRenderer } from 'electron'
import { createOperatorApi } from './operator-api.ts'

contextBridge.exposeInMainWorld('api', createOperatorApi(ipcRenderer))

import { EventEmitter } from 'node:events'
import type * as Electron from 'electron'
import { type PartOf, strict } from './contract.ts'

/** Only a page can tell the system's appearance: until the first one has loaded it counts as light. */
class NativeTheme extends EventEmitter implements PartOf<Electron.NativeTheme> {
  shouldUseDarkColors = false

  update(isDark: boolean): void {
    if (isDark === this.shouldUseDarkColors) return
    this.shouldUseDarkColors = isDark
    this.emit('updated')
  }
}

export const nativeTheme = strict('nativeTheme', new NativeTheme())

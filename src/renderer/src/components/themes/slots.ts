/*
 * Plugs the theme library and the theme selector into the shell.
 */
import type { Slots } from '../shell/slots.ts'
import { ThemeLibrary } from './theme-library.tsx'
import { ThemeSelector } from './theme-selector.tsx'

export const slots: Slots = { panes: { themes: ThemeLibrary }, headerTool: ThemeSelector }

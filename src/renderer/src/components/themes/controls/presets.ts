/*
 * Holds the ready-made backgrounds and animation palettes that the background panel offers, and
 * the colour it adds to an animation.
 */
import { DEFAULT_BACKGROUND_ANIMATION } from '#core/themes/theme.ts'
import type { MessageKey } from '../../../i18n.tsx'

/**
 * Message key and CSS background. The key also serves as the React key, so it must not repeat
 * within the list. The panel compares the CSS as a string: changing even a space in a gradient
 * means that themes holding the old text no longer show as pressed.
 */
export const PRESET_BACKGROUNDS: readonly [MessageKey, string][] = [
  ['themeEditor.presetBlack', '#000000'],
  ['themeEditor.presetDark', '#0a0a0a'],
  ['themeEditor.presetWhite', '#f5f5f5'],
  ['themeEditor.presetNavy', 'linear-gradient(135deg,#060d1f 0%,#0d1f4a 100%)'],
  ['themeEditor.presetMidnight', 'linear-gradient(160deg,#0f0c29 0%,#302b63 50%,#24243e 100%)'],
  ['themeEditor.presetForest', 'linear-gradient(135deg,#0a1f0d 0%,#1a4a20 100%)'],
  ['themeEditor.presetSunset', 'linear-gradient(135deg,#1a0a1e 0%,#3d0030 50%,#1a0010 100%)'],
  ['themeEditor.presetSlate', 'linear-gradient(160deg,#0c0d14 0%,#1a1d2e 100%)'],
]

/** The first colour is the ground under the soft lights. */
export const ANIMATION_PALETTES: readonly [MessageKey, string[]][] = [
  ['themeEditor.paletteAurora', DEFAULT_BACKGROUND_ANIMATION.colors],
  ['themeEditor.presetMidnight', ['#0e0820', '#5b21b6', '#a21caf', '#1e3a8a']],
  ['themeEditor.presetNavy', ['#031420', '#0b5f8a', '#0d8f8f', '#173a8c']],
  ['themeEditor.presetForest', ['#06140c', '#14603a', '#5d7f1c', '#0d6b62']],
  ['themeEditor.presetSunset', ['#1a0b1f', '#b4381e', '#d9861a', '#7d1d54']],
  ['themeEditor.paletteEmber', ['#120605', '#7f1d1d', '#b45309', '#4a044e']],
  ['themeEditor.paletteSoft', ['#f7f1e3', '#f3d9c9', '#d6e4f0', '#e3dcf2']],
]

/**
 * Appended as it is, even when the animation already has this colour.
 */
export const NEW_ANIMATION_COLOR = '#1746c7'
